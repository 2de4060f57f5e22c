#pragma once

#include "tests/robot/Interruptions.h"
#include "tests/robot/NewGames.h"
#include "tests/robot/Onlooker.h"

#include <map>
#include <random>

namespace ulvar {

/// Plays whole games against computer players, by clicking what the screen offers.
class GamePlayer {
public:
    explicit GamePlayer(Robot& robot, int seed = 1) : robot_(robot), luck_(static_cast<unsigned>(seed)) {}

    /// From the choice of a faction to the ranking. Throws a DeadEnd.
    void Play(const GameWishes& wishes);
    void Begin(const GameWishes& wishes);
    /// The same game as everybody's first, from the first picture to the ranking.
    void PlayFromMenu(int seed);
    /// Plays on in the game that is open.
    void PlayUntil(const std::function<bool()>& isEnough);

    /// How often it leaves, or closes the window, instead of a click.
    double Restlessness = 0;
    /// Whether messages come at any moment, which it has to read before it goes on.
    bool GetsMessages = false;
    /// Whether it looks at panels while others play.
    bool IsCurious = true;
    /// Whether it opens all panels after each turn, instead of some.
    bool IsThorough = false;
    /// Whether it plays with the log open.
    bool IsBesideLog = false;
    /// For others, in seconds.
    double LongestWait = 40;

private:
    void PlayToTheEnd();
    void CheckFaction(const GameWishes& wishes) const;
    void ChooseFaction();
    void Bid();
    void ClickSomething();
    /// Clicks what is lit. Something has to come of it.
    void Press(const Offer& offer);
    /// There lie smaller copies of what the open panel shows, and perhaps has chosen.
    bool IsBesidePanel(const Offer& offer);
    /// Hardly anybody would find a federation hex by hex.
    bool TakeSuggestion();
    /// False when nothing came of it.
    bool Interrupt();
    /// How far the game has come.
    std::size_t Progress() const;

    Robot& robot_;
    Interruptions interruptions_{robot_};
    Onlooker onlooker_{robot_};
    std::minstd_rand luck_;
    Faction faction_ = Faction::Revorov;
    /// What is clicked there afterwards is up to chance.
    bool hasChosenFaction_ = false;
    /// How often each thing was clicked since the game has last moved on.
    std::map<QString, int> clicked_;
    int clicksWithoutProgress_ = 0;
    /// The last ones, for people who look for the reason of what came of them.
    QStringList presses_;
    double waited_ = 0;
};

}  // namespace ulvar
