#pragma once

#include "client/foundation/transitions/Tweener.h"
#include "client/menu/newgame/GameSettings.h"
#include "client/menu/newgame/SeatPlan.h"
#include "client/ports/menu/NewGame.h"
#include "client/ports/menu/Start.h"

namespace ulvar {

/// Somebody at a seat, or on the list of those who could sit down.
struct Sitter {
    Q_GADGET
    /// In the list of candidates; -1 for nobody.
    Q_PROPERTY(int id MEMBER Id)
    Q_PROPERTY(QString name MEMBER Name)
    Q_PROPERTY(QString detail MEMBER Detail)
    Q_PROPERTY(QString role MEMBER Role)
    Q_PROPERTY(QStringList elements MEMBER Elements)
    Q_PROPERTY(int rank MEMBER Rank)
    Q_PROPERTY(int strength MEMBER Strength)
    Q_PROPERTY(int faction MEMBER Faction)
    Q_PROPERTY(bool clash MEMBER Clash)

public:
    int Id = -1;
    QString Name;
    QString Detail;
    QString Role;
    /// What the person's picture consists of; -1 when nobody knows.
    QStringList Elements;
    int Rank = -1;
    int Strength = 0;
    int Faction = 0;
    bool Clash = false;
};

/// The screen on which a new game is put together: people and computers take their seats, then it starts. Games on this
/// device and games with friends differ in who comes.
class NewGameSetupManager : public Manager, public ports::MenuPage, public ports::NewGameManager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by whoever puts the program together")
    Q_PROPERTY(ulvar::Tweener* tweener READ Page CONSTANT)
    Q_PROPERTY(ulvar::GameSettings* settings READ Settings CONSTANT)
    Q_PROPERTY(QString title READ Title NOTIFY changed)
    Q_PROPERTY(QList<ulvar::Sitter> seats READ Seats NOTIFY changed)
    Q_PROPERTY(QList<ulvar::Sitter> waiting READ Waiting NOTIFY changed)
    Q_PROPERTY(QString hint READ Hint NOTIFY changed)
    Q_PROPERTY(bool failed MEMBER hasFailed_ NOTIFY changed)
    Q_PROPERTY(QStringList factions READ Factions CONSTANT)
    Q_PROPERTY(bool factionsAssigned READ AreFactionsAssigned NOTIFY changed)
    Q_PROPERTY(bool canPlay READ PlayButtonEnabled NOTIFY changed)
    Q_PROPERTY(QString error READ Error NOTIFY changed)
    Q_PROPERTY(QString missing READ Missing NOTIFY changed)
    Q_PROPERTY(QString outline READ Outline NOTIFY changed)
    Q_PROPERTY(QList<ulvar::SettingRow> summary READ Summary NOTIFY changed)
    Q_PROPERTY(bool hasScenarios READ HasScenarios NOTIFY changed)

public:
    NewGameSetupManager();

    /// The only player is the own one, and guests and computers wait.
    void InitLocalGame();
    /// Friends come as soon as the platform has named them.
    void InitCustomGame();

    Tweener* Page() override { return &tweener_; }
    /// Whoever comes without having chosen a kind of game plays on this device.
    void Open() override {
        if (plan_.Seats.empty()) InitLocalGame();
    }
    GameSettings* Settings() { return &settings_; }
    QString Title() const;
    QList<Sitter> Seats() const;
    QList<Sitter> Waiting() const;
    /// Why nobody waits.
    QString Hint() const;
    QStringList Factions() const;
    bool AreFactionsAssigned() const { return GameSettings::AreFactionsAssigned(); }
    /// Why the game cannot be played like this, if that needs to be said.
    QString Error() const;
    /// Who has still to sit down before the game can begin.
    QString Missing() const;
    /// "3 players, 10 sectors"
    QString Outline() const;
    QList<SettingRow> Summary() const { return settings_.SummaryFor(plan_.Count()); }
    bool HasScenarios() const;

    bool PlayButtonShown() const override { return tweener_.Current() == "Enter"; }
    bool PlayButtonEnabled() const override;
    void PlayClicked() override;

    /// Sends somebody from the list to a seat.
    Q_INVOKABLE void seat(int candidate);
    /// Whoever sits there leaves.
    Q_INVOKABLE void seatAt(int candidate, int seat);
    Q_INVOKABLE void move(int from, int to);
    Q_INVOKABLE void getUp(int seat);
    Q_INVOKABLE void chooseFaction(int seat, int faction);
    Q_INVOKABLE void play() { PlayClicked(); }
    Q_INVOKABLE void openScenarios();
    Q_INVOKABLE void loadFriends() { InitCustomGame(); }
    Q_INVOKABLE void back();

Q_SIGNALS:
    void changed();

private:
    void Begin(bool isLocal, std::vector<Candidate> candidates);
    Promise<> LoadFriends();
    Sitter Describe(int candidate) const;

    GameSettings settings_;
    SeatPlan plan_;
    bool isLocal_ = true;
    bool isLoading_ = false;
    /// Nobody knows who the user's friends are.
    bool hasFailed_ = false;
    Visit question_;
    Tweener tweener_;
};

}  // namespace ulvar
