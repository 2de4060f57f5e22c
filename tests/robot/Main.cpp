/*
 * Reads the command line, prepares the environment and hands the run to one way of using the
 * program on its screen: games, the menu, a tutorial chapter, a measurement of cores or online
 * play. What Qt reads at its start is put into the environment before the application object
 * exists. Runs with a Robot go through Try, which limits their time and keeps a picture of a
 * failure. With --online no Robot is made here: Meeting starts this same program again with
 * --guest for each person, and those processes have the Robots. The exit code says whether the run
 * came to its end.
 */
#include "client/core/ParameterHolder.h"
#include "client/core/Preferences.h"
#include "client/online/hub/BackendAddress.h"
#include "client/stage/Renderer.h"
#include "tests/client/support/HiddenDisplay.h"
#include "tests/robot/Acquaintance.h"
#include "tests/robot/Cores.h"
#include "tests/robot/Friend.h"
#include "tests/robot/GamePlayer.h"
#include "tests/robot/Meeting.h"
#include "tests/robot/MenuTour.h"
#include "tests/robot/Pupil.h"
#include "tests/robot/Rival.h"
#include "tests/robot/Surprises.h"
#include "tests/robot/Trace.h"

#include <unistd.h>
#include <QCommandLineParser>
#include <QDir>
#include <QElapsedTimer>
#include <QGuiApplication>
#include <QThread>
#include <algorithm>
#include <csignal>
#include <iostream>

