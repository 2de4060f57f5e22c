#pragma once

#include "client/program/Program.h"
#include "tests/client/support/HandTurnedAnimations.h"
#include "tests/robot/Eyes.h"

#include <map>
#include <random>

namespace ulvar {

/// Why a game could not go on.
struct DeadEnd : std::runtime_error {
    using std::runtime_error::runtime_error;
};

/// Plays whole games against quick computer players, by looking at the screen and clicking what is offered there.
class Robot {
public:
    struct Wishes {
        int Seed = 1;
        int Seats = 0;
        QString Faction;
    };

    Robot(Program& program, FrameLoop& loop) : program_(program), loop_(loop) {}

    /// To the menu.
    void SkipIntro();
    /// From the choice of a faction to the ranking. Throws a DeadEnd.
    void Play(const Wishes& wishes);
    int Clicks() const { return clicks_; }
    /// The screen as it should not have been, if that was the reason.
    const QImage& Outdated() const { return outdated_; }
    /// Says what it clicks.
    bool Talks = false;
    /// Throws when something is wrong.
    std::function<void()> Check = [] {};
    /// Stops after so many clicks, to show the screen as it is then.
    int MostClicks = 1'000'000;

    /// Time passes as on a screen, only sooner.
    void Wait(double seconds);

private:
    void Start(const Wishes& wishes);
    void ClickSomething();
    void Click(const Offer& offer);
    /// How far the game has come.
    std::size_t Progress() const;
    void CheckScreen();
    QImage Photo();

    Program& program_;
    FrameLoop& loop_;
    std::minstd_rand luck_;
    QString faction_;
    /// How often each thing was clicked since the game has last moved on.
    std::map<QString, int> clicked_;
    std::size_t progress_ = 0;
    int clicksWithoutProgress_ = 0;
    double waited_ = 0;
    int clicks_ = 0;
    QImage outdated_;
};

}  // namespace ulvar
