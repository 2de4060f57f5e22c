/*
 * Runs the start action on a running game of two, gives the first player a faction, and then tries
 * single answers. Both forms of Complete store a decision and its reply; CompletePending calls
 * just the complete step for that type of action and returns what it queued, or the text of the
 * refusal.
 */
#include "tests/support/SettledGame.h"

#include "rules/actions/StepTable.h"
#include "rules/content/FactionFactory.h"
#include "rules/protocol/StoredGame.h"
#include "tests/support/BoardGame.h"

namespace ulvar {
namespace {

// Puts the amount before the name, as in "pay 3 Ore"; ResourceReports writes them the other way
// round.
std::string Words(const std::string& verb, const ResourceList& resources) {
    std::string words = verb;
    for (const ResourceAndAmount& entry : resources)
        words += " " + std::to_string(entry.Amount) + " " + NameOf(entry.Resource);
    return words;
}

std::string Words(const ActionPtr& action) {
    switch (action->Type) {
    case ActionType::SpendResource: return Words("pay", As<SpendResourceAction>(action).ResourcesAndAmounts);
    case ActionType::GainResource: return Words("gain", As<GainResourceAction>(action).ResourcesAndAmounts);
    case ActionType::MovePower: return "move " + std::to_string(As<MovePowerAction>(action).Amount);
    default: return NameOf(action->Type);
    }
}

}  // namespace

SettledGame::SettledGame(Faction faction) : RunningGame(2) {
    (void)ActionController::ExecuteStartGameAction(std::make_shared<StartGameAction>(), game, player, nobody);
    // Whatever order the start action leaves, seat order holds from here.
    game.CurrentPlayerOrder = game.PlayerGuidsSorted;
    FactionFactory::AddFactionToPlayer(game, player, faction);
    queue.clear();
}

void SettledGame::Build(int seat, int hex, Structure structure) {
    PlaceStructure(game, Seat(seat), hex, structure);
    // The count of buildings is kept among the resources, apart from the board, so both must
    // change together.
    ++Seat(seat).Resources[CounterOf(structure)];
}

std::string SettledGame::CompletePending() {
    const ActionType type = game.RoundDescription.ActionToComplete->Type;
    queue.clear();
    // Must be saved after the queue is cleared, or the clearing itself would show up as a change
    // after a refusal.
    const std::string before = SaveGame(game);
    try {
        (void)ActionController::FindSteps(type)->complete(game, player, reports);
    } catch (const std::exception& refusal) {
        // EXPECT_EQ notes a failure and goes on, so the reason is returned in either case.
        EXPECT_EQ(SaveGame(game), before) << refusal.what();
        return refusal.what();
    }
    std::string words;
    for (const ActionPtr& queued : queue) words += (words.empty() ? "" : ", ") + Words(queued);
    return words;
}

std::string SettledGame::Complete(const ActionPtr& action, int answer) {
    game.RoundDescription.ActionToComplete = action;
    game.RoundDescription.IntegerReply = answer;
    return CompletePending();
}

std::string SettledGame::Complete(const ActionPtr& action, std::vector<int> answer) {
    game.RoundDescription.ActionToComplete = action;
    game.RoundDescription.IntegerListReply = std::move(answer);
    return CompletePending();
}

}  // namespace ulvar
