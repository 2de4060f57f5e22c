/*
 * Runs the whole program in a test window and checks what a user would meet at its start, in the
 * menu, on the way into a game and after a restart. Usually a test builds a Program, skips the
 * intro, lets the loop run until the menu has settled, acts by keys, clicks or direct calls, and
 * runs the loop again before it looks. Preferences that a test depends on are set before the
 * Program is built. What has to be ready or over by the time of a check depends on the seconds
 * given to the loop.
 */
#include "client/commands/core/Lifecycle.h"
#include "client/core/Guard.h"
#include "client/core/Options.h"
#include "client/core/Preferences.h"
#include "client/core/Texts.h"
#include "client/elements/AvatarKeys.h"
#include "client/program/Program.h"
#include "client/stage/Surfaces.h"
#include "client/stage/WindowSize.h"
#include "publisher/core/PublisherAddress.h"
#include "tests/client/support/ScreenTest.h"

#include <QTest>

namespace ulvar {
namespace {

struct ProgramTest : ScreenTest {};

// An error while a game opens must lift the curtain again, or the user would be left looking at a
// closed one.
TEST_F(ProgramTest, NobodyStaysBehindTheCurtain) {
    Program program;
    Tweener& curtain = program.Foundation.Curtain;
    ports::TransitionQueueManager::Instance().Play("ToLoadingScreen");
    loop.RunFor(1);
    EXPECT_EQ(curtain.Current(), "Enter");

    // The log tells of the error, which is no fault here.
    const QtMessageHandler strict = qInstallMessageHandler(nullptr);
    // The exception ends inside Guard, and the test simply goes on. The curtain is expected to
    // open as a consequence of the error, since nothing else here asks for it.
    Guard("opening a game", [] { throw std::runtime_error("It is broken"); });
    qInstallMessageHandler(strict);
    loop.RunFor(2);
    EXPECT_EQ(curtain.Current(), "Exit");
}

TEST_F(ProgramTest, AControllerOpensNothingBelowTheIntro) {
    Program program;
    loop.RunFor(1);
    // Pressed while the intro still covers the menu, so it must have no effect on what lies
    // beneath. The menu has to load fully afterwards.
    program.Foundation.Input.Pad().Press(Gamepad::Button::RightBumper);
    loop.RunFor(1);
    // Each press ends what the intro shows.
    for (int i = 0; i < 6; i++) Press(Qt::Key_Return);
    loop.RunFor(3);
    EXPECT_TRUE(program.Menu.Screen.IsFullyLoaded());
}

TEST_F(ProgramTest, DevelopersGetOutOfWhatNeverEnds) {
    Program program;
    program.Menu.Intro.SkipAll();
    loop.RunFor(2);
    program.Menu.Screen.GoToTab(MenuTab::Options);
    // The promise belongs to a Deferred that nobody keeps, so nothing can ever fulfil it and the
    // transition cannot end by itself. The way back to the menu has to work without waiting for
    // it.
    program.Foundation.Transitions.Add("Endless", {{{.Work = [] { return Promise<>(Deferred<>()); }}}});
    program.Foundation.Transitions.Play("Endless");
    program.Online.DebugView.backToMenu();
    loop.RunFor(3);
    EXPECT_EQ(program.Menu.Screen.Tab(), MenuTab::NewGame1);
}

/// Who leaves is not held for ever by a game that is still being opened.
TEST_F(ProgramTest, AGameThatWasLeftWhileItOpenedDoesNotComeBack) {
    Prefs().SetInt("FirstTime", 0);
    Program program;
    program.Menu.Intro.SkipAll();
    loop.RunFor(2);
    program.Menu.Screen.StartLocalPlay({{"Mira"}, {"Tomas"}}, true);
    loop.RunFor(3);
    // Taken once, before anybody leaves, because each round below opens this same game again.
    const GamePtr game = program.Services.Games.CurrentGame().Data;
    // While the curtain closes, behind it, and while it opens.
    for (const double seconds : {0.0, 0.1, 0.2, 0.3, 0.6}) {
        SCOPED_TRACE(seconds);
        Lifecycle::DisplayReloadGame(game, true);
        loop.RunFor(seconds);
        Lifecycle::RequestBackToMenu(true);
        // Gives an opening that was not given up the time to bring its game back after all.
        loop.RunFor(8);
        EXPECT_TRUE(program.Menu.Screen.Shown());
        EXPECT_EQ(program.Menu.Screen.Bars()->Current(), "Enter");
        EXPECT_EQ(program.Game.Frame.Current(), "Exit");
        EXPECT_EQ(program.Foundation.Curtain.Current(), "Exit");
    }
}

// The guest's name is fixed in the first language when the game begins. After the change,
// Translate would give another word for it, yet the guest must keep both name and picture.
TEST_F(ProgramTest, AGuestStaysAGuestInAnotherLanguage) {
    Prefs().SetInt("FirstTime", 0);
    Prefs().SetString(pref::ProfileName, "Mira");
    AvatarKeys::KeepOwn({"avatars/ulvar_3"}, 0);
    Program program;
    program.Menu.Intro.SkipAll();
    loop.RunFor(2);
    program.Menu.Screen.StartLocalPlay({{"Mira"}, {Translate("Game/Guest")}}, true);
    loop.RunFor(3);
    // Asks for the current game at each call, so the same function serves before and after the
    // reload.
    const auto pictures = [&] {
        std::map<std::string, Text> all;
        for (const auto& [id, player] : program.Services.Games.CurrentGame().Data->Players)
            all[player.Name] = player.ImageUrl;
        return all;
    };
    auto expected = pictures();
    const Guid game = program.Services.Games.CurrentGameGuid();
    Lifecycle::RequestBackToMenu(true);
    loop.RunFor(5);
    SpokenLanguage::Instance().Change("German");
    AvatarKeys::KeepOwn({"avatars/ulvar_33"}, 0);
    program.Menu.Screen.ReloadGame(game, true);
    loop.RunFor(5);
    // Only the owner of the profile follows the new choice of picture. The key is kept with its
    // folder, and the player shows it without.
    expected["Mira"] = "ulvar_33";
    EXPECT_EQ(pictures(), expected);
}

TEST_F(ProgramTest, EveryPageOfTheMenuIsDrawnAndFoundUnderAnEntry) {
    Program program;
    program.Menu.Intro.SkipAll();
    loop.RunFor(2);
    // Count is the bound, so a new tab is tested as soon as it stands before it.
    for (int tab = 0; tab < static_cast<int>(MenuTab::Count); tab++) {
        EXPECT_NO_THROW(program.Menu.Screen.GoToTab(static_cast<MenuTab>(tab))) << tab;
        loop.RunFor(0.5);
        EXPECT_FALSE(Surfaces(scene.Window()).Open().empty()) << tab;
    }
}

TEST_F(ProgramTest, CanBeClosedWhileItStarts) {
    // qWait lets real time pass, so the loop has to run without being driven by the test. There is
    // nothing to expect at the end: the test holds if the program can be destroyed at each of
    // these moments.
    loop.RunByItself();
    for (const int milliseconds : {0, 30, 60, 90, 120, 240}) {
        const Program program;
        QTest::qWait(milliseconds);
    }
}

TEST_F(ProgramTest, WhatPeopleHaveSetIsThereAfterARestart) {
    std::unique_ptr<Program> program;
    // The order matters: what was set is saved before the old program goes, and the preferences
    // are read from their file before the new one is built. The window outlives both, so it is
    // first given a plain size that owes nothing to the last run.
    const auto start = [&] {
        Prefs().Save();
        program.reset();
        scene.Window().showNormal();
        scene.Window().resize(1600, 900);
        Prefs().Open(qEnvironmentVariable("XDG_DATA_HOME") + "/preferences.json");
        WindowSize::Open(scene.Window());
        program = std::make_unique<Program>();
        program->Menu.Intro.SkipAll();
        loop.RunFor(2);
        program->Menu.Screen.GoToTab(MenuTab::Options);
        loop.RunFor(1);
    };
    const auto use = [&](const char* control) {
        Click(control);
        loop.RunFor(1);
    };
    start();
    // Sliders go to their middle, and the list to the entry below.
    for (const char* control : {"MusicSwitch", "SoundsSwitch", "VolumeSlider", "SpeedSlider", "ResolutionList"}) {
        use(control);
    }
    // The keys go to the list of resolutions, which has to be the last control clicked.
    Press(Qt::Key_Down);
    Press(Qt::Key_Return);
    const QSize size = scene.Window().size();
    EXPECT_LT(size.width(), 1920);

    start();
    SavePicture("options-after-restart");
    EXPECT_FALSE(program->Services.Sounds.PlayMusic());
    EXPECT_FALSE(program->Services.Sounds.PlaySoundFX());
    EXPECT_EQ(Find("VolumeSlider")->property("value"), 10);
    EXPECT_NEAR(program->Options.Options.CurrentAnimationSpeedMultiplier(), 0.667, 0.001);
    EXPECT_EQ(scene.Window().size(), size);

    // On this display they lie further down.
    program->Options.Options.switchFullScreen(true);
    program->Options.Options.switchLargeControls(true);
    start();
    EXPECT_TRUE(Find("LargeControlsSwitch")->property("checked").toBool());
    EXPECT_TRUE(scene.Theme().property("compact").toBool());
    EXPECT_EQ(scene.Window().visibility(), QWindow::FullScreen);
    // The program goes first, so that it does not take the window's return to normal for a wish of
    // the user.
    program.reset();
    scene.Window().showNormal();
}

TEST_F(ProgramTest, HasMoreGamesWhereThereIsAPublisher) {
    // The round that sets no address comes first, since an address once set is still needed by the
    // Program built after the loop.
    for (const QString host : {"", "localhost:1"}) {
        if (!host.isEmpty()) UsePublisherAt(host);
        const Program program;
        const QList<MenuEntry> entries = program.Menu.Screen.Entries();
        EXPECT_EQ(std::ranges::count(entries, "more-games", &MenuEntry::Sign), host.isEmpty() ? 0 : 1);
        EXPECT_EQ(std::ranges::count(entries, true, &MenuEntry::HasNews), host.isEmpty() ? 0 : 1);
    }
    Prefs().SetInt("FirstTime", 0);
    Program program;
    program.Menu.Intro.SkipAll();
    loop.RunFor(2);
    SavePicture("menu-with-new-games");
    program.Menu.Screen.GoToTab(MenuTab::MoreGames);
    EXPECT_EQ(std::ranges::count(program.Menu.Screen.Entries(), true, &MenuEntry::HasNews), 0) << "they have been seen";
}

// A message handler is a plain function and can hold nothing of its own, so the earlier handler
// and the names lie out here.
QtMessageHandler g_nextOfMissing = nullptr;
std::set<QString> g_missing;

// Keeps the name behind the prefix, so "Nobody is ports::Platform" adds "Platform", once however
// often it is said. Other messages go on to the earlier handler, except for mere information,
// which is dropped.
void NoteWhoIsMissing(QtMsgType type, const QMessageLogContext& context, const QString& text) {
    static const QString start = "Nobody is ports::";
    if (text.startsWith(start)) {
        g_missing.insert(text.mid(start.size()));
    } else if (type != QtInfoMsg) {
        g_nextOfMissing(type, context, text);
    }
}

/// From the menu into a game and back, everybody who is called is there, but for rooms that are still to come.
TEST_F(ProgramTest, EveryNeighbourIsThere) {
    // These may be missing but need not be: the test complains of names outside this set, not of
    // names in it that never turn up.
    const std::set<QString> toCome{"DebugViewManager", "MoreGamesPage", "Platform"};
    g_nextOfMissing = qInstallMessageHandler(NoteWhoIsMissing);
    // People who are new here would find themselves on the page on which they learn the game.
    Prefs().SetInt("FirstTime", 0);
    Program program;
    program.Menu.Intro.SkipAll();
    loop.RunFor(1);
    for (const char* step : {"LocalGame", "Candidate2", "Play"}) {
        Click(step);
        loop.RunFor(1);
    }
    loop.RunFor(2);
    program.Game.Screen.ToRunningGamesClicked();
    loop.RunFor(2);
    qInstallMessageHandler(g_nextOfMissing);
    for (const QString& name : g_missing) EXPECT_TRUE(toCome.contains(name)) << "Nobody is " << name.toStdString();
}

}  // namespace
}  // namespace ulvar
