#pragma once

#include "ai/Question.h"
#include "client/commands/core/GameHolder.h"
#include "client/ports/Command.h"
#include "client/ports/board/Board.h"
#include "rules/actions/IUlvarMessageManager.h"

/// What the rules report and ask, as commands: one for each operation of their output port, with the operation's
/// arguments as members. The port makes them.
///
/// A report is shown after the game has changed, perhaps more than once since.
namespace ulvar {

/// Puts a decision to whoever has to make it. It ends when the question is put; the answer comes as a request.
class InteractionCommand : public ICommand {
public:
    explicit InteractionCommand(const Guid& playerId) : PlayerId(playerId) {}

    Guid PlayerId;

    Promise<> Execute() final;
    /// Asks the same on another port.
    virtual void AskOn(IUlvarMessageManager& port) const = 0;

protected:
    virtual Promise<> Ask() = 0;

    // What most questions are. They end at once.

    /// `ask` puts the question to a person on this device. Others see the prompt while they wait; the computer thinks.
    Promise<> AskPerson(const std::function<void()>& ask, const char* prompt = "CallToAction/WaitForOpponent") const;
    /// The same for the decisions with which a plan can begin: first the person is asked whether to play it now.
    Promise<> AskUnlessPlanned(std::function<void()> ask, const char* prompt = "CallToAction/WaitForOpponent") const;
    /// `ask` lets the person pick a hex on the board, unless the click that led here has named it already.
    Promise<> AskForHex(const std::function<void(ports::MapViewController&)>& ask) const;
    /// People on this device have said everything before the rules come to ask, perhaps as a reply in advance.
    Promise<> AskComputer() const {
        return AskPerson([this] { IsAnsweredInAdvance(); }, nullptr);
    }

    // What the others are made of. Each says whether the question is settled with it.

    /// Puts the question to the computer if it plays the seat.
    bool AskComputerPlayer() const;
    /// Puts the question to the computer, or shows this prompt while somebody on another device decides. False when a
    /// person on this device has to decide.
    bool AskElsewhere(const char* prompt = "CallToAction/WaitForOpponent") const;
    /// Whether planned moves are being played and the answer is among them.
    bool IsPlanned() const;
    /// Gives the replies that the screen has prepared for this question.
    bool IsAnsweredInAdvance() const;

    static ports::MapViewController& Board();
    /// The player can come back to here, if a person on this device plays the seat.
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
