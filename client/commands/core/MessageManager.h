#pragma once

#include "client/commands/core/GameHolder.h"
#include "client/core/Promise.h"
#include "client/core/Singleton.h"
#include "client/core/Visit.h"
#include "client/stage/FrameLoop.h"
#include "rules/actions/IUlvarMessageManager.h"

#include <map>
#include <variant>

namespace ulvar {

struct NotifyAiTakeOverMessage;

/// A turn that has been sent to the platform, whose outcome isn't settled here.
struct TurnOnItsWay {
    Guid GameId;
    /// Pending until the platform has taken or refused the turn. If it is refused, the user decides what comes next, or
    /// is told after leaving the game.
    Promise<> Answer = Resolved();
};

/// A turn that was sent and goes on here, because the platform didn't seem to take it. The platform may still have it.
struct TurnTakenBack {
    Guid GameId;
};

/// The rules' output port for the game on screen. Their reports and questions become commands in the dispatcher.
/// Answers of players on this device, people and computers, enter here:
///
///     MessageManager::Instance().RequestCompleteInteger(playerId, hexId, game.Id);
///
/// An answer reaches the game when everything before it has been shown. An answer to another game than the one on
/// screen is dropped. Answers of players on other devices come from the platform and are treated in the same way.
class MessageManager final : public IUlvarMessageManager, public Singleton<MessageManager> {
public:
    MessageManager();

    /// What has become of the turn that was sent last. Nothing once the platform has taken it.
    std::variant<std::monostate, TurnOnItsWay, TurnTakenBack> LastTurn;
    /// The sending of each game's latest turn. It ends when another turn of the game is sent.
    std::map<Guid, Visit> Sendings;
    /// Resolved unless the platform may have moves that are missing here, such as the user's own from another device. A
    /// turn that ends meanwhile is compared with the platform's game first.
    Promise<> CaughtUp = Resolved();
    /// The copy of a game from which a turn was sent whose new times are still to come from the platform.
    std::weak_ptr<Game> AwaitsTimesOf;
    /// Grows with each answer that a player on this device gives to a question of the game, so that an undo point can
    /// tell whether anything has been done since.
    int NumAnswers = 0;
    /// Whether the turn has passed to another player who hasn't been asked yet. The first question sets an undo point.
    bool IsTurnNew = false;
    /// The kinds of help that the user has read since the program started.
    EnumArray<InGameHelpType, bool, +InGameHelpType::COUNT> ReadHelp;

    /// Whether a turn of this game is on its way to the platform. News from the platform may then contain that turn.
    bool IsSendingTurnOf(const Guid& gameId) const;
    /// Whether the user still has to decide what to do with a turn of this game that didn't arrive.
    bool HasFailedTurnOf(const Guid& gameId) const;
    /// Whether the platform may have a turn of this game that isn't settled here.
    bool IsTurnUncertain(const Guid& gameId) const;

    /// Puts the pending question once more, after an answer that didn't count.
    void AskAgain();
    /// Loads the online game on screen from the platform again, because the copy here has gone another way. Nothing
    /// more can be done in this copy.
    void LoadAnew();
    /// Lets nothing more be done in this copy of a game, and doesn't load it anew. Closes an open question, because it
    /// is about the game as it was.
    void GiveUp(const GamePtr& copy);
    bool IsGivenUp(const GamePtr& copy) const { return copy == givenUp_.lock(); }
    bool HasInteractionQueuedForPlayer(const Guid& playerId) const;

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
    void HearOfTakeOver(const NotifyAiTakeOverMessage& news, bool priority);

    FrameTask asking_;
    std::weak_ptr<Game> givenUp_;
};

}  // namespace ulvar
