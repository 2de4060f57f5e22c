/*
 * Measures how much processor time the program uses per second of real time while it is driven
 * through menus, a game and a replay. Measure takes the time of the whole process, subtracts what
 * the computer players' threads have used, and divides by the time on the clock. HardOpponent
 * reports its thinking to g_thoughts, so a game has to use the opponents that the constructor
 * installs. Results over the limit are collected in tooMany_, and Judge has to be called at the
 * end to turn them into a failure.
 */
#include "tests/robot/Cores.h"

#include "client/commands/core/Lifecycle.h"
#include "client/core/Preferences.h"
#include "client/program/Program.h"
#include "tests/robot/GamePlayer.h"
#include "tests/support/platform/OnlineTable.h"

#include <pthread.h>
#include <QTest>
#include <ctime>
#include <iostream>
#include <mutex>

namespace ulvar {

namespace {

// Limits in cores: 1 is one core busy all the time, 0.1 a tenth of one.
constexpr double MostWhileMoving = 1;
constexpr double MostAtRest = 0.1;
/// What has just come may still breathe for a while to be seen.
constexpr double SecondsToSettle = 10;
constexpr double SecondsOfRest = 3;

double SecondsOn(clockid_t clock) {
    timespec time;
    clock_gettime(clock, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

/// For how long computer players have had a core, each on a thread of its own.
class Thoughts {
public:
    // The clock counts the processor time of the calling thread only, so waiting isn't counted as
    // thinking. Its id also lets Seconds read it from another thread.
    void Begin() {
        const std::lock_guard lock(mutex_);
        clockid_t clock{};
        pthread_getcpuclockid(pthread_self(), &clock);
        running_[clock] = SecondsOn(clock);
    }
    // Has to run on the same thread as Begin, since the entry is found by that thread's clock, and
    // before the thread ends, while its clock can still be read.
    void End() {
        const std::lock_guard lock(mutex_);
        clockid_t clock{};
        pthread_getcpuclockid(pthread_self(), &clock);
        ended_ += SecondsOn(clock) - running_[clock];
        running_.erase(clock);
    }
    // Adds thoughts still under way to the finished ones. Without them, a long thought that spans
    // the end of a measurement would be charged to the program.
    double Seconds() {
        const std::lock_guard lock(mutex_);
        double sum = ended_;
        for (const auto& [clock, start] : running_) sum += SecondsOn(clock) - start;
        return sum;
    }

private:
    std::mutex mutex_;
    // One entry for each thread that is thinking now, with its clock's reading at Begin.
    std::map<clockid_t, double> running_;
    double ended_ = 0;
} g_thoughts;

/// The strongest, whose thinking is measured.
struct HardOpponent : ComputerPlayer {
    explicit HardOpponent(StopWatch stopWatch) : player(DifficultyLevel::Hard, std::move(stopWatch)) {}
    AIActionHolder Decide(Game& game, const Question& question) override {
        g_thoughts.Begin();
        // The destructor runs after Decide has its result, and also when it throws, so each Begin
        // gets its End.
        struct AtEnd {
            ~AtEnd() { g_thoughts.End(); }
        } const atEnd;
        return player.Decide(game, question);
    }
    TreeSearchPlayer player;
};

}  // namespace

Cores::Cores(Robot& robot) : robot_(robot) {
    Prefs().SetInt("Speed", 1);
    robot.LivesInRealTime = true;
    robot.SecondsToLook = 0.5;
    robot.Opponents = [](const Player&, StopWatch stopWatch) {
        return std::make_shared<HardOpponent>(std::move(stopWatch));
    };
}

void Cores::Measure(const QString& what, double most, const std::function<void()>& happens) {
    // Both clocks only grow, so the difference between two calls is what the program itself has
    // used in between.
    const auto work = [] { return SecondsOn(CLOCK_PROCESS_CPUTIME_ID) - g_thoughts.Seconds(); };
    int pictures = 0;
    const auto counting =
        QObject::connect(&Scene::Instance().Window(), &QQuickWindow::frameSwapped, [&] { pictures++; });
    const double start = SecondsOn(CLOCK_MONOTONIC);
    const double before = work();
    happens();
    const double seconds = SecondsOn(CLOCK_MONOTONIC) - start;
    // With 0.24 seconds of work in 3 seconds this gives 0.08, which is below the limit at rest.
    const double cores = (work() - before) / seconds;
    // The counter is a local variable captured by reference, so the connection must not outlive
    // this call.
    QObject::disconnect(counting);
    const QString line = QString("%1 cores, %2 pictures a second: %3%4")
                             .arg(cores, 5, 'f', 2)
                             .arg(pictures / seconds, 3, 'f', 0)
                             .arg(what, options_);
    // A result over the limit is only noted, so that one run reports all of them.
    std::cout << line.toStdString() << (cores > most ? "  too many" : "") << std::endl;
    if (cores > most) tooMany_ << line;
}

// The extra second belongs to the first measurement, so that movement which goes on after
// happens() returns is counted. The settling time is in neither measurement.
void Cores::MeasureBoth(const QString& what, const std::function<void()>& happens) {
    Measure(what, MostWhileMoving, [&] {
        happens();
        robot_.Wait(1);
    });
    robot_.Wait(SecondsToSettle);
    Measure(what + ", at rest", MostAtRest, [&] { robot_.Wait(SecondsOfRest); });
}

// Measures once with the options as they are, then once with each switch alone. change(false) must
// restore the starting state, or the next switch would be measured together with this one; for the
// speed that is 1, the value the constructor stores. The name in options_ marks the printed lines.
void Cores::ForAllOptions(const std::function<void()>& measure) {
    OptionsManager& options = robot_.Behind().Options.Options;
    const std::pair<const char*, std::function<void(bool)>> switches[]{
        {"panels switch at once", [&](bool on) { options.switchFastPanels(on); }},
        {"without fine graphics", [&](bool on) { options.switchFineGraphics(!on); }},
        {"at the highest speed", [&](bool on) { options.chooseSpeed(on ? 4 : 1); }}};
    measure();
    for (const auto& [name, change] : switches) {
        options_ = QString(" (%1)").arg(name);
        change(true);
        measure();
        change(false);
    }
    options_.clear();
}

void Cores::MeasureMenu() {
    MenuScreenManager& menu = robot_.Behind().Menu.Screen;
    ForAllOptions([&] {
        for (const MenuEntry& entry : menu.Entries()) {
            MeasureBoth(entry.Text, [&] { menu.open(entry.Tab); });
        }
    });
}

void Cores::MeasureBoard(const QString& name) {
    QQuickWindow& window = Scene::Instance().Window();
    const QPoint middle(window.width() / 2, window.height() / 2);
    MeasureBoth("Dragging " + name, [&] {
        QTest::mousePress(&window, Qt::LeftButton, {}, middle);
        // 180 steps of a sixtieth of a second make about three seconds. Sideways the offset runs
        // from 120 to 0 and back in 120 steps, downwards from 30 to 0 and back in 60, so the
        // pointer stays near the middle.
        for (int step = 0; step < 180; step++) {
            QTest::mouseMove(&window, middle + QPoint(2 * std::abs(step % 120 - 60), std::abs(step % 60 - 30)));
            robot_.Wait(1.0 / 60);
        }
        QTest::mouseRelease(&window, Qt::LeftButton, {}, middle);
    });
    Measure("Zooming " + name, MostWhileMoving, [&] {
        // As many notches back as forth, so the zoom isn't left at one end for what is measured
        // next.
        for (const int notch : {1, 1, 1, -1, -1, -1}) robot_.ScrollDown(notch);
        robot_.Wait(1);
    });
}

void Cores::MeasurePanels() {
    GameRoom& room = robot_.Behind().Game;
    const std::pair<const char*, ports::GamePanel*> panels[]{{"A player's board", &room.FactionBoard},
                                                             {"Federations", &room.Federations},
                                                             {"Research", &room.Research},
                                                             {"Rounds", &room.Rounds},
                                                             {"Shared actions", &room.SharedActions},
                                                             {"Exchange", &room.Exchange},
                                                             {"Scores", &room.Scores}};
    const auto tilt = [&](bool isTilted) {
        room.Board.Set3D(isTilted);
        robot_.Wait(1);
    };
    ForAllOptions([&] {
        // Nothing is done here: this is the cost of the screen as it stands, before any panel
        // opens.
        MeasureBoth("Own turn", [] {});
        for (const auto& [name, panel] : panels) {
            MeasureBoth(name, [&] { panel->Show(); });
            // Hidden again, with a short wait outside any measurement, so that the next panel
            // opens alone.
            panel->Hide();
            robot_.Wait(0.5);
        }
        MeasureBoard("the board");
        Measure("Tilting the board", MostWhileMoving, [&] { tilt(true); });
        MeasureBoard("the tilted board");
        // Back to flat without measuring, because ForAllOptions runs all this again and each run
        // must start the same.
        tilt(false);
    });
}

void Cores::MeasureGame(int seed) {
    GamePlayer player(robot_);
    player.LongestWait = 400;
    player.IsCurious = false;
    player.Begin({.Seed = seed, .Seats = 2});
    // Fetched anew at each call, so the conditions below don't hold on to older data.
    const auto game = [&]() -> const Game& { return *robot_.Behind().Services.Games.CurrentGame().Data; };
    const auto isBoosterAsked = [&] {
        const ActionPtr& open = game().RoundDescription.ActionToComplete;
        const std::vector<Guid>& awaited = game().AwaitingInputFromPlayers;
        // The awaited player must also be a local one: a computer choosing its booster doesn't
        // count. The check for an empty list protects front().
        return open && open->Type == ActionType::SelectRoundBooster && !awaited.empty() &&
               Contains(robot_.Behind().Services.Games.CurrentGame().LocalPlayers, awaited.front());
    };
    Measure("The start of a game", MostWhileMoving, [&] { player.PlayUntil(isBoosterAsked); });
    MeasureBoth("The choice of a booster", [] {});
    // Stops in the second round, whose index is 1, with "EndTurn" in sight, so that MeasurePanels
    // begins during the person's own turn.
    Measure("The game, up to its second round", MostWhileMoving,
            [&] { player.PlayUntil([&] { return game().CurrentRoundIndex == 1 && robot_.Sees("EndTurn"); }); });
    MeasurePanels();
    Measure("The rest of the game", MostWhileMoving,
            [&] { player.PlayUntil([&] { return game().MetaGameInfos.GameEnded; }); });
    MeasureBoth("The ranking", [] {});
}

void Cores::MeasureReplay() {
    Table table(2, 1, 4);
    // The game is played to its end on a table of its own before anything is measured; only thirty
    // seconds of showing its record count.
    do {
        table.Deliver();
    } while (table.PlayTurn());
    Lifecycle::DisplayReplayGame(RecordOf(table.host));
    Measure("A replay", MostWhileMoving, [&] { robot_.Wait(30); });
}

void Cores::Judge() const {
    if (!tooMany_.isEmpty()) throw DeadEnd("Too many cores:\n" + tooMany_.join('\n').toStdString());
}

}  // namespace ulvar
