#pragma once

#include "ai/Question.h"
#include "client/commands/core/GameHolder.h"
#include "client/ports/Command.h"
#include "client/ports/board/Board.h"
#include "rules/actions/IUlvarMessageManager.h"

/// The reports and questions of the rules as commands. Each operation of the rules' output port has one, with the
/// operation's arguments as members. MessageManager makes them.
///
/// When a report is shown, the game has changed already, perhaps more than once.
namespace ulvar {

/// Asks a player to decide something. The command ends when the question is put. The answer comes as a request.
class InteractionCommand : public ICommand {
public:
    explicit InteractionCommand(const Guid& playerId) : PlayerId(playerId) {}

    Guid PlayerId;

    Promise<> Execute() final;
    /// Puts the same question on another port of the rules.
    virtual void AskOn(IUlvarMessageManager& port) const = 0;

protected:
    virtual Promise<> Ask() = 0;

    // Ways to ask a player. Most questions use one of them.

    /// Calls `ask` if a person on this device has to decide and no plan holds the answer. If the computer plays the
    /// seat, it thinks instead. While a person on another device decides, the screen shows `prompt`.
    Promise<> AskPerson(const std::function<void()>& ask, const char* prompt = "CallToAction/WaitForOpponent") const;
    /// Like AskPerson(), but first offers to play the player's planned moves. For questions that can begin a plan.
    Promise<> AskUnlessPlanned(std::function<void()> ask, const char* prompt = "CallToAction/WaitForOpponent") const;
    /// Calls `ask` to let the player choose a hex on the board, unless an earlier click has named the hex already.
    Promise<> AskForHex(const std::function<void(ports::MapViewController&)>& ask) const;
    /// Asks only the computer. A person on this device has answered before the rules ask, perhaps by a prepared reply.
    Promise<> AskComputer() const {
        return AskPerson([this] { IsAnsweredInAdvance(); }, nullptr);
    }

    // The steps of the ways to ask. Each returns whether the question needs no further step.

    /// Puts the question to the computer if it plays the seat.
    bool AskComputerPlayer() const;
    /// Puts the question to the computer, or shows this prompt while a person on another device decides. False when a
    /// person on this device has to decide.
    bool AskElsewhere(const char* prompt = "CallToAction/WaitForOpponent") const;
    /// Whether this question is answered by a move of the saved plan, which is being played now.
    bool IsPlanned() const;
    /// Gives the replies that were prepared for this question, and returns whether an answer waits.
    bool IsAnsweredInAdvance() const;

    static ports::MapViewController& Board();
    /// Makes this moment the undo point. Undo is possible only if a person on this device plays the seat.
    void SetResetPoint(bool beginsTurn) const;

    void EndTurn() const;

private:
    Question AsQuestion(Game& game) const;
};

#define DISPLAY(Operation, ...)                                                                                 \
    struct Operation##Command final : ICommand {                                                                \
        explicit Operation##Command(OPERATION_PARAMETERS(__VA_ARGS__)) : OPERATION_INITIALIZERS(__VA_ARGS__) {} \
        OPERATION_MEMBERS(__VA_ARGS__)                                                                          \
                                                                                                                \
        Promise<> Execute() override;                                                                           \
    };
#define INTERACTION(Kind, Player, ...)                                                               \
    struct Interaction##Kind##Command final : InteractionCommand {                                   \
        explicit Interaction##Kind##Command(OPERATION_PARAMETERS(Player __VA_OPT__(, ) __VA_ARGS__)) \
            : InteractionCommand(PlayerId_) __VA_OPT__(, OPERATION_INITIALIZERS(__VA_ARGS__)) {}     \
        __VA_OPT__(OPERATION_MEMBERS(__VA_ARGS__))                                                   \
                                                                                                     \
        void AskOn(IUlvarMessageManager& port) const override {                                      \
            port.Interaction##Kind(OPERATION_VALUES(Player __VA_OPT__(, ) __VA_ARGS__));             \
        }                                                                                            \
                                                                                                     \
    protected:                                                                                       \
        Promise<> Ask() override;                                                                    \
    };
#include "rules/actions/PortOperations.inc"

}  // namespace ulvar
