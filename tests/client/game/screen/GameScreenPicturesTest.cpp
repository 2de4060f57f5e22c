#include "client/commands/core/GameHolder.h"
#include "client/game/screen/GoToNextGameManager.h"
#include "client/game/screen/InGameMenuManager.h"
#include "client/ports/foundation/Media.h"
#include "client/ports/game/Screen.h"
#include "client/ports/identity/People.h"
#include "client/ports/menu/Games.h"
#include "client/ports/menu/Options.h"
#include "tests/client/support/PlatformStandIn.h"
#include "tests/client/support/ScreenTest.h"
#include "tests/support/NewGames.h"

namespace ulvar {
namespace {

TEST_F(ScreenTest, TheMenuOverAGame) {
    // Each call adds a word and a space to one string, so a single comparison checks which calls
    // came and in what order.
    struct Screen : ports::MainGameScreenManager {
        void ToMenuView() override { clicked += "close "; }
        void ToRunningGamesClicked() override { clicked += "leave "; }
        void SurrenderClicked() override { clicked += "surrender "; }
        std::string clicked;
    } game;
    struct Sounds : ports::SoundManager {
        bool PlayMusic() const override { return music; }
        bool music = true;
    } sounds;
    struct Options : ports::OptionsManager {
        // Keeps a reference to the sounds, which must therefore be declared first. Switching the
        // music here is what the menu later reads there.
        explicit Options(Sounds& owner) : sounds(owner) {}
        void ToggleMusic(bool on) override { sounds.music = on; }
        Sounds& sounds;
    } options(sounds);
    InGameMenuManager menu(game);
    Show("Ulvar.Game", "InGameMenu", {{"manager", QVariant::fromValue(&menu)}});
    GameHolder games;
    const GamePtr shown = std::make_shared<Game>();
    shown->Id = {1, 1};
    shown->MetaGameInfos.GameType = GameType::Local;
    games.SetGame(shown).IsLocal = true;
    games.SetCurrentGameGuid(shown->Id);

    menu.Show();
    loop.RunFor(0.5);
    SavePicture("game-menu");
    QQuickItem* music = Find("Music");
    EXPECT_TRUE(music->property("checked").toBool());
    Click("Music");
    EXPECT_FALSE(sounds.music);
    EXPECT_FALSE(music->property("checked").toBool());

    // Switched on again elsewhere.
    menu.Hide();
    // Changed while the menu is hidden and without its options, so the switch is right only if
    // showing the menu reads the state afresh.
    sounds.music = true;
    menu.Show();
    loop.RunFor(0.5);
    EXPECT_TRUE(music->property("checked").toBool());

    scene.Theme().setProperty("compact", true);
    scene.SetReferenceResolution({1280, 720});
    SavePicture("game-menu-mobile");
    // The two clicks add "leave " and "surrender "; Tab and Space then press a button by keyboard,
    // which adds "close ".
    for (const char* button : {"Main menu", "Give up"}) Click(button);
    for (const Qt::Key key : {Qt::Key_Tab, Qt::Key_Space}) Press(key);
    EXPECT_EQ(game.clicked, "leave surrender close ");
    // Each leads somewhere, also those that aren't offered now.
    for (QQuickItem* entry : scene.Window().contentItem()->findChildren<QQuickItem*>())
        if (entry->inherits("QQuickAbstractButton")) QMetaObject::invokeMethod(entry, "clicked");

    PlatformStandIn platform;
    platform.Online = false;
    EXPECT_TRUE(menu.CanPlayRanked()) << "a click signs in first";
    EXPECT_TRUE(menu.CanSaveCopy());
    const Guid seat{1, 2};
    shown->Players.Set(seat, {});
    // From here the states build on one another: in a game that isn't local, nobody here has a
    // seat, then one is theirs, then a computer plays it.
    games.CurrentGame().IsLocal = false;
    EXPECT_FALSE(menu.CanSurrender()) << "they look on";
    games.CurrentGame().LocalPlayers = {seat};
    EXPECT_TRUE(menu.CanSurrender());
    shown->Players[seat].IsAI = true;
    EXPECT_FALSE(menu.CanSurrender()) << "a computer has their seat";
    games.CurrentGame().IsLocal = true;
    shown->MetaGameInfos.GameEnded = true;
    EXPECT_FALSE(menu.CanSaveCopy());
    EXPECT_FALSE(menu.CanSurrender());
}

TEST_F(ScreenTest, TheButtonToTheNextGame) {
    PlatformStandIn platform;
    // The answer carries little more than an Id; the players come from the download below.
    platform.On(GameCalls::GetNextGame, [](const GuidSignal&) {
        CompactGame next;
        next.Id = {2, 2};
        return Resolved(CompactGameReplySignal(next));
    });
    struct Downloads : ports::GameByTurnstepDownloader {
        Promise<GamePtr> GetGame(const Guid& id) override {
            const auto game = std::make_shared<Game>(ReadyToStart(SettingsFor(4)));
            // Only seat 0 has chosen a faction, and it is also the one the account belongs to. The
            // button is to name the other three.
            game->Players[SeatId(0)].Faction = Faction::Dizav;
            return Resolved(game);
        }
    } downloads;
    struct Account : ports::HalvexIdentityManager {
        Guid HalvexId() const override { return SeatId(0); }
    } account;
    GameHolder games;
    // The game on screen has just two seats, so a text with Player 3 and Player 4 can only come
    // from the next one.
    games.SetCurrentGameGuid(games.SetGame(std::make_shared<Game>(ReadyToStart(SettingsFor(2)))).Data->Id);
    GoToNextGameManager next;
    Show("Ulvar.Game", "NextGameButton", {{"manager", QVariant::fromValue(&next)}, {"x", 1200}, {"y", 100}});
    next.UpdateData();
    loop.RunFor(0.5);
    SavePicture("next-game");
    EXPECT_TRUE(Find("Player 2, Player 3, Player 4"));
}

}  // namespace
}  // namespace ulvar
