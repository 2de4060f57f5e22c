#pragma once

#include "client/foundation/transitions/Tweener.h"
#include "client/menu/newgame/GameSettings.h"
#include "client/menu/newgame/SeatPlan.h"
#include "client/ports/menu/NewGame.h"
#include "client/ports/menu/Start.h"

namespace ulvar {

/// A player at a seat, or on the list of players who can sit down.
struct Sitter {
    Q_GADGET
    /// The player's place in the list of candidates; -1 for a free seat.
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
    /// The parts of the player's picture, and the rank on its rim; -1 if the rank is unknown.
    QStringList Elements;
    int Rank = -1;
    int Strength = 0;
    int Faction = 0;
    bool Clash = false;
};

/// The page on which the user puts a new game together: players and computers get their seats, then the game starts.
/// Local games and games with friends offer other players.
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
    Q_PROPERTY(int begun MEMBER begun_ NOTIFY changed)
    Q_PROPERTY(bool loading MEMBER isLoading_ NOTIFY changed)
    Q_PROPERTY(bool failed MEMBER hasFailed_ NOTIFY changed)
    Q_PROPERTY(QStringList factions READ Factions NOTIFY changed)
    Q_PROPERTY(bool factionsAssigned READ AreFactionsAssigned NOTIFY changed)
    Q_PROPERTY(bool canPlay READ PlayButtonEnabled NOTIFY changed)
    Q_PROPERTY(QString error READ Error NOTIFY changed)
    Q_PROPERTY(QString settingsError READ SettingsError NOTIFY changed)
    Q_PROPERTY(QString missing READ Missing NOTIFY changed)
    Q_PROPERTY(QString outline READ Outline NOTIFY changed)
    Q_PROPERTY(QList<ulvar::SettingRow> summary READ Summary NOTIFY changed)
    Q_PROPERTY(bool hasScenarios READ HasScenarios NOTIFY changed)

public:
    NewGameSetupManager();

    /// Begins a local game. The user has a seat; guests and computers can be added.
    void InitLocalGame();
    /// Begins a game with friends, who are loaded from the platform.
    void InitCustomGame();

    Tweener* Page() override { return &tweener_; }
    /// If the user has not chosen a kind of game, the page begins a local one.
    void Open() override {
        if (plan_.Seats.empty()) InitLocalGame();
    }
    GameSettings* Settings() { return &settings_; }
    QString Title() const;
    QList<Sitter> Seats() const;
    QList<Sitter> Waiting() const;
    /// Why the list of players who can sit down is empty.
    QString Hint() const;
    QStringList Factions() const;
    bool AreFactionsAssigned() const { return GameSettings::AreFactionsAssigned(); }
    /// Why the game can't start with these factions and settings; empty if it can.
    QString Error() const;
    /// The part of Error that the settings alone are to blame for.
    QString SettingsError() const;
    /// Which players are missing before the game can start; empty if there are enough.
    QString Missing() const;
    /// A summary such as "3 players, 10 sectors".
    QString Outline() const;
    QList<SettingRow> Summary() const { return settings_.SummaryFor(plan_.Count()); }
    bool HasScenarios() const;

    bool PlayButtonShown() const override { return tweener_.Current() == "Enter"; }
    bool PlayButtonEnabled() const override;
    void PlayClicked() override;

    /// Gives a candidate a seat, the first free one if there is any.
    Q_INVOKABLE void seat(int candidate);
    /// Gives a candidate this seat. The player who had it goes back to the list.
    Q_INVOKABLE void seatAt(int candidate, int seat);
    Q_INVOKABLE void move(int from, int to);
    Q_INVOKABLE void getUp(int seat);
    Q_INVOKABLE void chooseFaction(int seat, int faction);
    Q_INVOKABLE void play() { PlayClicked(); }
    Q_INVOKABLE void openScenarios();
    Q_INVOKABLE void loadFriends() { InitCustomGame(); }
    Q_INVOKABLE void back();

private:
    void Begin(bool isLocal, std::vector<Candidate> candidates);
    Promise<> LoadFriends();
    Sitter Describe(int candidate) const;

    GameSettings settings_;
    SeatPlan plan_;
    /// How many games the user has begun to put together. The focus starts anew for each.
    int begun_ = 0;
    bool isLocal_ = true;
    bool isLoading_ = false;
    /// Whether the user's friends could not be loaded.
    bool hasFailed_ = false;
    /// The account whose last order had no answer. It finds the players on their seats when it tries again.
    Guid unanswered_;
    Visit question_;
    Tweener tweener_;
};

}  // namespace ulvar