namespace ulvar {
namespace {

/// Longer than any run of a game on a busy machine, and than all that is done in a person's time.
constexpr unsigned MostSecondsPerGame = 900;
constexpr unsigned MostSecondsInRealTime = 7200;

// Runs as a signal handler when the alarm set by Try goes off. It leaves by _exit, so no
// destructor or exit handler runs that could wait for the very thing that hangs.
void SayThatItHangs(int) {
    Trace::Write("The program hangs");
    _exit(EXIT_FAILURE);
}

/// Does something on the screen. What stops it is said in one line and kept as a picture.
bool Try(Robot& robot, const QString& what, const QString& pictures, const std::function<void()>& run) {
    std::signal(SIGALRM, SayThatItHangs);
    // A process has one alarm, and setting it replaces the one before. So each run gets its full
    // time, whatever the last one left over.
    alarm(robot.LivesInRealTime ? MostSecondsInRealTime : MostSecondsPerGame);
    QElapsedTimer time;
    time.start();
    const int clicksBefore = robot.Clicks();
    try {
        run();
        std::cout << what.toStdString() << ": " << robot.Clicks() - clicksBefore << " clicks, " << time.elapsed() / 1000
                  << " s" << std::endl;
        return true;
    } catch (const std::exception& error) {
        std::cout << what.toStdString() << ": " << error.what() << std::endl;
        QDir().mkpath(pictures);
        // A run called "Game 3" with the folder "robot" gives "robot/game-3.png".
        const QString path = pictures + '/' + what.toLower().replace(' ', '-') + ".png";
        robot.Photo().save(path);
        std::cout << "The screen is in " << path.toStdString() << std::endl;
        return false;
    }
}

int PlayGames(Robot& robot, const QCommandLineParser& options) {
    GamePlayer player(robot);
    player.GetsMessages = options.isSet("keys") || options.isSet("gamepad");
    if (options.isSet("restless")) player.Restlessness = 0.05;
    player.IsThorough = options.isSet("thorough");
    player.IsBesideLog = options.isSet("beside-log");
    // On a busy machine other threads take their time.
    if (options.isSet("threads")) player.LongestWait = 400;
    const QString name = options.value("faction");
    // No name means Faction::None, while a name that FromName doesn't know leaves the optional
    // empty and ends the run. The two have to stay apart, or a typing error would pass for having
    // no wish.
    const std::optional<Faction> faction = name.isEmpty() ? Faction::None : FromName<Faction>(name.toStdString());
    if (!faction) {
        std::cerr << "There is no faction " << name.toStdString() << std::endl;
        return EXIT_FAILURE;
    }
    const auto scenario = FromName<ChallengeType>(options.value("scenario").toStdString());
    if (!scenario) {
        std::cerr << "There is no scenario " << options.value("scenario").toStdString() << std::endl;
        return EXIT_FAILURE;
    }
    const int first = options.value("seed").toInt();
    // With --seed 5 and --games 3 the seeds are 5, 6 and 7. A game that failed can be played alone
    // by giving its seed.
    for (int seed = first; seed < first + options.value("games").toInt(); seed++) {
        const GameWishes wishes{
            .Seed = seed, .Seats = options.value("seats").toInt(), .Faction = *faction, .Scenario = *scenario};
        const bool hasPointer = !options.isSet("keys") && !options.isSet("gamepad");
        // Without a pointer the player begins in the menu and is given the seed alone, so the
        // seats, faction and scenario in the wishes have no effect then.
        const auto play = [&] { hasPointer ? player.Play(wishes) : player.PlayFromMenu(seed); };
        if (!Try(robot, QString("Game %1").arg(seed), options.value("pictures"), play)) return EXIT_FAILURE;
    }
    return EXIT_SUCCESS;
}

int UseMenu(Robot& robot, const QCommandLineParser& options) {
    const QString pictures = options.value("pictures");
    MenuTour tour(robot);
    // isFine carries the result on, so no game is begun after a failure. With --games 0 only the
    // tour is made.
    bool isFine = Try(robot, "The whole menu", pictures, [&] { tour.VisitEverything(); });
    for (int game = 0; isFine && game < options.value("games").toInt(); game++) {
        isFine = Try(robot, "A game from the menu", pictures, [&] { tour.PlayAGame(); });
    }
    return isFine ? EXIT_SUCCESS : EXIT_FAILURE;
}

// Opens the program itself, inside the timed run, because main comes here before its own call of
// Open().
int MeasureCores(Robot& robot, const QCommandLineParser& options) {
    Cores cores(robot);
    const auto measure = [&] {
        robot.Open();
        cores.MeasureMenu();
        if (options.value("games").toInt() > 0) cores.MeasureGame(options.value("seed").toInt());
        cores.MeasureReplay();
        cores.Judge();
    };
    return Try(robot, "All of it", options.value("pictures"), measure) ? EXIT_SUCCESS : EXIT_FAILURE;
}

int PlayChapter(Robot& robot, const QCommandLineParser& options) {
    Pupil pupil(robot);
    pupil.MakesMistakes = !options.isSet("straight");
    int steps = 0;
    pupil.OnStep = [&](const QString& step) {
        steps++;
        if (robot.Talks) std::cout << step.toStdString() << std::endl;
        // Asks whether the option was given and not for its value, which is "robot" even without
        // it. So pictures of the steps have to be wished for, while a failure leaves one in any
        // case.
        if (!options.isSet("pictures")) return;
        const QString folder = options.value("pictures");
        QDir().mkpath(folder);
        // The guide's panel may be on its way to another place.
        robot.Wait(0.1);
        // The number keeps the files in order, and the first word of the step is left out of the
        // name: "a b c" as the seventh step gives "07 b c.png".
        robot.Photo().save(QString("%1/%2 %3.png").arg(folder).arg(steps, 2, 10, QChar('0')).arg(step.section(' ', 1)));
    };
    const int chapter = options.value("chapter").toInt();
    const auto learn = [&] { pupil.Learn(chapter); };
    return Try(robot, QString("Chapter %1").arg(chapter), options.value("pictures"), learn) ? EXIT_SUCCESS
                                                                                            : EXIT_FAILURE;
}

/// The others are started by the one that was told how many they are, and told what it was.
Meeting::Wishes WishesFrom(const QCommandLineParser& options, int people) {
    // The folder is passed on even when nobody chose it, the flags only when they were given. In
    // VisitPlatform "people" makes a guest a Friend instead of a Rival, and "straight" gives it a
    // good line.
    QStringList arguments{"--pictures", options.value("pictures")};
    for (const char* option : {"people", "straight", "talk", "log", "keys", "gamepad"})
        if (options.isSet(option)) arguments << QString("--") + option;
    return {.People = people,
            .Seed = options.value("seed").toInt(),
            .Port = options.value("port").toInt(),
            .HasCuts = !options.isSet("straight"),
            .Arguments = arguments};
}

/// What stops them is said in one line.
int Meet(const std::function<void()>& run) {
    // Unlike Try this has no Robot, so there is neither an alarm nor a picture. Guests keep their
    // own pictures.
    try {
        run();
        return EXIT_SUCCESS;
    } catch (const std::exception& error) {
        std::cout << error.what() << std::endl;
        return EXIT_FAILURE;
    }
}

int MeetOnline(const QCommandLineParser& options) {
    return Meet([&] {
        QElapsedTimer time;
        // Started before the Meeting is made, so the time of the first part includes starting the
        // programs and signing in. Each restart() below gives the time gone by and begins anew for
        // the next part.
        time.start();
        Meeting meeting(WishesFrom(options, options.value("online").toInt()));
        const auto play = [&](const char* what, void (Meeting::*part)()) {
            (meeting.*part)();
            std::cout << what << ": " << time.restart() / 1000 << " s" << std::endl;
        };
        if (options.isSet("whole")) return play("Games to the last round", &Meeting::PlayToTheEnd);
        // The parts share one Meeting, so the accounts and games of one are still there in the
        // next. What one of them throws ends the rest as well.
        play("Lobbies", &Meeting::PlayInLobbies);
        play("The chat of all", &Meeting::TalkToAll);
        play("Fast games", &Meeting::PlayFastGames);
        play("Ranked games", &Meeting::WaitForRankedGames);
        play("A tournament", &Meeting::PlayTournament);
    });
}

int GetAcquainted(const QCommandLineParser& options) {
    return Meet([&] {
        // The first pass has no broken calls, the second has 10 %. Each makes its own
        // Acquaintance, so the second doesn't build on the first.
        for (const int cuts : {0, 10}) {
            if (cuts > 0 && options.isSet("straight")) break;
            QElapsedTimer time;
            time.start();
            Meeting::Wishes wishes = WishesFrom(options, 2);
            wishes.HasCuts = false;
            if (cuts == 0) wishes.Arguments << "--straight";
            Acquaintance two(wishes, cuts);
            two.GetToKnowEachOther();
            two.ChangeThemselves();
            two.PlayRanked();
            two.Part();
            std::cout << "Two people, " << cuts << " % of their calls without a line: " << time.elapsed() / 1000 << " s"
                      << std::endl;
        }
    });
}

// This is a guest's side of a meeting. What Try prints to the standard output is no JSON object,
// so Meeting::Hear shows it under the guest's name and doesn't take it for an answer.
int VisitPlatform(Robot& robot, const QCommandLineParser& options) {
    const auto listen = [&] {
        const bool isLineBad = !options.isSet("straight");
        options.isSet("people") ? Friend(robot, isLineBad).Listen()
                                : Rival(robot, isLineBad, options.value("seed").toInt()).Listen();
    };
    return Try(robot, options.value("name"), options.value("pictures"), listen) ? EXIT_SUCCESS : EXIT_FAILURE;
}

// Here the platform lives in the same process as the robot, unlike a guest's, so Surprises can be
// given both.
int BeSurprised(Robot& robot, PlatformServer& platform, const QCommandLineParser& options) {
    const int seed = options.value("seed").toInt();
    const auto meet = [&] { Surprises(robot, platform, seed).Meet(options.value("surprises").toInt()); };
    return Try(robot, QString("Surprises %1").arg(seed), options.value("pictures"), meet) ? EXIT_SUCCESS : EXIT_FAILURE;
}

}  // namespace
}  // namespace ulvar

