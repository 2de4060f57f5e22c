#pragma once

#include "client/core/Manager.h"
#include "rules/model/PlatformRecords.h"

#include <QtQml/qqmlregistration.h>
#include <QStringList>

namespace ulvar {

/// One line of a list of settings. What it shows depends on its kind: a switch, a choice among options or a text.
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
    /// The preference in which it is kept.
    QString Name;
    QString Text;
    /// Stands below a switch.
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

/// What people choose for their next game. It is kept for the one after, all but the seed.
class GameSettings : public Manager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The seats have it")
    Q_PROPERTY(QList<ulvar::SettingRow> rows READ Rows NOTIFY changed)
    Q_PROPERTY(bool shuffle READ IsShuffled NOTIFY changed)

public:
    /// Only local games have a seed of people's choice.
    void SetLocal(bool isLocal);
    /// How many sit at the table: for some numbers the rules say how large the galaxy is.
    void SetPlayers(int players);

    QList<SettingRow> Rows() const;
    /// What so many people want to know before they play.
    QList<SettingRow> SummaryFor(int players) const;
    /// Three can choose. For others the rules say how large the galaxy is.
    static int SectorsFor(int players);

    Q_INVOKABLE void change(const QString& name, int value);
    Q_INVOKABLE void changeText(const QString& name, const QString& text);
    /// Says what a setting does.
    Q_INVOKABLE void explain(const QString& name);

    static bool IsShuffled();
    /// People choose factions for the seats.
    static bool AreFactionsAssigned();
    /// The settings as the rules take them, with another seed each time. `factions` count only where they are assigned.
    static UlvarAdditionalData Read(std::vector<Faction> factions);
    /// That of the text which people have entered for their next game. It counts once.
    static std::optional<int> TakeSeed();

Q_SIGNALS:
    void changed();

private:
    bool isLocal_ = true;
    int players_ = 0;
};

}  // namespace ulvar
