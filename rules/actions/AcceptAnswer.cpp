/*
 * Takes a player's answer to the decision parked in RoundDescription and refuses it, drops it, or
 * stores it for the step that completes the decision. The four Accept functions share one order:
 * whether this player's answer is awaited, whether its type fits, the reply field, then the
 * history. Boolean, integer and integer list answers go into a GameHistory entry unless the game
 * is a Copy; enum lists get none here. True tells the caller to go on and complete the decision,
 * false that the game is over, and a refusal is thrown as RulesError.
 */
#include "rules/actions/AcceptAnswer.h"

namespace ulvar::GameLogicController {

namespace {

/// False when the game is over; an answer that nobody waits for is an error.
bool ExpectsAnswer(const Game& game, const Guid& playerId, std::string_view entryPoint) {
    // Tested before the awaited players, so a late answer in a finished game is dropped instead of
    // refused.
    if (game.GamePhase == GamePhase::EndPhase) return false;
    // Before the turn is confirmed its last decision still stands as pending, but it must not be taken twice.
    const bool isAwaited =
        Contains(game.AwaitingInputFromPlayers, playerId) && !Contains(game.AwaitingEndTurnFromPlayers, playerId);
    if (!isAwaited) throw RulesError("Not expecting input from " + playerId.ToString());
    // EntryForAnswer and AcceptIntegerList read through ActionToComplete without a further test,
    // so a null must stop here.
    if (!game.RoundDescription.ActionToComplete) throw RulesError(std::string(entryPoint) + ": No action to complete");
    return true;
}

[[noreturn]] void RefuseReplyType(const Game& game, std::string_view given) {
    throw RulesError("Not expecting " + std::string(given) + " reply but " + NameOf(game.RoundDescription.ReplyType));
}

/// The history entry that takes the answer: the last one, or a new one when the last is about something else.
GameHistoryEntry& EntryForAnswer(Game& game, const Guid& playerId, bool checkPlayer) {
    const ActionPtr& action = game.RoundDescription.ActionToComplete;
    if (checkPlayer && !game.GameHistory.empty() && game.GameHistory.back()->ActivePlayer != playerId)
        throw RulesError("Player id doesn't match history");
    const bool sameAction = !game.GameHistory.empty() && game.GameHistory.back()->Action->Type == action->Type;
    // A bid gets a new entry even after another bid, so two bids in a row stay two entries.
    if (!sameAction || action->Type == ActionType::FactionBid)
        game.GameHistory.push_back(GameHistoryEntry::CreateHistory(game, action, playerId));
    return *game.GameHistory.back();
}

}  // namespace

void CheckLength(std::size_t length) {
    if (length > UlvarMap::NUM_HEXES) throw RulesError("Reply is too long");
}

bool AcceptBoolean(Game& game, const Guid& playerId, bool boolean) {
    if (!ExpectsAnswer(game, playerId, "RequestCompleteBoolean")) return false;
    if (game.RoundDescription.ReplyType != ReplyType::Bool) RefuseReplyType(game, "Boolean");
    game.RoundDescription.BooleanReply = boolean;
    if (!game.Copy) EntryForAnswer(game, playerId, true).ProcessBoolean(game, boolean);
    return true;
}

bool AcceptInteger(Game& game, const Guid& playerId, int integer) {
    if (!ExpectsAnswer(game, playerId, "RequestCompleteInteger")) return false;
    if (game.RoundDescription.ReplyType != ReplyType::Integer) RefuseReplyType(game, "Integer");
    game.RoundDescription.IntegerReply = integer;
    if (!game.Copy) EntryForAnswer(game, playerId, true).ProcessInteger(game, integer);
    return true;
}

bool AcceptIntegerList(Game& game, const Guid& playerId, const std::vector<int>& integerList) {
    if (!ExpectsAnswer(game, playerId, "RequestCompleteIntegerList")) return false;
    if (game.RoundDescription.ReplyType != ReplyType::IntegerList) RefuseReplyType(game, "IntegerList");
    CheckLength(integerList.size());
    game.RoundDescription.IntegerListReply = integerList;

    // Matches IsWorthRemembering, which makes no entry for this action below one PowerVessa.
    // Without this test EntryForAnswer would add one after all.
    const bool nothingToGain = game.RoundDescription.ActionToComplete->Type == ActionType::GainTerranResources &&
                               game.Players[playerId].Resources[Resource::PowerVessa] < 1;
    // With a negative CurrentRoundIndex the last entry may belong to another player.
    if (!game.Copy && !nothingToGain)
        EntryForAnswer(game, playerId, game.CurrentRoundIndex >= 0).ProcessIntegerList(game, integerList);
    return true;
}

bool AcceptEnumList(Game& game, const Guid& playerId, const std::vector<Enumerated>& enumeratedActions) {
    if (!ExpectsAnswer(game, playerId, "RequestCompleteActionList")) return false;
    const ReplyType expected = game.RoundDescription.ReplyType;
    // Both kinds of reply arrive as enum values and share EnumListReply.
    if (expected != ReplyType::ActionList && expected != ReplyType::EnumList) RefuseReplyType(game, "EnumList");
    CheckLength(enumeratedActions.size());
    game.RoundDescription.EnumListReply = enumeratedActions;
    return true;
}

}  // namespace ulvar::GameLogicController
