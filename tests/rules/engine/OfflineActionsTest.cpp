/*
 * Answers entered for a player are stored in the game and later replayed one at a time through a
 * message manager. AnswerLog turns what a replay delivers into one string, so a single comparison
 * covers kind, value and order. The tests with ReloadMessageManager run against a game set up by
 * RunningGame and compare the exact text of each refusal. The last test answers a question
 * directly and looks at the history.
 */
#include "rules/engine/OfflineActions.h"

#include "rules/engine/ReloadMessageManager.h"
#include "rules/protocol/AnswerMessages.h"
#include "tests/support/RunningGame.h"

#include <gmock/gmock.h>

namespace ulvar {
namespace {

using namespace GameLogicController;
using testing::ThrowsMessage;

struct AnswerLog : IUlvarMessageManager {
    std::string answers;

    void RequestCompleteBoolean(const Guid&, bool answer, const Guid&) override { answers += answer ? "yes " : "no "; }
    void RequestCompleteInteger(const Guid&, int answer, const Guid&) override {
        answers += std::to_string(answer) + " ";
    }
    // Logs the length and not the values, so {7, 8} comes out as "2 numbers".
    void RequestCompleteIntegerList(const Guid&, const std::vector<int>& answer, const Guid&) override {
        answers += std::to_string(answer.size()) + " numbers ";
    }
    void RequestCompleteEnumList(const Guid&, const std::vector<Enumerated>& answer, const Guid&) override {
        for (Enumerated choice : answer) answers += NameOf(choice) + " ";
    }
};

TEST(OfflineActionsTest, ComeOutInTheOrderInWhichTheyWereEntered) {
    RunningGame running(2);
    const Guid player = running.player.Id;
    RequestSavedInteger(running.game, player, 4);
    RequestSavedBoolean(running.game, player, true);
    RequestSavedIntegerList(running.game, player, {7, 8});
    RequestSavedEnumList(running.game, player, {Enumerated::Pass, Enumerated::EndTurn});

    AnswerLog port;
    // Each call takes one stored answer, so four calls use up the list and the fifth one below has
    // nothing left to replay.
    for (int i = 0; i < 4; ++i) ProcessOfflineAction(running.game, player, port);
    EXPECT_EQ(port.answers, "4 yes 2 numbers Pass EndTurn ");
    EXPECT_THAT([&] { ProcessOfflineAction(running.game, player, port); },
                ThrowsMessage<RulesError>("No actions in queue"));

    RequestSavedBoolean(running.game, player, true);
    // Clearing leaves an empty list under the player's id, which is why Find can be dereferenced.
    // An id that is not in the game throws instead of getting a new list.
    ClearOfflineActions(running.game, player);
    EXPECT_TRUE(running.game.StoredOfflineActions->Find(player)->empty());
    EXPECT_THROW(RequestSavedBoolean(running.game, Guid::NewGuid(), true), std::out_of_range);

    // One list of 307 numbers is refused, and it must leave nothing behind: the 306 single answers
    // that follow still fit, and the next one is too many.
    EXPECT_THAT([&] { RequestSavedIntegerList(running.game, player, std::vector<int>(307)); },
                ThrowsMessage<RulesError>("Reply is too long"));
    for (int i = 0; i < 306; ++i) RequestSavedBoolean(running.game, player, true);
    EXPECT_THAT([&] { RequestSavedBoolean(running.game, player, true); },
                ThrowsMessage<RulesError>("Reply is too long"));
}

TEST(OfflineActionsTest, LeaveTheListWhenTheyAreRefused) {
    RunningGame running(2);
    running.Run(std::make_shared<GainFederationTokenAction>());
    ReloadMessageManager port(running.game);
    port.RequestSavedBoolean(running.player.Id, true);
    EXPECT_THAT([&] { port.RequestProcessNextOfflineAction(running.player.Id); },
                ThrowsMessage<RulesError>("Not expecting Boolean reply but Integer"));
    // The stored Boolean met a question for an Integer. It is gone although processing threw, so
    // the same misfit is not replayed on the next call.
    EXPECT_TRUE(running.game.StoredOfflineActions->Find(running.player.Id)->empty());
}

TEST(ReloadMessageManagerTest, RefusesWhatIsNoMove) {
    RunningGame running(2);
    ReloadMessageManager port(running.game);
    EXPECT_THAT([&] { port.HandleMessage(RequestSavedBooleanMessage(running.player.Id, true)); },
                ThrowsMessage<RulesError>("TypeSwitch doesn't know how to handle type "
                                          "Halvex.Logic.Ulvar.Messages.Messages.RequestSavedBooleanMessage"));
    EXPECT_THAT([&] { port.HandleMessage(RequestEndTurnMessage(running.player.Id)); },
                ThrowsMessage<RulesError>("Not expecting EndTurn from this player: " + running.player.Id.ToString()));

    TypeSwitch<HalvexMessageBase> handlers;
    const auto ignore = [](const auto&) {};
    handlers.Case<RequestEndTurnMessage>(ignore);
    // A second handler for the same type throws, so it can't silently replace or shadow the first.
    EXPECT_THROW(handlers.Case<RequestEndTurnMessage>(ignore), std::logic_error);
}

TEST(GameLogicControllerTest, TheFirstAnswerOfAllOpensTheHistory) {
    RunningGame running(2);
    const auto choice = std::make_shared<SelectActionAction>();
    choice->ActionsToSelectFrom = {std::make_shared<ContinueAction>(), std::make_shared<ContinueAction>()};
    running.Run(choice);
    // With the history emptied, the answer itself has to open the entry that records it; otherwise
    // at(0) would throw.
    running.game.GameHistory.clear();
    running.Answer(1);
    EXPECT_EQ(running.game.GameHistory.at(0)->IntegerReply, 1);
}

}  // namespace
}  // namespace ulvar
