/*
 * Sends planned moves to the platform and keeps the latest plan of each game as a letter, together
 * with its answer and the time of its confirmation. Rejected letters go out again when the line is
 * back, after a minute, or when `SendAll` is called. A letter is dropped when the player's turn or
 * the game ends, or at sign-out.
 */
#include "client/game/planning/PlanSender.h"

#include "client/core/Db.h"
#include "client/ports/identity/People.h"
#include "client/ports/online/Calls.h"
#include "client/ports/online/PushedMessages.h"
#include "rules/model/MoveJson.h"
#include "rules/protocol/GameMessages.h"

namespace ulvar {

PlanSender::PlanSender() {
    ports::LPManager& messages = ports::LPManager::Instance();
    messages.AddListener<ports::LineIsBack>(this, [this](const auto&) { SendAgain(); });
    // A plan is for one turn, which may have been played on another device.
    messages.AddListener<NotifyEndTurnMessage>(this, [this](const auto& turn) {
        // Other players' turns leave the plan in place.
        if (turn.PlayerId == OwnId()) letters_.erase(turn.GameId);
    });
    messages.AddListener<NotifyEndOfGameRanking>(this, [this](const auto& end) { letters_.erase(end.GameId); });
    messages.AddListener<ports::SignedOut>(this, [this](const auto&) { letters_.clear(); });
}

void PlanSender::Send(const Guid& gameId, const std::vector<AIActionHolder>& plan) {
    SendOfflineActionsSignal signal(PlanToSend(plan));
    signal.GameId = gameId;
    const Promise<EmptySignal> answer = ports::Platform::Instance().Call(GameCalls::SendOfflineActions, signal);
    answer.Fail(this, [this](const EmptySignal& reply) {
        Db::LogError("The plan did not reach the platform: " + reply.Error.value_or(""));
        constexpr double secondsUntilNextTry = 60;
        // One timer serves all games, because `SendAgain` goes through every rejected letter.
        if (!retry_.IsWaiting())
            retry_ = FrameLoop::Instance().After(secondsUntilNextTry, this, [this] {
                // When a lost line is back, they are sent anyway.
                if (ports::Platform::Instance().IsOnline()) SendAgain();
            });
    });
    // Infinity stands for "not confirmed yet". Each letter has its own shared time, so a late
    // answer to a replaced letter can't mark the newer one as confirmed.
    const auto confirmed = std::make_shared<double>(HUGE_VAL);
    answer.Done([confirmed, isEmpty = plan.empty()] {
        Db::Log(isEmpty ? "Offline Actions Cleared!" : "Offline Actions Saved!");
        *confirmed = FrameLoop::Instance().Now();
    });
    letters_.insert_or_assign(gameId, Letter{plan, answer, confirmed});
}

void PlanSender::SendAgain() {
    // Walks over a copy, because `Send` overwrites the very entries that the loop reads.
    for (const auto& [gameId, letter] : std::map(letters_))
        if (letter.Answer.IsRejected()) Send(gameId, letter.Plan);
}

// Rejected letters are sent first, so the loop below waits for their new answers and not for the
// old failures.
Promise<> PlanSender::SendAll() {
    SendAgain();
    std::vector<Promise<>> answers;
    for (const auto& [gameId, letter] : letters_) {
        const Deferred<> end;
        answers.push_back(end);
        letter.Answer.Done([end] { end.Resolve(); }).Fail([end, isEmpty = letter.Plan.empty()] {
            // Nothing is lost if the platform goes on offering a plan that the player has dropped.
            isEmpty ? end.Resolve() : end.Reject();
        });
    }
    return WhenAllEnd(answers);
}

// Returns the plan if it was confirmed after `time`, or not at all. Confirmed at 50, it is
// returned for 40 but not for 60. The pointer leads into `letters_`, so it must not be kept.
const std::vector<AIActionHolder>* PlanSender::FindUnknown(const Guid& gameId, double time) const {
    const auto letter = letters_.find(gameId);
    return letter != letters_.end() && *letter->second.Confirmed > time ? &letter->second.Plan : nullptr;
}

}  // namespace ulvar
