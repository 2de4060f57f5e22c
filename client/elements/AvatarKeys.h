#pragma once

#include <QtQml/qqmlregistration.h>
#include <QObject>
#include <QStringList>
#include <optional>
#include <string>
#include <vector>

namespace ulvar {

/// The keys of which a person's profile picture consists, such as "avatars/ulvar_std": for the portrait, the frame, the
/// corner and the badge. The platform gives keys to its users. A person without any has the standard portrait and the
/// frame of the person's rank.
class AvatarKeys : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON

public:
    /// The keys with a standard portrait, and a frame for the rank, where missing. A negative rank gets no frame.
    Q_INVOKABLE static QStringList completed(QStringList keys, int rank);
    /// The first key of the kind: "avatar", "frame", "corner" or "badge". Empty when there is none.
    Q_INVOKABLE static QString first(const QStringList& keys, const QString& kind);
    /// The keys as QML needs them, from those in a record of the platform.
    static QStringList From(const std::optional<std::vector<std::string>>& elements);
    /// The keys and the rank of the account that was signed in last on this device. Empty and 0 if there was none.
    Q_INVOKABLE static QStringList own();
    Q_INVOKABLE static int ownRank();
    static void KeepOwn(const QStringList& keys, int rank);
    /// The metal for a rank: "bronze", "silver" or "gold". Each covers six ranks.
    static QString TierOf(int rank);
    /// The name of the built-in sign for a key. Empty if the content server has the picture.
    Q_INVOKABLE static QString sign(const QString& key);
    /// The keys for a person who plays a local game at this device. Such persons share one sign.
    static QStringList OfLocalPlayer(const std::optional<std::vector<std::string>>& elements);
    /// Whether the picture is that of a guest, who plays a local game at this device.
    static bool AreOfGuest(const QStringList& keys) { return sign(first(keys, "avatar")) == "guest"; }
    /// The number of the scenario that gives this portrait to the player; 0 when none does.
    static int ScenarioOf(const QString& key);
    /// How many balls lie on the frame: 1 to 3, or 0 if the content server has the frame's picture.
    Q_INVOKABLE static int balls(const QString& frame);
};

}  // namespace ulvar
