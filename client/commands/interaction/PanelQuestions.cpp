/*
 * Turns questions from the rules into open panels and dialogs. An Ask wraps the opening in a
 * lambda and hands it to AskPerson, so outside lessons no panel is opened by Ask itself. The
 * lambdas capture the command, which therefore has to live until they have run. The choice is left
 * to the panel, except that the number dialog sends its own reply through MessageManager.
 */
#include "client/commands/core/EngineCommands.h"
#include "client/commands/core/MessageManager.h"
#include "client/core/Texts.h"
#include "client/elements/Words.h"
#include "client/ports/game/Actions.h"
#include "client/ports/game/Decisions.h"
#include "client/ports/game/Factions.h"
#include "client/ports/game/Federation.h"
#include "client/ports/game/Panels.h"
#include "client/ports/game/Research.h"
#include "client/ports/tutorial/Tutorial.h"

/// Decisions that the player makes on a panel or in a dialog.
namespace ulvar {

namespace {

void HideActions() { ports::ActionsListViewManager::Instance().Hide(); }

// Builds both text keys from one stem, and `kind` changes only the body. "UseBrainstoneAsToken"
// with "ForNow" gives the title key Actions/UseBrainstoneAsTokenTitle and the body key
// Actions/UseBrainstoneAsTokenForNow.
void AskYesOrNo(const Guid& playerId, const QString& question, const QString& kind = {}) {
    ports::DialogPanelManager::Instance().DoYesOrNo(playerId, Translate("Actions/" + question + "Title"),
                                                    Translate("Actions/" + question + kind));
}

/// The text that offers an optional step of research. The rules offer one to the last level of a track, which takes a
/// federation token, or one on a track of the player's choice.
QString AboutStep(const AdvanceResearchAction& step, const Player& player) {
    if (!step.restrictedTrack) return Translate("Actions/OptionalAdvanceAnywhere");
    // The two federation lists run in parallel, so the position of a green entry also picks the
    // tile id: with {false, true}, position 1 names the second token. A restricted step therefore
    // needs a player who holds a green token.
    const auto token = static_cast<std::size_t>(IndexOf(player.FederationsGreen, true));
    return Translate("Actions/OptionalAdvanceResearch")
        .arg(Words::ResearchTrack(+step.trackIndex), Words::FederationToken(player.FederationTileIds.at(token)));
}

void Prompt(const char* term) { ports::CallToActionManager::Instance().SetCallToAction(Translate(term), false); }

}  // namespace

// Research, tech tiles and federation tokens

Promise<> InteractionAdvanceResearchCommand::Ask() {
    return AskPerson([this] {
        // Read before the list of actions is hidden, and the list goes in both cases. With an
        // answer already there, only the research board stays shut.
        const bool isAnswered = IsAnsweredInAdvance();
        HideActions();
        if (isAnswered) return;
        ports::ResearchBoardPanelManager::Instance().Show();
        ports::ResearchBoardPanelManager::Instance().DoSelectResearchArea(PlayerId, false);
    });
}

Promise<> InteractionUpgradeLowestResearchCommand::Ask() {
    return AskPerson([this] {
        ports::ResearchBoardPanelManager::Instance().Show();
        ports::ResearchBoardPanelManager::Instance().DoSelectResearchArea(PlayerId, true);
    });
}

Promise<> InteractionGainTechTileCommand::Ask() {
    return AskPerson([this] {
        HideActions();
        ports::ResearchBoardPanelManager::Instance().Show();
        ports::ResearchBoardPanelManager::Instance().DoSelectTechTile(PlayerId);
    });
}

Promise<> InteractionCoverTechTileCommand::Ask() {
    return AskPerson([this] {
        // The board has one selected player, so it is set to the one who is asked before the
        // choice of a tile begins.
        ports::FactionBoardPanelManager::Instance().SetSelectedPlayerId(PlayerId);
        ports::FactionBoardPanelManager::Instance().DoSelectStandardTechTile(PlayerId);
    });
}

Promise<> InteractionRescoreFederationCommand::Ask() {
    return AskPerson([this] {
        ports::FactionBoardPanelManager::Instance().SetSelectedPlayerId(PlayerId);
        ports::FactionBoardPanelManager::Instance().DoSelectFederationToken(PlayerId);
    });
}

Promise<> InteractionGainFederationTokenCommand::Ask() {
    return AskPerson([this] { ports::FederationsPanelManager::Instance().DoSelectFederationToken(PlayerId); });
}

// Power and the brainstone

Promise<> InteractionAcceptPowerCommand::Ask() {
    // Stands outside the lambda, so it takes effect whether or not the panel opens. From here on,
    // moves made before this question can't be taken back.
    SetResetPoint(false);
    const auto ask = [this] {
        HideActions();
        // The first power is free and each further one costs one: an Amount of 4 gives a cost of
        // 3, and an Amount of 1 gives 0.
        const int cost = Amount - 1;
        ports::ChargePowerPanelManager::Instance().DoCharge(cost, Amount);
    };
    return AskPerson(ask, "CallToAction/OpponentPassivePower");
}

Promise<> InteractionGainTerranResourcesCommand::Ask() {
    SetResetPoint(false);
    return AskPerson(
        [this] { ports::TerranResourcePanelManager::Instance().DoTerranResourceExchange(PlayerId, Amount); },
        "CallToAction/OpponentTerranResources");
}

Promise<> InteractionZivavVessaPhaseCommand::Ask() {
    SetResetPoint(false);
    const auto askForNumber = [this] {
        using Dialog = ports::DialogPanelManager;
        Prompt("CallToAction/ZivavVessaPhase");
        // The ids are copied when the dialog opens, but the counter is read only on confirmation.
        // The reply thus carries the last number set and belongs to the game that asked. It
        // captures no pointer to the command, which may be gone by then.
        const auto answer = [playerId = PlayerId, gameId = MessageManager::Instance().GameId()] {
            MessageManager::Instance().RequestCompleteInteger(playerId, Dialog::Instance().CounterValue(), gameId);
        };
        Dialog::Instance().ShowMessage({.Title = Translate("Actions/ZivavVessaPhaseTitle"),
                                        .Text = Translate("Actions/ZivavVessaPhase"),
                                        .Confirm = answer,
                                        .CounterText = Translate("TechTiles/TechTiles"),
                                        .CounterMax = Amount});
    };
    return AskPerson(askForNumber, "CallToAction/OpponentZivavVessaPhase");
}

Promise<> InteractionSpendBrainstoneCommand::Ask() {
    return AskPerson([this] {
        Prompt("CallToAction/SpendBrainstone");
        AskYesOrNo(PlayerId, "SpendBrainstone");
    });
}

Promise<> InteractionUseBrainstoneAsTokenLostCommand::Ask() {
    return AskPerson([this] {
        Prompt("CallToAction/UseBrainstoneAsToken");
        const Game& game = *GameHolder::Instance().CurrentGame().Data;
        // Relies on the action to complete being the one that raised this question. ToVessaArea
        // selects the body text that says the loss is only for now.
        const bool comesBack = As<UseBrainstoneAsTokenLostAction>(game.RoundDescription.ActionToComplete).ToVessaArea;
        AskYesOrNo(PlayerId, "UseBrainstoneAsToken", comesBack ? "ForNow" : "");
    });
}

Promise<> InteractionOptionalCommand::Ask() {
    // A step on a research track is the only action that can be declined.
    return AskPerson([this] {
        const Player& player = GameHolder::Instance().CurrentGame().Data->Players[PlayerId];
        // Two casts, because the step is wrapped: Action has to be an OptionalAction, and the
        // action inside it an AdvanceResearchAction. The text takes arguments from the step, which
        // AskYesOrNo could not fill in.
        const auto& step = As<AdvanceResearchAction>(As<OptionalAction>(Action).Action);
        ports::DialogPanelManager::Instance().DoYesOrNo(PlayerId, Translate("Actions/OptionalAdvanceResearchTitle"),
                                                        AboutStep(step, player));
    });
}

Promise<> InteractionExchangeBeforeBuyingCommand::Ask() {
    const auto answer = [this] { ports::PaymentPanelManager::Instance().DoExchangesBeforeBuying(PlayerId, Price); };
    // In a lesson AskPerson is bypassed. The computer player is tried first, and only if it
    // doesn't take the question does the payment panel run, directly within this call.
    if (ports::TutorialManager::Instance().InTutorial()) {
        // Lessons play the other seats themselves, and pay for them in the same way.
        if (!AskComputerPlayer()) answer();
        return Resolved();
    }
    return AskPerson(answer, nullptr);
}

}  // namespace ulvar
