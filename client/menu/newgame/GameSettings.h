#pragma once

#include "client/core/Manager.h"
#include "rules/model/PlatformRecords.h"

#include <QtQml/qqmlregistration.h>
#include <QStringList>

namespace ulvar {

/// A line in a list of settings. Depending on its kind it shows a switch, a choice among options or a text field.
struct SettingRow {
    Q_GADGET
    Q_PROPERTY(QString name MEMBER Name)
    Q_PROPERTY(QString text MEMBER Text)
    Q_PROPERTY(QString note MEMBER Note)
    Q_PROPERTY(QString kind READ Kind)
    Q_PROPERTY(QStringList options MEMBER Options)
    Q_PROPERTY(int value MEMBER Value)
    Q_PROPERTY(QString input MEMBER Input)
    Q_PROPERTY(bool locked MEMBER Locked)
    /// The value in words.
    Q_PROPERTY(QString shown READ Shown)

public:
    /// The name of the preference in which the value is kept.
    QString Name;
    QString Text;
    /// A note below a switch.
    QString Note;
    QStringList Options;
    int Value = 0;
    QString Input;
    bool Locked = false;
    bool IsInput = false;

    QString Kind() const { return IsInput ? "input" : Options.isEmpty() ? "switch" : "choice"; }
    QString Shown() const;
    bool operator==(const SettingRow&) const = default;
};

/// The settings that the user chooses for the next game. They are kept for later games, except for the seed.
class GameSettings : public Manager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The seats have it")
    Q_PROPERTY(QList<ulvar::SettingRow> rows READ Rows NOTIFY changed)
    Q_PROPERTY(bool shuffle READ IsShuffled NOTIFY changed)

public:
    /// Says whether the next game is a local one. Only in local games the user can choose the seed.
    void SetLocal(bool isLocal);
    /// Says how many players the next game has. For two and for four players the rules fix the number of sectors.
    void SetPlayers(int players);

    QList<SettingRow> Rows() const;
    /// The settings that matter most before a game with so many players.
    QList<SettingRow> SummaryFor(int players) const;
    /// The number of sectors for so many players. The user can choose it unless there are two or four players.
    static int SectorsFor(int players);

    Q_INVOKABLE void change(const QString& name, int value);
    Q_INVOKABLE void changeText(const QString& name, const QString& text);
    Q_INVOKABLE void explain(const QString& name);

    static bool IsShuffled();
    /// Whether the user chooses a faction for each seat.
    static bool AreFactionsAssigned();
    /// The settings in the form that the rules take, with a new seed each time. `factions` are used only if the user
    /// chooses them for the seats.
    static UlvarAdditionalData Read(std::vector<Faction> factions);
    /// The seed from the text that the user has entered for the next game. It is used once, and then deleted.
    static std::optional<int> TakeSeed();

private:
    bool isLocal_ = true;
    int players_ = 0;
};

}  // namespace ulvar
