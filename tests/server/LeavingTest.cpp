/*
 * Plays online games up to a certain point, lets somebody leave, run late or send a faulty turn,
 * and checks what the host and the devices make of it. A Table joins a host with its clients:
 * PlayTurn moves the game on, and Deliver brings the host's messages to the devices. States are
 * compared by their hashes, so a copy has to be brought up to date before it is compared. The last
 * two cases cover turns that are refused or entered ahead.
 */
#include "rules/actions/LeavingGame.h"
#include "rules/engine/GameLogicController.h"
#include "rules/engine/RecordedGame.h"
#include "tests/support/platform/AnswerCollector.h"
#include "tests/support/platform/GameHash.h"
#include "tests/support/platform/OnlineTable.h"

#include <gmock/gmock.h>

namespace ulvar {
namespace {

// Delivers first, because a copy that still waits for messages would differ for no real reason.
// Clients before firstClient have left the game and are not compared.
void ExpectCopiesToAgree(Table& table, std::size_t firstClient) {
    table.Deliver();
    for (std::size_t i = firstClient; i < table.clients.size(); ++i)
        EXPECT_EQ(HashOf(table.clients[i]->Copy()), HashOf(table.host.State()));
}

// The parameter is the way of leaving, a plain function, so one test runs with both and expects
// the same outcome.
class LeavingPeopleTest : public testing::TestWithParam<void (*)(HostedGame& game, const Guid& account)> {};

INSTANTIATE_TEST_SUITE_P(ByThemselvesOrWithTheirAccount, LeavingPeopleTest,
                         testing::Values([](HostedGame& game, const Guid& account) { game.Surrender(account); },
                                         [](HostedGame& game, const Guid& account) { game.Replace(account); }));

TEST_P(LeavingPeopleTest, TheComputerPlaysOnUntilOnePersonIsLeft) {
    Table table(3, 0, 1);
    // Some turns are played first, so that the leaver's seat is taken over in a game under way.
    for (int turn = 0; turn < 20; ++turn, table.Deliver()) table.PlayTurn();

    const Guid leaver = table.clients[0]->Account();
    GetParam()(table.host, leaver);
    ExpectCopiesToAgree(table, 1);
    EXPECT_TRUE(table.host.State().Players[leaver].IsAI);
    // The seat of the leaver now has to be played by the computer, and the remaining devices must
    // follow it turn by turn.
    for (int turn = 0; turn < 20; ++turn) {
        ASSERT_TRUE(table.PlayTurn());
        ExpectCopiesToAgree(table, 1);
    }

    // The second of three people leaves, and a game with one person left is over, without further
    // turns.
    GetParam()(table.host, table.clients[1]->Account());
    ExpectCopiesToAgree(table, 2);
    const MetaGameInfos& infos = table.host.State().MetaGameInfos;
    EXPECT_TRUE(infos.GameEnded);
    EXPECT_EQ(infos.PlayerIdRankDictionary[table.clients[2]->Account()], 1);
    EXPECT_EQ(infos.PlayerIdRankDictionary[leaver], 0);
    // Nobody can give up a game that has ended.
    EXPECT_THROW(table.host.Surrender(table.clients[2]->Account()), RulesError);
}

// On the device of someone who gives up the game is over, while messages are still on their way.
TEST(LeavingTest, AGameThatIsOverStaysAsItIs) {
    Table table(3, 0, 2);
    // Gets to a point where the first client has to move, so that its next turn can be missing
    // from the copy.
    while (!table.clients[0]->IsAwaited()) {
        table.PlayTurn();
        table.Deliver();
    }
    // This copy stands for the device and is independent of the host. It is made before the turn
    // below, which therefore reaches the host alone.
    Game copy = RebuildGame(table.host.Stored(), PlatformTime);
    ReloadMessageManager port(copy);
    table.clients[0]->PlayTurn();

    GameLogicController::Surrender(copy, table.clients[0]->Account(), port);
    EXPECT_TRUE(copy.MetaGameInfos.GameEnded);
    const std::uint64_t atTheEnd = HashOf(copy);
    const auto& messages = table.host.Stored().TurnSteps->at(0).Actions;
    // The sequence number tells how many messages the copy has taken in, so it is also the index
    // of the first it lacks.
    for (std::size_t i = static_cast<std::size_t>(copy.MetaGameInfos.CurrentMessageSequence); i < messages.size(); ++i)
        port.HandleMessage(*messages[i]);
    // Neither the late messages nor a second person giving up may change the finished game.
    GameLogicController::Surrender(copy, table.clients[1]->Account(), port);
    EXPECT_EQ(HashOf(copy), atTheEnd);
}

TEST(LeavingTest, LatePlayersLoseTheirSeatsOneTickAfterTheirTime) {
    // The clock is shared by the tests, so its time is kept here and put back at the end.
    const DateTime now = platformTime;
    Table table(3, 0, 3);
    const Guid late = table.host.State().AwaitingInputFromPlayers.at(0);
    // Somebody else has to make the claim, so the second client does if the first is the late one.
    const Guid claimant = table.clients[table.clients[0]->Account() == late ? 1 : 0]->Account();

    // Exactly at the due time a player is still in time; the seat is lost one tick later.
    platformTime = table.host.State().MetaGameInfos.PlayerDueTimes[late];
    table.host.EndGameBecauseOfDueTime(claimant);
    EXPECT_FALSE(table.host.State().Players[late].IsAI);
    ++platformTime.Ticks;
    table.host.EndGameBecauseOfDueTime(claimant);
    EXPECT_TRUE(table.host.State().Players[late].IsAI);
    ExpectCopiesToAgree(table, 0);
    platformTime = now;
}

TEST(LeavingTest, ComputersThinkAnewWhenSomebodyHasLeftMeanwhile) {
    Table table(3, 1, 4);
    std::function<HostedGame::ComputerTurn()> think;
    // ThinkAboutComputerTurn gives nothing while a person has to move, so people play until it
    // gives a task.
    for (; !think; table.Deliver(), think = table.host.ThinkAboutComputerTurn()) ASSERT_TRUE(table.PlayTurn());
    // The thinking is done now, but its result is handed in after somebody has left.
    const HostedGame::ComputerTurn old = think();
    table.host.Surrender(table.clients[0]->Account());
    const std::uint64_t before = HashOf(table.host.State());
    // The answer belongs to a state that no longer exists and is dropped without a trace. The call
    // without one then thinks about the present state and plays.
    table.host.PlayComputerTurn(old);
    EXPECT_EQ(HashOf(table.host.State()), before);
    EXPECT_TRUE(table.host.PlayComputerTurn());
    EXPECT_NE(HashOf(table.host.State()), before);
    ExpectCopiesToAgree(table, 1);
}

TEST(RefusedTurnsTest, LeaveNothingBehind) {
    Table table(2, 0, 5);
    for (int turn = 0; turn < 30; ++turn, table.Deliver()) table.PlayTurn();
    OnlineClient& client = *table.clients[table.clients[0]->IsAwaited() ? 0 : 1];
    const Guid& account = client.Account();
    const HostedGame::Signals good = SignalsFor(client.Copy(), account, client.DecideTurn());
    const std::uint64_t before = HashOf(table.host.State());
    const std::size_t numMessages = table.host.Stored().TurnSteps->at(0).Actions.size();

    // Appends one bad answer to a good turn and expects the whole of it to be refused. The good
    // answers before it could be played by themselves, so the host must keep nothing of them:
    // state, record and outgoing messages have to be as before.
    const auto refuse = [&](const Guid& sender, std::shared_ptr<HalvexBaseSignal> last, const std::string& problem) {
        HostedGame::Signals answers = good;
        answers.push_back(std::move(last));
        try {
            table.host.EndTurn(sender, answers);
            FAIL() << problem;
        } catch (const RulesError& error) {
            EXPECT_THAT(error.what(), testing::StartsWith(problem));
        }
        EXPECT_EQ(HashOf(table.host.State()), before);
        EXPECT_EQ(table.host.State().TurnSteps->at(0).Actions.size(), numMessages);
        EXPECT_TRUE(table.host.TakePushes().empty());
    };
    const auto choose = [](Enumerated choice) {
        return std::make_shared<RequestCompleteEnumListSignal>(Guid::Empty, std::vector{choice});
    };
    refuse(account, choose(Enumerated::MaxResources), "Don't have action defined for this enum");
    // The turn is over by then, and there is no second one.
    refuse(account, choose(Enumerated::Pass), "Not expecting input");
    refuse(account, std::make_shared<RequestEndTurnSignal>(),
           "TypeSwitch doesn't know how to handle type Halvex.Logic.Ulvar.Messages.Signals.RequestEndTurnSignal");
    // A sender without a seat is refused, whatever the answers are.
    refuse(Guid::NewGuid(), choose(Enumerated::EndTurn), "This account does not play here");

    // A device that heard no reply sends its turn again with the same id. The second call returns
    // the same number as the first, although the turn has passed by then.
    constexpr Guid sending{7, 7};
    const int last = table.host.EndTurn(account, good, sending);
    EXPECT_NE(HashOf(table.host.State()), before);
    EXPECT_EQ(table.host.EndTurn(account, good, sending), last);
}

// Answers entered ahead of a turn are recorded as what they are when the turn comes.
TEST(PlannedTurnsTest, ArePlayedAgainLikeOthers) {
    Table table(2, 0, 6);
    for (int turn = 0; turn < 30; ++turn, table.Deliver()) table.PlayTurn();
    OnlineClient& client = *table.clients[table.clients[0]->IsAwaited() ? 0 : 1];
    const std::vector<AIActionHolder> plan = client.DecideTurn();

    // A plan this long is refused instead of being shortened.
    EXPECT_THROW(table.host.SaveOfflineActions(client.Account(), {}, std::vector<AIActionHolder>(307)), RulesError);
    constexpr Guid sending{7, 7};
    table.host.SaveOfflineActions(client.Account(), sending, {});
    table.host.SaveOfflineActions(client.Account(), {}, plan);
    // This repeats the first call, which stored an empty plan, as if it had arrived late. Its id
    // is known already, so the plan saved in between must survive.
    table.host.SaveOfflineActions(client.Account(), sending, {});
    EXPECT_EQ(table.host.Stored().StoredOfflineActions->Find(client.Account())->size(), plan.size());
    // Each signal stands for the next planned answer, so there are as many as the plan has. The
    // host takes them from the store, which is empty afterwards.
    table.host.EndTurn(client.Account(),
                       HostedGame::Signals(plan.size(), std::make_shared<RequestProcessNextOfflineActionSignal>()));
    EXPECT_TRUE(table.host.Stored().StoredOfflineActions->Find(client.Account())->empty());
    EXPECT_EQ(HashOf(RebuildGame(table.host.Stored(), PlatformTime)), HashOf(table.host.State()));
}

}  // namespace
}  // namespace ulvar
