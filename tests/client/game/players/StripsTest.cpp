/*
 * Checks the names, numbers, chips and order of the player strips. StripsTest works without a
 * whole room: Open puts a fixture into the list of games, says which seats play at this device and
 * links the PlayerInfoManager to it. Tests then change the game directly, call UpdatePlayerInfos
 * and mostly let the loop run before they read a strip. Gains are animated on a strip or wait in
 * the dispatcher, and several tests watch the numbers in between, so that nothing shows too early,
 * twice or above its maximum. Tests on GameRoomTest and OnlineRoomTest use the whole room instead.
 */
#include "client/commands/core/Dispatcher.h"
#include "client/commands/core/EngineCommands.h"
#include "client/core/Texts.h"
#include "client/elements/PlayerNames.h"
#include "client/game/players/PlayerInfoManager.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/game/Factions.h"
#include "client/ports/game/Screen.h"
#include "client/ports/menu/Options.h"
#include "client/ports/online/PushedMessages.h"
#include "rules/content/ContentBuilder.h"
#include "rules/protocol/GameMessages.h"
#include "tests/client/support/OnlineRoomTest.h"
#include "tests/client/support/PlayedGame.h"
#include "tests/support/GameFixtures.h"

namespace ulvar {
namespace {

TEST(PlayerNamesTest, EverybodyIsCalledSomethingElse) {
    Game game = GameFixture("round-4");
    // Two pairs that clash: "Guest\n" equals "Guest" once its line end is gone, and the computers
    // at seats 1 and 3 lose the level in brackets. Each pair is then numbered in the order of
    // seats.
    const char* given[] = {"Guest", "Pip (Easy)", "Guest\n", "Pip (Easy)"};
    QStringList names;
    for (std::size_t i = 0; i < 4; i++) {
        Player& player = game.Players[game.PlayerGuidsSorted[i]];
        player.Name = given[i];
        player.IsAI = i % 2 == 1;
    }
    for (const Guid& seat : game.PlayerGuidsSorted) names << NameOnScreen(game, game.Players[seat]);
    EXPECT_EQ(names.join(", ").toStdString(), "Guest 1, Pip 1, Guest 2, Pip 2");
}

TEST(PlayerNamesTest, AComputersLevelFollowsTheLanguage) {
    SpokenLanguage::Instance().Change("German");
    Game game = GameFixture("round-4");
    Player& player = game.Players[game.PlayerGuidsSorted[0]];
    player.IsAI = true;
    // A level is recognised whatever language it was stored in: "Fácil" is shown as "Leicht".
    // Without brackets the level is empty, and a text that is no level, such as "1", stays as it
    // is.
    const std::pair<const char*, const char*> cases[]{
        {"Juno (Hard)", "Schwer"}, {"Pip (Fácil)", "Leicht"}, {"Juno", ""}, {"Mira (1)", "1"}};
    for (const auto& [stored, level] : cases) {
        player.Name = stored;
        EXPECT_EQ(RecordOf(game, player).Level, level) << stored;
    }
}

TEST(PlayerNamesTest, ANameStaysInItsSentence) {
    // Line ends with the blanks around them become one blank, markup stays as plain characters,
    // and marks that change the direction are dropped. Hebrew letters are enclosed in a pair of
    // isolates, so they can't turn the rest of the sentence around. Of 10,000 letters 60 remain,
    // followed by an ellipsis.
    const std::pair<Text, QString> cases[]{{{}, ""},
                                           {"One\nTwo\r\n Three", "One Two Three"},
                                           {"<b>%1</b>", "<b>%1</b>"},
                                           {"\u202Eliame\u2069 on", "liame on"},
                                           {"\u05D0\u05D1", "\u2068\u05D0\u05D1\u2069"},
                                           {std::string(10'000, 'W'), QString(60, 'W') + "\u2026"}};
    for (const auto& [name, inSentence] : cases) EXPECT_EQ(NameInSentence(name), inSentence);
}

TEST(PlayerIncomeTest, TheFirstIncomeHasTheRoundBooster) {
    const GamePtr game = PlayedUpTo(0, 3);
    // The save point holds the state before the income and "game" the one after it, so for each
    // resource the two must differ by exactly what IncomeOf says.
    Game before(*game->SavePoints->at(1), false, false);
    // An index below 0 puts the copy before the first round, so that IncomeOf has to work out the
    // first income.
    before.CurrentRoundIndex = -1;
    for (const auto& [id, player] : before.Players) {
        const PlayerIncome income = IncomeOf(before, player);
        for (int resource = 0; resource <= +Resource::QIC; resource++) {
            EXPECT_EQ(game->Players[id].Resources[resource], player.Resources[resource] + income.Resources[resource])
                << player.Name << ' ' << resource;
        }
    }
}

class StripsTest : public ScreenTest {
protected:
    StripsTest() { scene.Window().resize(1920, 1080); }

    // The seats are indices into PlayerGuidsSorted. The game is made current before the strips are
    // linked to it. A test may call this again to change to another game or to other seats at this
    // device.
    Game& Open(const std::string& name, std::vector<int> localSeats) {
        GameData& entry = games.SetGame(std::make_shared<Game>(GameFixture(name)));
        entry.IsLocal = true;
        for (const int seat : localSeats) entry.LocalPlayers.push_back(entry.Data->PlayerGuidsSorted[seat]);
        games.SetCurrentGameGuid(entry.Data->Id);
        players.LinkToGame(entry.Data);
        return *entry.Data;
    }
    void ShowStrips(const QString& picture) {
        // The width is chosen from the theme here, so a test has to set "compact" before it calls
        // this.
        const bool compact = scene.Theme().property("compact").toBool();
        QQuickItem& strips =
            Show("Ulvar.Game", "PlayerStrips", {{"manager", QVariant::fromValue(&players)}, {"x", 16}, {"y", 16}});
        strips.setWidth(compact ? 216 : 316);
        SavePicture(picture);
    }
    /// Credits, ore and points of the first strip.
    std::string Numbers() {
        const PlayerStrip& strip = *players.strip(0);
        return std::to_string(strip.Stocks()[0]) + ' ' + std::to_string(strip.Stocks()[1]) + ' ' +
               strip.Points().toStdString();
    }

    struct Options : ports::OptionsManager {
        double CurrentAnimationSpeedMultiplier() const override { return speed; }
        // Scales the length of animations; at 0.01 a gain is finished within the call.
        double speed = 1;
    } options;
    struct Screen : ports::MainGameScreenManager {
        void ShowSmallProfile(int seat, bool) override { profile = seat; }
        // Stays at -1 until somebody asks for a profile.
        int profile = -1;
    } screen;
    ports::LPManager messages;
    GameHolder games;
    Dispatcher dispatcher;
    // Declared last and so destroyed first, while the games and the dispatcher still exist.
    PlayerInfoManager players;
};

TEST_F(StripsTest, EveryStripOpensTheFactionBoardAndANameTheProfile) {
    struct Board : ports::FactionBoardPanelManager {
        void SetSelectedPlayerId(const Guid& id) override { selected = id; }
        Guid selected;
    } board;
    const Game& game = Open("round-4", {0});
    ShowStrips("strips");
    for (const char* text : {"Your turn", "Passed", "Hard", "Derarid", "68"}) EXPECT_TRUE(Find(text));
    // The order of the cases matters. The tap on the strip selects seat 2 and leaves the profile
    // at -1; the tap on the name asks for the profile of seat 1, while the board still has seat 2
    // from the tap before.
    const std::tuple<const char*, int, int> taps[]{{"Strip2", 2, -1}, {"Tomas", 2, 1}};
    for (const auto& [tapped, opened, profile] : taps) {
        Click(tapped);
        EXPECT_EQ(board.selected, game.PlayerGuidsSorted[opened]) << tapped;
        EXPECT_EQ(screen.profile, profile) << tapped;
    }
}

TEST_F(StripsTest, PhonesShowTheFirstPlayerInFull) {
    scene.Theme().setProperty("compact", true);
    Game& game = Open("round-4", {0});
    // One player in the first strip and one further down, since phones show the two in different
    // ways.
    for (const int seat : {0, 2}) game.Players[game.PlayerGuidsSorted[seat]].Resources[Resource::Vessaformer] = 2;
    players.UpdatePlayerInfos();
    ShowStrips("strips-mobile");
    for (const char* sign : {"vessaformers", "vessa"}) EXPECT_TRUE(Find(sign));
    // The search by name also finds hidden items, so visibility has to be asked separately.
    const auto others = Find("Strip2")->findChildren<QQuickItem*>("vessaformers");
    EXPECT_TRUE(std::ranges::any_of(others, &QQuickItem::isVisible)) << "of the others they are worth knowing too";
    Open("factions", {0});
    SavePicture("strips-factions-mobile");
    scene.Theme().setProperty("compact", false);
    SavePicture("strips-factions");
    EXPECT_TRUE(Find("Chooses after you"));
}

TEST_F(StripsTest, NobodyChoosesAfterThemselves) {
    MessageManager port;
    dispatcher.SetMessagePlaybackPause(true);  // as while the choices of others are shown
    const Game& game = Open("factions", {0});
    // The choice waits in the paused queue. Until it is shown, the first strip must not say that
    // this player chooses after itself.
    port.InteractionSelectFaction(game.PlayerGuidsSorted[0]);
    players.LinkToGame(games.CurrentGame().Data);
    loop.RunFor(0.1);
    EXPECT_EQ(players.strip(0)->Shown().Faction.toStdString(), "Has not chosen yet");
    EXPECT_EQ(players.strip(3)->Shown().Faction.toStdString(), "Chooses after you");
}

TEST_F(GameRoomTest, WhoTurnsTheSectorsChoosesLast) {
    GameLogicController::NewGameSettings settings = SettingsFor(3);
    settings.OptionalRules[+OptionalRuleOptions::LastPlayerRotatesTiles] = true;
    StartAtOneDevice(settings, services, room);
    const auto choices = [this] {
        loop.RunFor(1);
        // Keyed by seat, because the strips begin with whoever plays and their order need not be
        // that of the seats.
        std::map<int, std::string> ofSeats;
        for (int i = 0; i < room.Players.Count(); i++) {
            const PlayerRecord& player = room.Players.strip(i)->Shown();
            ofSeats[player.Seat] = player.Faction.toStdString();
        }
        return ofSeats[0] + ", " + ofSeats[1] + ", " + ofSeats[2];
    };
    EXPECT_EQ(choices(), "Has not chosen yet, Has not chosen yet, Has not chosen yet");
    // Ends the turn in which the sectors can be turned; only then is somebody asked for a faction.
    Click("EndTurn");
    EXPECT_EQ(choices(), "Chooses now, Chooses after you, Chooses after you");
}

TEST_F(StripsTest, WhoHasNotAcceptedTheGameYetIsOnlyInvited) {
    Game& game = Open("round-4", {0});
    const Guid guest = game.PlayerGuidsSorted[1];
    // Cleared so that the chip can't say "Passed" in place of what is checked here.
    game.Players[guest].HasPassed = false;
    game.AwaitingInputFromPlayers = {guest};
    game.MetaGameInfos.GameType = GameType::Casual;
    // Ready lists who has accepted, at first only seat 0. The guest is already awaited and still
    // counts as invited until its id is added.
    game.NetworkGameInfos.emplace().Ready = {{game.PlayerGuidsSorted[0]}};
    const auto chip = [&] {
        players.UpdatePlayerInfos();
        loop.RunFrame();
        return players.strip(1)->Chip().Text;
    };
    EXPECT_EQ(chip(), "Invited");
    game.NetworkGameInfos->Ready->push_back(guest);
    EXPECT_EQ(chip(), "Playing");
}

TEST_F(StripsTest, NumbersRiseOneByOne) {
    Game& game = Open("round-4", {0});
    Player& mira = game.Players[game.PlayerGuidsSorted[0]];
    ports::PlayerInfoController& strip = players.GetPlayerInfo(mira.Id);
    EXPECT_EQ(Numbers(), "9 5 68");

    const ResourceList gain{{Resource::Ore, 3}, {Resource::Credits, 2}};
    // The animation starts before the data get the same gain. The update after it must not make
    // the strip jump to the new totals.
    const Promise<> shown = strip.AnimateResources(gain, {}, true);
    mira.Resources[Resource::Credits] += 2;
    mira.Resources[Resource::Ore] += 3;
    players.UpdatePlayerInfos();
    // Credits go up before ore although the list names ore first: 9, 10, 11, and then ore from 5
    // to 8. The promise stays open until the last one has arrived.
    loop.RunFor(1.3);
    EXPECT_EQ(Numbers(), "10 5 68");
    loop.RunFor(0.1);
    EXPECT_EQ(Numbers(), "11 5 68");
    loop.RunFor(0.2);
    EXPECT_EQ(Numbers(), "11 6 68");
    EXPECT_FALSE(shown.IsFulfilled());
    loop.RunFor(0.5);
    EXPECT_EQ(Numbers(), "11 8 68");
    EXPECT_TRUE(shown.IsResolved());

    // Later payments wait in the queue: the strip must not run ahead of them.
    dispatcher.SetMessagePlaybackPause(true);
    dispatcher.TryDisplay(std::make_shared<DisplaySpendResourceCommand>(mira.Id, gain));
    // The data have already paid while the command still waits, so the strip has to keep 11
    // credits and the old income.
    mira.Resources[Resource::Credits] -= 2;
    mira.AdditionalIncomeActions.clear();
    const QStringList income = players.strip(0)->Shown().Income;
    players.UpdatePlayerInfos();
    loop.RunFor(0.1);
    EXPECT_EQ(Numbers(), "11 8 68");
    EXPECT_EQ(players.strip(0)->Shown().Income, income);
    // The queue is emptied and not played, so the strip turns to the data: 9 credits, but still 8
    // ore, because only credits were taken from the data.
    dispatcher.ClearQueues();
    loop.RunFor(0.1);
    EXPECT_EQ(Numbers(), "9 8 68");
    EXPECT_NE(players.strip(0)->Shown().Income, income);

    // Whoever leaves in the middle leaves nothing waiting.
    const Promise<> cutOff = strip.AnimateResources({{Resource::Score, 5}}, {.Bowl1To2 = 1}, true);
    // Settles the open promise, so that whoever awaits the animation can go on.
    players.Reset();
    EXPECT_TRUE(cutOff.IsResolved());

    players.LinkToGame(games.CurrentGame().Data);
    options.speed = 0.01;
    EXPECT_TRUE(strip.AnimateResources({{Resource::Score, 5}}, {}, true).IsResolved());
    // 68 points and this gain of 5. The gain cut off above isn't counted, or it would say 78.
    EXPECT_EQ(Numbers(), "9 8 73");
}

TEST_F(StripsTest, TheBrainstoneFliesFromPlaceToPlace) {
    Game& game = Open("round-4", {0});
    Player& mira = game.Players[game.PlayerGuidsSorted[0]];
    mira.BrainstoneLocation = 2;
    players.UpdatePlayerInfos();
    loop.RunFor(0.1);
    ShowStrips("strips-brainstone");
    const PlayerStrip& strip = *players.strip(0);
    // Only the strip is told of the move; what Brainstone() returns below follows the flight.
    const Promise<> shown = players.GetPlayerInfo(mira.Id).AnimateResources(
        {}, {.OldBrainstoneLocation = 2, .NewBrainstoneLocation = 0}, false);
    loop.RunFor(0.4);
    EXPECT_EQ(strip.Brainstone(), 2) << "until it leaves";
    loop.RunFor(0.6);
    // On its way the stone is in no bowl, so it can't be seen in two places. It counts at its goal
    // only once it has landed.
    EXPECT_EQ(strip.Brainstone(), Player::NoBrainstone);
    SavePicture("strips-brainstone-flies");
    loop.RunFor(0.6);
    EXPECT_EQ(strip.Brainstone(), 0);
    loop.RunFor(0.5);
    EXPECT_TRUE(shown.IsResolved());

    players.GetPlayerInfo(mira.Id).AnimateResources(
        {}, {.OldBrainstoneLocation = 0, .NewBrainstoneLocation = Player::BrainstoneInVessaArea}, false);
    loop.RunFor(2);
    EXPECT_EQ(Find("vessa")->property("sign"), "brainstone");
}

TEST_F(StripsTest, WhatIsTooMuchNeverShows) {
    Game& game = Open("round-4", {0});
    Player& mira = game.Players[game.PlayerGuidsSorted[0]];
    MessageManager port;
    const int most = Player::ResourceMaximums[Resource::Credits];
    // Of the 7 credits gained, the first case loses all 7 and the second loses 5 and keeps 2,
    // since before + 7 - most is what doesn't fit.
    for (const int before : {most, most - 2}) {
        mira.Resources[Resource::Credits] = before;
        players.UpdatePlayerInfos();
        loop.RunFor(0.1);
        // The data hold the final number before the messages are shown, and the loss is announced
        // before the full gain.
        mira.Resources[Resource::Credits] = most;
        port.DisplayLosingExcessResources(mira.Id, {Resource::Credits, before + 7 - most});
        port.DisplayGainResource(mira.Id, {{Resource::Credits, 7}}, 0, 0, Player::NoBrainstone, Player::NoBrainstone);
        int shown = before;
        for (int frames = 0; frames < 50; frames++) {
            loop.RunFor(0.1);
            const int now = players.strip(0)->Stocks()[0];
            // The number may stand still or rise, but it must not fall back or pass the maximum in
            // between, even for a moment.
            EXPECT_TRUE(now >= shown && now <= most) << now << " after " << shown;
            shown = now;
        }
        EXPECT_EQ(shown, most);
    }
}

TEST_F(StripsTest, PeopleHearWhyTheyGetNoMore) {
    struct Notifications : ports::NotificationsManager {
        void NewNotification(const QString& text, std::function<void()>) override { heard = text.toStdString(); }
        std::string heard;
    } notifications;
    const Guid mira = Open("round-4", {0}).PlayerGuidsSorted[0];
    const auto heardAfter = [&](Resource lost) {
        players.ShowMaxResources(mira, lost);
        return notifications.heard;
    };
    EXPECT_EQ(heardAfter(Resource::Ore), "You can hold no more ore");
    EXPECT_EQ(heardAfter(Resource::PowerAmount), "You can charge no more power: bowls I and II are empty");
    // Now seat 3 plays at this device. The fixture gives the same ids again, so "mira" still names
    // seat 0, who is somebody else now and is called by name.
    Open("round-4", {3});
    EXPECT_EQ(heardAfter(Resource::Ore), "Mira can hold no more ore");
    EXPECT_EQ(heardAfter(Resource::PowerAmount), "Mira can charge no more power: bowls I and II are empty")
        << "whoever plays here";
}

TEST_F(StripsTest, NoPowerIsCountedTwiceOnItsWay) {
    const Game& game = Open("round-4", {0});
    // The sum of the three bowls. Power only changes its bowl here, so the sum must stay the same
    // at every step, also while something is in the air.
    const auto power = [&] {
        const QList<int> stocks = players.strip(0)->Stocks();
        return stocks[+Resource::Power1] + stocks[+Resource::Power2] + stocks[+Resource::Power3];
    };
    loop.RunFrame();
    const int before = power();
    using Moves = ports::PlayerInfoController::PowerMoves;
    for (const Moves& moves : {Moves{.Bowl1To2 = 2, .Bowl2To3 = 1}, Moves{.Bowl3To1 = 3}}) {
        const Promise<> shown = players.GetPlayerInfo(game.PlayerGuidsSorted[0]).AnimateResources({}, moves, true);
        while (!shown.IsResolved()) {
            EXPECT_EQ(power(), before);
            loop.RunFor(0.1);
        }
    }
}

TEST_F(StripsTest, TheFirstStripIsThePersonsWhoPlays) {
    const Game& game = Open("round-4", {0, 3});
    const auto order = [&] {
        std::string seats;
        for (int i = 0; i < players.Count(); i++) seats += std::to_string(players.strip(i)->Shown().Seat);
        return seats;
    };
    EXPECT_EQ(order(), "0123");
    players.UpdatePlayerSeatOrder(game.PlayerGuidsSorted[3]);
    EXPECT_EQ(order(), "3012");
    // The order turns only for somebody who plays at this device. Seat 1 isn't among the local
    // seats, so seat 3 stays in front and the others follow in their circle.
    players.UpdatePlayerSeatOrder(game.PlayerGuidsSorted[1]);  // the computer's
    EXPECT_EQ(order(), "3012");
    EXPECT_EQ(players.FocusPlayer(), game.PlayerGuidsSorted[3]);
}

TEST_F(StripsTest, NumbersGoWithTheirPlayersWhileGainsWait) {
    const Game& game = Open("round-4", {0, 3});
    const Guid& next = game.PlayerGuidsSorted[3];
    const QList<int> stocks = players.strip(3)->Stocks();
    const QString points = players.strip(3)->Points();
    ShowStrips("strips-waiting");
    dispatcher.SetMessagePlaybackPause(true);
    // A waiting payment keeps the strips from taking new numbers from the data. When the order
    // changes meanwhile, the numbers must move along with their player and not stay in their old
    // row.
    dispatcher.TryDisplay(std::make_shared<DisplaySpendResourceCommand>(next, ResourceList{{Resource::Ore, 1}}));
    players.UpdatePlayerSeatOrder(next);
    loop.RunFor(0.1);
    EXPECT_EQ(players.strip(0)->Stocks(), stocks);
    // The item is named after the seat and not the row, so this is the strip that has just moved
    // to the front.
    const QQuickItem* strip = Find("Strip3");
    ASSERT_TRUE(strip);
    EXPECT_EQ(strip->findChild<QQuickItem*>("points")->property("number").toString(), points);
}

int CountOf(const QString& text, const QQuickItem& item) {
    // Children of a hidden item aren't visible either, so the whole branch can be skipped.
    if (!item.isVisible()) return 0;
    int count = item.property("text") == text;
    for (const QQuickItem* child : item.childItems()) count += CountOf(text, *child);
    return count;
}

TEST_F(GameRoomTest, WhatAPlayerGainsFliesToTheOpenBoardToo) {
    Open("round-4");
    Click("Strip0");
    loop.RunFor(0.5);
    speed.Length = 1;
    // The strip starts at 9 credits in this fixture, and 9 + 57 makes 66. The data stay as they
    // are, so the number counted below comes from the animation alone.
    room.Players.strip(0)->AnimateResources({{Resource::Credits, 57}}, {}, true);
    loop.RunFor(3);
    SavePicture("faction-board-gains");
    loop.RunFor(10);
    SavePicture("faction-board-gained");
    EXPECT_EQ(CountOf("66", *scene.Window().contentItem()), 2) << "on the strip and on the board";
}

TEST_F(OnlineRoomTest, AStripTellsAtOnceThatTheComputerPlaysOnForSomebody) {
    const Game& game = OpenOnline("round-4");
    NotifyAiTakeOverMessage news(game.PlayerGuidsSorted[3]);
    // The news has to name the open game. No new state of the game is loaded, so the strip must
    // change because of the message itself.
    news.GameId = game.Id;
    ports::LPManager::Instance().HandleMessage(news, false);
    loop.RunFor(0.1);
    EXPECT_EQ(room.Players.strip(3)->Chip().Sign, "computer");
}

}  // namespace
}  // namespace ulvar