int main(int argc, char** argv) {
    // Made first and so destroyed last, after the application and the robot. The folder is removed
    // with it.
    const QTemporaryDir home;
    if (!qEnvironmentVariableIsSet("DISPLAY") && !qEnvironmentVariableIsSet("WAYLAND_DISPLAY")) {
        ulvar::UseHiddenDisplay(home);
        qputenv("QT_QUICK_BACKEND", "software");
    }
    // The robot reads the log in English.
    qputenv("LANGUAGE", "en");
    // The window is drawn whenever its turn has come, and not some milliseconds later.
    qputenv("QT_QPA_UPDATE_IDLE_TIME", "0");
    // Games are saved here, and not where people have theirs.
    qputenv("XDG_DATA_HOME", home.path().toUtf8());
    // Qt's platform plugin is loaded here, so the display and the variables above have to be there
    // already.
    QGuiApplication application(argc, argv);
    ulvar::ChooseRenderer();

    QCommandLineParser parser;
    parser.setApplicationDescription(
        "Uses the program on its screen, by mouse or without, and stops at whatever is wrong.");
    parser.addHelpOption();
    parser.addOptions({{"games", "How many games.", "N", "1"},
                       {"seed", "Of the first game; the others count on.", "N", "1"},
                       {"seats", "Players at the table; otherwise 2 to 4.", "N", "0"},
                       {"faction", "Plays this one.", "NAME"},
                       {"scenario", "Plays this one, at a level by the seed.", "NAME", "NONE"},
                       {"restless", "Leaves the game now and then, or closes the window, and comes back."},
                       {"beside-log", "Plays with the log open."},
                       {"thorough", "Reads all panels after each turn, and tries what the board offers."},
                       {"menu", "Visits the whole menu, and plays its games from there."},
                       {"cores", "Says how many cores the program takes, page by page, in a game and at rest."},
                       {"chapter", "Plays a chapter of the tutorial instead, with mistakes on the way.", "1-6"},
                       {"straight", "Plays it without mistakes, or online without broken lines."},
                       {"online", "So many people meet on a platform, whose lines and programs break.", "N"},
                       {"whole", "They only play, two by two, to the last round."},
                       {"people", "Two people there become friends, play, and part, first with a good line."},
                       {"surprises", "Uses everything online, while so many things happen at the wrong moment.", "N"},
                       {"port", "Where that platform listens.", "N", "0"},
                       {"guest", "One of them, who is told on the standard input what to do there.", "HOST"},
                       {"name", "Theirs.", "NAME"},
                       {"home", "Keeps settings and games there for the next time.", "DIR"},
                       {"mobile", "On the screen of a phone."},
                       {"speed", "The speed in the options, from 0 to 4.", "N", "4"},
                       {"keys", "By keyboard alone, beginning in the menu."},
                       {"gamepad", "With a gamepad alone, beginning in the menu."},
                       {"threads", "With threads beside the main one, as online: no two games are the same then."},
                       {"talk", "Says what it clicks."},
                       {"log", "Shows what the program logs for developers."},
                       {"clicks", "Stops after so many.", "N", "1000000"},
                       {"pictures", "Where pictures of the screen go.", "DIR", "robot"}});
    parser.process(application);

    // Takes the place of the temporary folder, which would be a new one at each start. Meeting
    // gives its guests this option, as they may be killed and started again.
    if (parser.isSet("home")) qputenv("XDG_DATA_HOME", parser.value("home").toUtf8());
    if (parser.isSet("online")) return ulvar::MeetOnline(parser);
    // Guests are started with --people as well. Without the look at --guest each of them would
    // arrange a meeting of its own.
    if (parser.isSet("people") && !parser.isSet("guest")) return ulvar::GetAcquainted(parser);
    // Stands before the robot, so it is still there while the robot is destroyed.
    std::optional<ulvar::PlatformServer> platform;
    if (parser.isSet("surprises")) {
        platform.emplace(static_cast<quint16>(parser.value("port").toInt()));
        ulvar::BackendAddress::Use(QUrl(platform->Url()).authority());
    }
    if (parser.isSet("guest")) ulvar::BackendAddress::Use(parser.value("guest"));
    ulvar::Trace::LeaveWhenItDies(parser.isSet("name") ? parser.value("name") : "The robot");
    using ulvar::Robot;
    // If both --keys and --gamepad are given, the keyboard wins.
    Robot robot(parser.isSet("mobile") ? Robot::Phone : Robot::Desktop, parser.isSet("keys")      ? Robot::Keys
                                                                        : parser.isSet("gamepad") ? Robot::Gamepad
                                                                                                  : Robot::Mouse);
    ulvar::Prefs().SetInt("Speed", parser.value("speed").toInt());
    robot.Talks = parser.isSet("talk");
    robot.MostClicks = parser.value("clicks").toInt();
    const bool hasThreads = parser.isSet("guest") || parser.isSet("threads");
    // One less than the cores, but at least two: 8 cores give 7, and 2 cores give 2. Measuring
    // cores takes these threads too, but leaves the clock and the render loop as they are.
    if (hasThreads || parser.isSet("cores")) robot.Threads = std::max(2, QThread::idealThreadCount() - 1);
    if (hasThreads) {
        // They need their time, whoever waits for them.
        robot.SecondsPerSecond = 0.1;
        // As with a graphics card.
        qputenv("QSG_RENDER_LOOP", "threaded");
    }
    // A graphics card's animations give way to those that the robot turns.
    Robot::ExpectedWarnings << "QUnifiedTimer";
    ulvar::ParameterHolder::DebugBuild = parser.isSet("log");
    if (parser.isSet("cores")) return ulvar::MeasureCores(robot, parser);
    robot.Open();
    // The first that fits decides when several options are given: --guest goes before --surprises,
    // then come --menu and --chapter. Games are played when none of them is there.
    if (parser.isSet("guest")) return ulvar::VisitPlatform(robot, parser);
    if (platform) return ulvar::BeSurprised(robot, *platform, parser);
    if (parser.isSet("menu")) return ulvar::UseMenu(robot, parser);
    return parser.isSet("chapter") ? ulvar::PlayChapter(robot, parser) : ulvar::PlayGames(robot, parser);
}
