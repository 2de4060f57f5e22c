/*
 * Decides who gets to answer a question of the rules: the computer, somebody on another device,
 * the moves of a saved plan, or a person on this device. Execute() hands over to the Ask() of the
 * concrete command, which picks one of the ways to ask; these try AskElsewhere() first and call
 * the given function only if nobody else answers. The dispatcher's next request is the shared sign
 * that an answer is already there. The promises settle when the question is put, not when it is
 * answered.
 */
#include "client/commands/core/EngineCommands.h"

#include "ai/QuestionPort.h"
#include "client/commands/core/AnswerCommands.h"
#include "client/commands/core/AutoReplyManager.h"
#include "client/commands/core/Dispatcher.h"
#include "client/commands/core/MessageManager.h"
#include "client/commands/display/Awaited.h"
#include "client/core/Texts.h"
#include "client/ports/board/Board.h"
#include "client/ports/commands/ComputerSeats.h"
#include "client/ports/game/Panels.h"
#include "client/ports/game/Planning.h"
#include "client/ports/game/Players.h"
#include "client/ports/game/Screen.h"
#include "client/ports/tutorial/Tutorial.h"

namespace ulvar {

Promise<> InteractionCommand::Execute() {
    ports::TutorialManager::Instance().OnCommand(*this);
    // What was shown before may have counted a gain twice.
    ports::PlayerInfoManager::Instance().UpdatePlayerInfos();
    return Ask();
}

Promise<> InteractionCommand::AskPerson(const std::function<void()>& ask, const char* prompt) const {
    if (!AskElsewhere(prompt) && !IsPlanned()) ask();
    return Resolved();
}

Promise<> InteractionCommand::AskForHex(const std::function<void(ports::MapViewController&)>& ask) const {
    // The references in this lambda hold because AskPerson() calls it before returning, or not at
    // all. AskUnlessPlanned() calls its function later and so takes it by value.
    return AskPerson([&] {
        if (!IsAnsweredInAdvance()) ask(Board());
    });
}

// Runs AskOn() against a port that keeps the question instead of showing it, so the computer gets
// the same arguments that a person would see.
Question InteractionCommand::AsQuestion(Game& game) const {
    QuestionPort port(game);
    AskOn(port);
    return port.TakeQuestion();
}

bool InteractionCommand::AskComputerPlayer() const {
    const GameData& game = GameHolder::Instance().CurrentGame();
    ports::AIHolder& computer = ports::AIHolder::Instance();
    // The list of computer seats counts only in a local game. AlwaysAI() is the second way in: it
    // lets the computer play the seats of this device, too, online or not.
    const bool isComputers = game.IsLocal && Contains(game.AiPlayers, PlayerId);
    if (!isComputers && !(computer.AlwaysAI() && Contains(game.LocalPlayers, PlayerId))) return false;

    // Somebody else's answer didn't count, so everybody is asked again. This one's may be on its way.
    const CommandPtr next = Dispatcher::Instance().NextRequest();
    const auto* answer = dynamic_cast<const PlayersCommand*>(next.get());
    // An answer by another player, or one that doesn't count, doesn't stop the question. True is
    // returned all the same, because the seat is the computer's and nobody else may be asked.
    if (answer && answer->PlayerId == PlayerId && answer->Counts()) return true;

    ports::PlayerInfoManager::Instance().GetPlayerInfo(PlayerId).SetThinking(true);
    const bool isIncome = game.Data->GamePhase == GamePhase::IncomePhase;
    const char* prompt = isIncome ? "CallToAction/Income" : "CallToAction/WaitForAI";
    ports::CallToActionManager::Instance().SetCallToAction(Translate(prompt), true);
    computer.Execute(AsQuestion(*game.Data));
    return true;
}

bool InteractionCommand::AskElsewhere(const char* prompt) const {
    if (AskComputerPlayer()) return true;
    if (Contains(GameHolder::Instance().CurrentGame().LocalPlayers, PlayerId)) return false;
    // Without a prompt the screen keeps its text, as AskComputer() wants it.
    if (prompt) SayWhoIsAwaited(prompt);
    return true;
}

bool InteractionCommand::IsPlanned() const {
    // Both parts are needed: when a plan is running but has no request left, the person must be
    // asked.
    return ports::PlanningModeManager::Instance().Executing() && Dispatcher::Instance().NextRequest();
}

bool InteractionCommand::IsAnsweredInAdvance() const {
    // Must come before the check, because a reply given here can become the request that the next
    // line finds.
    AutoReplyManager::Instance().Execute(*this);
    return Dispatcher::Instance().NextRequest() != nullptr;
}

Promise<> InteractionCommand::AskUnlessPlanned(std::function<void()> ask, const char* prompt) const {
    if (AskElsewhere(prompt) || IsPlanned()) return Resolved();
    Deferred<> asked;
    ports::PlanningModeManager::Instance().ExecutePlanning().Always([asked, ask = std::move(ask)](bool planned) {
        try {
            // If the plan was played, nothing is asked, but the promise still resolves so that the
            // command can end.
            if (!planned) ask();
            asked.Resolve();
        } catch (...) {
            // The caller has its promise already and can't catch this any more. Without the
            // rejection the command would never end.
            Db::LogException("After the question for planned moves", std::current_exception());
            asked.Reject();
        }
    });
    return asked;
}

ports::MapViewController& InteractionCommand::Board() { return ports::MainGameScreenManager::Instance().Map(); }

void InteractionCommand::SetResetPoint(bool beginsTurn) const {
    const bool isLocal = Contains(GameHolder::Instance().CurrentGame().LocalPlayers, PlayerId);
    ports::MainGameScreenManager::Instance().SetResetPoint(isLocal);
    if (beginsTurn) MessageManager::Instance().IsTurnNew = false;
}

void InteractionCommand::EndTurn() const {
    MessageManager::Instance().RequestEndTurn(PlayerId, MessageManager::Instance().GameId());
}

}  // namespace ulvar
