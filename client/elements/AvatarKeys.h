#pragma once

#include <QtQml/qqmlregistration.h>
#include <QObject>
#include <QStringList>
#include <optional>
#include <string>
#include <vector>

namespace ulvar {

/// A person's picture is a list of keys, "avatars/ulvar_std": portrait, frame, corner and badge. The platform hands
/// them out; whoever has none wears the standard portrait and the frame of the own rank.
class AvatarKeys : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON

public:
    /// With a portrait in any case, and with a frame unless nobody knows the rank. The list itself stays as it is.
    Q_INVOKABLE static QStringList completed(QStringList keys, int rank);
    /// The first key of the kind: "avatar", "frame", "corner" or "badge". Empty when there is none.
    Q_INVOKABLE static QString first(const QStringList& keys, const QString& kind);
    /// As records carry them.
    static QStringList From(const std::optional<std::vector<std::string>>& elements);
    /// Of the account that was signed in last. Empty and 0 before anybody was.
    Q_INVOKABLE static QStringList own();
    Q_INVOKABLE static int ownRank();
    static void KeepOwn(const QStringList& keys, int rank);
    /// "bronze", "silver" or "gold": six ranks make one.
    static QString TierOf(int rank);
    /// The sign that the key's picture is drawn with here. Empty for pictures of the content server.
    Q_INVOKABLE static QString sign(const QString& key);
    /// Guests at this device have pictures of the game's own family. Only the platform has them, so a sign stands here.
    static QStringList OfLocalPlayer(const std::optional<std::vector<std::string>>& elements);
    /// Whose picture it is.
    static bool AreOfGuest(const QStringList& keys) { return sign(first(keys, "avatar")) == "guest"; }
    /// The scenario that gives this portrait, by its number in the rules; 0 when none does.
    static int ScenarioOf(const QString& key);
    /// How many balls the frame has: 1 to 3, or 0 for a picture of the content server.
    Q_INVOKABLE static int balls(const QString& frame);
};

}  // namespace ulvar
