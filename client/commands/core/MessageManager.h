#pragma once

#include "client/core/Promise.h"
#include "client/core/Singleton.h"
#include "client/ports/Games.h"
#include "client/stage/FrameLoop.h"
#include "rules/actions/IUlvarMessageManager.h"
#include "rules/protocol/Signal.h"

#include <variant>

namespace ulvar {

/// What a player has answered, as the record that the platform gets of it.
using AnswerPtr = std::shared_ptr<HalvexBaseSignal>;

/// A turn that has been sent to the platform, until its end is known here.
struct TurnOnItsWay {
    Guid GameId;
    /// Pending while nobody knows whether the platform takes it. If it doesn't, the person decides what comes next.
    Promise<> Answer = Resolved();
};

/// A turn that was sent and goes on here, because the platform didn't seem to take it. It may have got there.
struct TurnTakenBack {
    Guid GameId;
};

/// The rules' port for the game on screen. What they report and ask becomes commands that wait for their turn. Answers
/// of this device's people and computer players enter here:
///
///     MessageManager::Instance().RequestCompleteInteger(playerId, hexId, game.Id);
///
/// They reach the game when everything before them has been shown. An answer to another game than the one on screen is
/// dropped. Answers that other people send over the platform are heard and treated in the same way.
class MessageManager final : public IUlvarMessageManager, public Singleton<MessageManager> {
public:
    MessageManager();

    /// The answers that go to the platform when the player ends the turn.
    std::vector<AnswerPtr> QueuedServerMessages;
    /// What has become of the turn that was sent last. Nothing once the platform has taken it.
    std::variant<std::monostate, TurnOnItsWay, TurnTakenBack> LastTurn;
    /// How many answers have been given on this device, in games of all kinds.
    int NumAnswers = 0;
    /// The game has come to somebody who has not been asked anything yet. The first question sets an undo point.
    bool IsTurnNew = false;
    /// What has been explained since the program started.
    EnumArray<InGameHelpType, bool, +InGameHelpType::COUNT> ReadHelp;

    /// What the platform tells of this game meanwhile may hold the same turn.
    bool IsSendingTurnOf(const Guid& gameId) const;
    bool HasTakenBackTurnOf(const Guid& gameId) const;

    /// Puts the question that the game waits for once more, after an answer that didn't count.
    void AskAgain();
    /// Takes the online game on screen from the platform once more, because it has gone another way here. From now on
    /// nobody does anything in this copy of it.
    void LoadAnew();
    bool IsGivenUp(const GamePtr& copy) const { return copy == givenUp_.lock(); }
    /// Whether a question for this player waits to be put.
    bool HasInteractionQueuedForPlayer(const Guid& playerId) const;

    /// The game on screen, nobody's without one.
    Guid GameId() const override;

#define DECLARE(Operation, ...) void Operation(OPERATION_PARAMETERS(__VA_ARGS__)) override;
#define DISPLAY DECLARE
#define INTERACTION(Kind, ...) DECLARE(Interaction##Kind, __VA_ARGS__)
#define REQUEST DECLARE
#include "rules/actions/PortOperations.inc"
#undef DECLARE

private:
    void Request(const Guid& playerId, AnswerPtr answer);
    void Save(const Guid& playerId, AnswerPtr answer);
    void Hear(const Guid& playerId, AnswerPtr answer, bool priority);
    void HearOfTakeOver(const Guid& gameId, const Guid& playerId, bool priority);

    FrameTask asking_;
    std::weak_ptr<Game> givenUp_;
};

}  // namespace ulvar
