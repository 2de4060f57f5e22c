#include "ai/RandomPlayer.h"
#include "client/commands/core/ComputerSeats.h"
#include "client/core/Preferences.h"
#include "client/stage/Workers.h"
#include "tests/robot/MenuTour.h"

#include <QCommandLineParser>
#include <QDir>
#include <QGuiApplication>
#include <QTemporaryDir>
#include <iostream>

namespace ulvar {
namespace {

QtMessageHandler g_next = nullptr;
QString g_warning;

void NoteWarning(QtMsgType type, const QMessageLogContext& context, const QString& text) {
    if (type != QtDebugMsg && type != QtInfoMsg && g_warning.isEmpty()) g_warning = text;
    g_next(type, context, text);
}

/// Has random numbers of its own, since it thinks on copies.
struct QuickOpponent : ComputerPlayer {
    AIActionHolder Decide(Game& game, const Question& question) override {
        game.RandGenerator = SubtractiveRandom(++decisions);
        return player.Decide(game, question);
    }
    RandomPlayer player;
    int decisions = 0;
};

struct Options {
    int Games = 1;
    Robot::Wishes Wishes;
    bool Mobile = false;
    bool Talks = false;
    bool Menu = false;
    int MostClicks = 0;
    QString Pictures = "robot";
};

void SaveScreen(const Options& options, const QString& name) {
    QDir().mkpath(options.Pictures);
    const QString path = options.Pictures + '/' + name + ".png";
    Scene::Instance().Window().grabWindow();
    Scene::Instance().Window().grabWindow().save(path);
    std::cout << "The screen is in " << path.toStdString() << std::endl;
}

int Visit(Program& program, FrameLoop& loop, const Robot& robot, const Options& options) {
    MenuTour tour(program, loop);
    tour.Check = robot.Check;
    tour.Talks = options.Talks;
    try {
        tour.VisitEverything();
        std::cout << "Visited " << tour.Pages() << " pages with " << tour.Clicks() << " clicks" << std::endl;
        return EXIT_SUCCESS;
    } catch (const std::exception& error) {
        std::cout << error.what() << std::endl;
        SaveScreen(options, "menu");
        return EXIT_FAILURE;
    }
}

int Run(const Options& options) {
    Prefs().SetInt("DesktopViewEnabled", !options.Mobile);
    Prefs().SetInt("AnimationSpeed", 4);
    Db::RecentEntries();  // The log's own handler comes first.
    g_next = qInstallMessageHandler(NoteWarning);

    FrameLoop loop;
    Workers workers(0);
    HandTurnedAnimations animations(loop);
    Scene scene;
    scene.Window().resize(options.Mobile ? QSize(1280, 720) : QSize(1920, 1080));
    scene.Window().show();
    Program program;
    ComputerSeats quick([](const Player&, const StopWatch&) { return std::make_shared<QuickOpponent>(); });
    Robot robot(program, loop);
    robot.Talks = options.Talks;
    if (options.MostClicks > 0) robot.MostClicks = options.MostClicks;
    robot.Check = [] {
        if (!g_warning.isEmpty()) throw DeadEnd("A warning: " + g_warning.toStdString());
    };
    robot.SkipIntro();
    if (options.Menu) return Visit(program, loop, robot, options);

    for (int game = 0; game < options.Games; ++game) {
        Robot::Wishes wishes = options.Wishes;
        wishes.Seed += game;
        const QString name = QString("game-%1").arg(wishes.Seed);
        try {
            robot.Play(wishes);
            std::cout << "Game " << wishes.Seed << " is over after " << robot.Clicks() << " clicks" << std::endl;
        } catch (const std::exception& error) {
            std::cout << "Game " << wishes.Seed << ": " << error.what() << std::endl;
            SaveScreen(options, name);
            if (!robot.Outdated().isNull()) robot.Outdated().save(options.Pictures + '/' + name + "-before.png");
            return EXIT_FAILURE;
        }
    }
    return EXIT_SUCCESS;
}

}  // namespace
}  // namespace ulvar

int main(int argc, char** argv) {
    if (!qEnvironmentVariableIsSet("DISPLAY") && !qEnvironmentVariableIsSet("WAYLAND_DISPLAY")) {
        qputenv("QT_QPA_PLATFORM", "offscreen");
        qputenv("QT_QUICK_BACKEND", "software");
    }
    const QTemporaryDir home;
    qputenv("XDG_DATA_HOME", home.path().toUtf8());
    QGuiApplication application(argc, argv);
    QGuiApplication::setFont(QFont("Manrope"));

    QCommandLineParser parser;
    parser.setApplicationDescription("Plays games on the screen, by mouse, and stops at whatever is wrong.");
    parser.addHelpOption();
    parser.addOptions({{"games", "How many games.", "N", "1"},
                       {"seed", "Of the first game; the others count on.", "N", "1"},
                       {"seats", "Players at the table; otherwise 2 to 4.", "N", "0"},
                       {"faction", "Takes this one if it can.", "NAME"},
                       {"menu", "Visits the menu before it plays."},
                       {"mobile", "On the screen of a phone."},
                       {"talk", "Says what it clicks."},
                       {"clicks", "Stops after so many.", "N", "0"},
                       {"pictures", "Where pictures of the screen go.", "DIR", "robot"}});
    parser.process(application);
    return ulvar::Run({.Games = parser.value("games").toInt(),
                       .Wishes = {.Seed = parser.value("seed").toInt(),
                                  .Seats = parser.value("seats").toInt(),
                                  .Faction = parser.value("faction")},
                       .Mobile = parser.isSet("mobile"),
                       .Talks = parser.isSet("talk"),
                       .Menu = parser.isSet("menu"),
                       .MostClicks = parser.value("clicks").toInt(),
                       .Pictures = parser.value("pictures")});
}
