/*
 * Keeps a copy of the game on screen and puts it back on demand. Set takes the copy and notes the
 * counts of given and of unsent answers; IsPassed and IsInReach compare such notes with the
 * present, and Return restores. Set has to come first, because Return reads copy_ without a check.
 */
#include "client/game/screen/UndoPoint.h"

#include "client/commands/core/GameHolder.h"
#include "client/commands/core/MessageManager.h"

namespace ulvar {

void UndoPoint::Set() {
    const GameData& game = GameHolder::Instance().CurrentGame();
    copy_ = CopyToPlayOn(*game.Data);
    takenFrom_ = game.Data;
    answersBefore_ = game.Unsent.size();
    numBefore_ = MessageManager::Instance().NumAnswers;
}

bool UndoPoint::IsPassed() const { return MessageManager::Instance().NumAnswers != numBefore_; }

bool UndoPoint::IsInReach() const {
    const GamePtr game = takenFrom_.lock();
    return game && GameHolder::IsOnScreen(game) && !MessageManager::Instance().IsGivenUp(game) &&
           game->MetaGameInfos.CurrentMessageSequence == copy_->MetaGameInfos.CurrentMessageSequence;
}

void UndoPoint::Return() {
    GameData& current = GameHolder::Instance().CurrentGame();
    // With 2 answers unsent at the undo point and 5 now, the last 3 go. A list that has become
    // shorter stays as it is, since resize would fill it up with empty answers.
    if (current.Unsent.size() > answersBefore_) current.Unsent.resize(answersBefore_);
    numBefore_ = MessageManager::Instance().NumAnswers;
    // Play goes on in a second copy, so copy_ keeps its state and undo can return here repeatedly.
    const GamePtr game = CopyToPlayOn(*copy_);
    // Undo doesn't give players their time back, and forgets nothing that the platform has told since.
    const Game& now = *current.Data;
    game->MetaGameInfos.PlayerDueTimes = now.MetaGameInfos.PlayerDueTimes;
    game->MetaGameInfos.PlayerTurnTimeQuotas = now.MetaGameInfos.PlayerTurnTimeQuotas;
    game->NetworkGameInfos = now.NetworkGameInfos;
    // IsInReach must now follow the new game object, not the replaced one.
    takenFrom_ = GameHolder::Instance().SetGame(game).Data;
}

}  // namespace ulvar
