/*
 * Drives a whole game room by clicks and keys and checks the ranking: at the end of a game, during
 * play, after somebody gives up, when looking back, and what it offers online. A test opens a
 * fixture or a played game, lets time pass with loop.RunFor so that the room can react, then reads
 * the screen through Find or the panel through room.Scores. Tests on OnlineRoomTest also answer
 * server calls through platform. The ports they implement are local objects that are handed to
 * nobody, so they have to exist before the step that needs them.
 */
#include "client/commands/core/Lifecycle.h"
#include "client/core/Languages.h"
#include "client/core/Texts.h"
#include "client/game/end/Standings.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/menu/Games.h"
#include "client/ports/menu/Start.h"
#include "client/ports/online/Diagnostics.h"
#include "client/ports/online/ServerTime.h"
#include "rules/actions/LeavingGame.h"
#include "tests/client/support/OnlineRoomTest.h"
#include "tests/client/support/PlayedGame.h"
#include "tests/support/NewGames.h"

namespace ulvar {
namespace {

// Adds nothing to GameRoomTest; it gives these tests a suite name of their own.
class RankingTest : public GameRoomTest {};

TEST_F(RankingTest, TheRankingStandsAtTheEnd) {
    Open("end");
    loop.RunFor(1);
    Look("game-end-local");
    EXPECT_TRUE(Find("Mira wins with 148 points"));
    Click("Category2");
    loop.RunFor(0.5);
    EXPECT_TRUE(Find("For each research level from 3 on."));
    EXPECT_TRUE(Find("Play again")) << "the way on stays";

    // Looking at a round and cancelling has to lead back to the ranking, which must still be shown
    // further down.
    room.Rounds.chooseRound(0);
    loop.RunFor(0.5);
    Click("Cancel");
    loop.RunFor(0.5);
    Look("game-end-after");
    EXPECT_TRUE(Find("Play again"));

    ASSERT_TRUE(room.Scores.Shown());
    room.Scores.close();
    loop.RunFor(0.5);
    Look("game-end-closed");
    EXPECT_FALSE(room.Scores.Shown());
    EXPECT_TRUE(Find("Play again"));
    // With the ranking closed, Confirm opens it again.
    Click("Confirm");
    loop.RunFor(0.5);
    EXPECT_TRUE(room.Scores.Shown());
}

// Somebody who presses End Turn once too often must not begin another game. So the button that
// stands there at the end has to cover the old one, and pressing it merely closes and opens the
// ranking.
TEST_F(RankingTest, PressingOnWhereTheTurnEndedEndsNothing) {
    // Measures the named button in scene coordinates once for each language, since longer words
    // can change its size. Entry i belongs to the same language in both results, which is what
    // lets the loop below compare them by index.
    const auto places = [this](const char* name) {
        QList<QRectF> found;
        loop.RunFor(1);
        for (const Language& language : Languages()) {
            SpokenLanguage::Instance().Change(language.Name);
            loop.RunFor(0.1);
            found << Find(name)->mapRectToScene(Find(name)->boundingRect());
        }
        return found;
    };
    Open("round-4");
    const QList<QRectF> before = places("EndTurn");
    Open("end");
    const QList<QRectF> after = places("Confirm");
    for (int i = 0; i < before.size(); i++) EXPECT_TRUE(after[i].contains(before[i])) << i;

    const Guid game = Current().Id;
    // The ranking is open at first, so the first click hides it and the second brings it back.
    for (const bool isShown : {false, true}) {
        Click("Confirm");
        loop.RunFor(1);
        EXPECT_EQ(room.Scores.Shown(), isShown);
    }
    // By keys, wherever the focus begins.
    Press(Qt::Key_Tab);
    // The id of the current game would change if one of these presses began a new one.
    for (int i = 0; i < 20; i++) {
        Press(Qt::Key_Return);
        loop.RunFor(1);
    }
    EXPECT_EQ(Current().Id, game);
}

TEST_F(OnlineRoomTest, WithoutALineNobodyGuessesWhoPlays) {
    OpenOnline("round-4");
    // The flag marks a text that holds only with a connection: offline it gives way to the
    // no-connection text. The text set with false at the end of the test stays, even offline.
    room.Bar.SetCallToAction("Your opponent is playing", true);
    // The third pass shows that the title comes back without being set again.
    for (const bool isOnline : {true, false, true}) {
        platform.Online = isOnline;
        loop.RunFor(0.5);
        EXPECT_EQ(room.Bar.Title() == "Your opponent is playing", isOnline);
        EXPECT_EQ(room.Bar.Title() == Translate("CallToAction/NoConnection"), !isOnline);
    }
    platform.Online = false;
    room.Bar.SetCallToAction("Your turn", false);
    EXPECT_EQ(room.Bar.Title(), "Your turn") << "which waits until the line is back";
}

TEST_F(OnlineRoomTest, AfterAnOnlineGamePeopleMeetAgain) {
    std::vector<std::string> calls;
    // The answer depends on the length of the list: the first request makes it one long and is
    // answered with false, the second makes it two long and is answered with true.
    platform.On(SocialCalls::PublishFriendRequest, [&](const FriendInfoSignal&) {
        calls.push_back("friend");
        return Resolved(BoolSignal(calls.size() > 1));
    });
    platform.On(GameCalls::ArchiveGame, [&](const GuidSignal&) {
        calls.push_back("archive");
        return Resolved(EmptySignal());
    });
    // Takes the order for the rematch and notes the number of players and the seed, in place of
    // starting a game.
    struct Menu : ports::MenuScreenManager {
        explicit Menu(std::vector<std::string>& list) : calls(list) {}
        Promise<Guid> OrderCustomGame(const std::vector<FriendInfo>& players,
                                      const UlvarAdditionalData& settings) override {
            calls.push_back("rematch of " + std::to_string(players.size()));
            seed = settings.RandomSeed;
            return Resolved(Guid{3, 3});
        }
        std::vector<std::string>& calls;
        int seed = 0;
    } menu(calls);
    struct : ports::DebugViewManager {
        std::optional<int> FixedSeed() const override { return -7; }
    } developers;
    OpenOnline("end");
    loop.RunFor(1);
    Look("game-end");
    // After the refused request the player is still a stranger and the button can be pressed
    // again; after the accepted one that is over.
    for (const bool isSent : {false, true}) {
        Click("AddFriend3");
        loop.RunFor(0.1);
        EXPECT_NE(room.Scores.Columns()[3].Stranger, isSent);
    }
    Click("PlayAgain");
    loop.RunFor(1);
    // The order matters too: the old game is archived before the rematch is ordered.
    EXPECT_EQ(calls, (std::vector<std::string>{"friend", "friend", "archive", "rematch of 4"}));
    EXPECT_EQ(menu.seed, -7) << "which developers have fixed";
}

TEST_F(OnlineRoomTest, TheNextGameWaitsBesideTheRanking) {
    platform.On(GameCalls::GetNextGame, [](const GuidSignal&) {
        CompactGame next;
        next.Id = {2, 2};
        return Resolved(CompactGameReplySignal(next));
    });
    // Hands out the same game whatever id is asked for. The click on the next game is measured
    // against the Id of this one.
    struct Downloads : ports::GameByTurnstepDownloader {
        Promise<GamePtr> GetGame(const Guid&) override { return Resolved(next); }
        const GamePtr next = std::make_shared<Game>(ReadyToStart(SettingsFor(4)));
    } downloads;
    OpenOnline("end");
    loop.RunFor(5);
    Look("game-end-next");
    struct Screen : ports::MainGameScreenManager {
        // The comma stores the id first and then returns a promise that is already resolved.
        Promise<> ToGameClicked(const Guid& game) override { return next = game, Resolved(); }
        Guid next;
    } screen;
    EXPECT_TRUE(room.NextGame.Shown());
    Click("nextGame");
    EXPECT_EQ(screen.next, downloads.next->Id);
}

TEST_F(OnlineRoomTest, FriendsTalkAboutTheGameBesideItsRanking) {
    const Game& game = OpenOnline("end");
    ChatThreadMessage line;
    line.Sender = game.PlayerGuidsSorted[1];
    line.Message = "Good game!";
    line.TimeUTC = FrameLoop::UtcNow();
    room.Chat.AddChat(line);
    loop.RunFor(1);
    Look("game-end-unread");
    EXPECT_EQ(Find("ChatFromRanking")->property("count"), 1);
    Click("ChatFromRanking");
    loop.RunFor(0.5);
    EXPECT_TRUE(Find("Good game!"));
    EXPECT_TRUE(room.Scores.InView());
}

TEST_F(OnlineRoomTest, TheRankingKeepsThePlatformsTimeInTournamentsToo) {
    struct : ports::ServerTimeHolder {
        TimeSpan Ahead() const override { return TimeSpan::FromMinutes(10); }
    } clock;
    Game& game = OpenOnline("round-4");
    game.MetaGameInfos.GameType = GameType::Competition;
    const Guid next = game.AwaitingInputFromPlayers.front();
    // The platform's clock is 10 minutes ahead, so 61 of these 71 minutes are left. The half
    // second that runs before the check brings that just below 61, which reads 01:00. Without the
    // lead it would read 01:10.
    game.MetaGameInfos.PlayerDueTimes.Set(next, FrameLoop::UtcNow() + TimeSpan::FromMinutes(71));
    Click("FinalScoring");
    loop.RunFor(0.5);
    Look("ranking-in-a-tournament");
    QStringList times;
    for (const RankingColumn& column : room.Scores.property("columns").value<QList<RankingColumn>>())
        times << column.Time.left(5);
    EXPECT_TRUE(times.contains("01:00")) << times.join(' ').toStdString();
}

TEST_F(RankingTest, ScoresAreShownDuringTheGameWithoutChangingIt) {
    const Game& game = Open("round-4");
    // Comparing the whole game as JSON notices a change in whatever is written there, not just in
    // the scores.
    const std::string before = ToJson(game);
    Click("FinalScoring");
    loop.RunFor(0.5);
    Look("ranking-now");
    EXPECT_TRUE(room.Scores.Shown());
    EXPECT_EQ(ToJson(game), before);
}

TEST_F(RankingTest, EqualPointsShareAPlace) {
    Game& game = Open("round-4");
    // The test changes the game behind the room's back, so the panels have to be updated before
    // the places are read.
    const auto places = [&] {
        QList<int> shown;
        room.Panels.UpdateAll();
        loop.RunFor(0.1);
        for (const RankingColumn& column : room.Scores.Columns()) shown << column.Place;
        return shown;
    };
    room.Scores.Show();
    EXPECT_EQ(places(), QList({1, 2, 3, 4}));
    const std::vector<Guid> bestFirst = Standings(game).BestFirst();
    const auto total = [&](std::size_t place) { return Standings(game).Scores[bestFirst[place]].TotalScore; };
    // Gives the second player exactly what is missing to the first: with totals of 50 and 42, 8
    // more points. Both then stand at 1, and the next player stays at 3 because place 2 is
    // skipped.
    game.Players[bestFirst[1]].Score += total(0) - total(1);
    EXPECT_EQ(places(), QList({1, 1, 3, 4}));
}

TEST_F(RankingTest, WhoGivesUpComesLast) {
    Game& game = Open("round-4");
    const Guid quitter = game.PlayerGuidsSorted[0];
    // Applies the surrender straight to the rules; the room has to follow by itself. Afterwards
    // nothing may still wait for this player: not the strip, no ring on the board, no highlight in
    // the research.
    GameLogicController::Surrender(game, quitter, MessageManager::Instance());
    loop.RunFor(3);
    Look("ranking-given-up");
    const Standings standings(game);
    EXPECT_EQ(standings.BestFirst().back(), quitter);
    const PlayerStrip& strip = *room.Players.strip(0);
    EXPECT_EQ(strip.Points(), QString::number(standings.Scores[quitter].TotalScore));
    EXPECT_FALSE(strip.IsAwaited());
    room.Scores.Hide();
    loop.RunFor(1);
    Look("game-given-up");
    EXPECT_TRUE(board.GetRings().empty());
    EXPECT_EQ(room.Research.property("highlight").toInt(), 0);
}

TEST_F(RankingTest, WhoGivesUpDuringTheSetUpReadsOfNoTurnsToCome) {
    Game& game = Open("factions");
    ASSERT_EQ(room.Players.strip(0)->Shown().Faction, "Chooses now");
    GameLogicController::Surrender(game, game.PlayerGuidsSorted[0], MessageManager::Instance());
    loop.RunFor(3);
    room.Scores.Hide();
    loop.RunFor(1);
    Look("game-given-up-in-set-up");
    // Seat 0 was choosing when its player left. Neither that strip nor the one of seat 3 may go on
    // announcing a choice.
    for (const int seat : {0, 3}) EXPECT_EQ(room.Players.strip(seat)->Shown().Faction, "") << seat;
    EXPECT_EQ(room.Rounds.BoosterNote(), "");
}

TEST_F(RankingTest, AnEarlierMomentHasARankingOfItsOwn) {
    const GamePtr game = PlayedUpTo(Game::LastRound + 1, 7);
    Open(game);
    // Puts in the order of the finished game first. An earlier stop that kept it could show totals
    // that are not sorted.
    room.Scores.SetScoreOrder(Standings(*game).BestFirst());
    room.History.Show();
    // Now() is the last stop and the present. Before it the title speaks of a game that would be
    // over then, at it of the final ranking. Equal totals still pass as sorted.
    for (int stop = 1; stop <= room.History.Now(); stop++) {
        room.History.goTo(stop);
        room.Scores.Show();
        loop.RunFor(0.5);
        if (stop == 3) Look("ranking-then");
        EXPECT_EQ(room.Scores.Title(), stop < room.History.Now() ? "Scoring/IfOverThen" : "Scoring/FinalRanking");
        QList<int> totals;
        for (const RankingColumn& column : room.Scores.Columns()) totals << column.Total;
        EXPECT_TRUE(std::ranges::is_sorted(totals, std::greater())) << stop;
    }
}

TEST_F(RankingTest, AnotherGameThatHasEndedIsNotRankedLikeTheLastOne) {
    Open("end");
    loop.RunFor(1);
    ASSERT_TRUE(room.Scores.Shown());
    const GamePtr next = PlayedUpTo(Game::LastRound + 1, 7);
    // Changes the game in the holder without opening it in the room, so the panel still has the
    // first game's ranking when UpdateView meets the new players.
    services.Games.SetGame(next);
    services.Games.SetCurrentGameGuid(next->Id);
    // The panel stays open until the next game is on the screen.
    room.Scores.UpdateView();
    loop.RunFor(0.1);
    QList<int> totals;
    for (const RankingColumn& column : room.Scores.Columns()) totals << column.Total;
    EXPECT_TRUE(std::ranges::is_sorted(totals, std::greater()));
}

TEST_F(OnlineRoomTest, WhoGivesUpDoesNotEndTheGameOfTheOthers) {
    platform.Accept(GameCalls::SurrenderGame);
    for (const bool hasSomebodyLeft : {false, true}) {
        SCOPED_TRACE(hasSomebodyLeft);
        Game& game = OpenOnline("round-4");
        // Makes all of them people, whatever the fixture says, so that in the second pass the
        // computer holds just the seat handed over below.
        for (auto& [id, player] : game.Players) player.IsAI = false;
        if (hasSomebodyLeft)
            GameLogicController::HandSeatToComputer(game, game.PlayerGuidsSorted[1], MessageManager::Instance());
        // Takes the way of the client's command, unlike the tests that call the rules directly,
        // and so needs the call accepted by the platform above.
        Lifecycle::RequestSurrenderAction(account.id, game.Id);
        loop.RunFor(3);
        Look("ranking-given-up-online");
        EXPECT_TRUE(Find("The others play on."));
    }
}

TEST_F(RankingTest, WhoeverGivesUpDuringTheBidsPlaysAgainWithTheSameFactions) {
    GameLogicController::NewGameSettings settings = SettingsFor(2);
    settings.OptionalRules[+OptionalRuleOptions::FactionAuction] = true;
    settings.FactionSelectionMethod = FactionSelectionMethod::Assigned;
    // With the pair fixed in the settings, the rematch can be compared with it. Assigned factions
    // also let the game begin with the bids, which the assertion below makes sure of.
    settings.Factions = {{Faction::Revorov, Faction::Zivav}};
    const Guid first = StartAtOneDevice(settings, services, room).Id;
    ASSERT_EQ(Current().GamePhase, GamePhase::FactionAuctionPhase);
    Lifecycle::RequestSurrenderAction(SeatId(0), first);
    loop.RunFor(3);
    Click("PlayAgain");
    loop.RunFor(3);
    EXPECT_NE(Current().Id, first);
    EXPECT_EQ(Current().FactionsForAuction, *settings.Factions);
}

}  // namespace
}  // namespace ulvar
