/*
 * Offers power to the player whom the game waits for, and sends the answer as yes or no. DoCharge
 * stores the offer and sets up both buttons, which end in Charge.
 */
#include "client/game/decisions/ChargePowerPanelManager.h"

#include "client/core/Texts.h"
#include "client/game/decisions/Asked.h"
#include "client/ports/tutorial/Tutorial.h"
#include "rules/economy/Power.h"

namespace ulvar {

void ChargePowerPanelManager::DoCharge(int victoryPoints, int power) {
    const Player* player = AskedPlayerOrNull();
    // Without a player who is asked, there is nobody to answer for, so no panel opens.
    if (!player) return;
    points_ = victoryPoints;
    power_ = power;
    tokens_ = PlayerController::TokensWithOfferedPower(*player);
    Ask(player->Id, Translate("CallToAction/AcceptPower"));
    ports::ActionBar& bar = ports::ActionBar::Instance();
    const QString gain = Translate(tokens_ > 0 ? "Actions/OfferedPowerAndToken" : "Actions/OfferedPower").arg(power);
    bar.AddAction(
        {.Text = victoryPoints > 0
                     ? Translate("Actions/AcceptFor").arg(gain, TranslateCounted("Amounts/points", victoryPoints))
                     : gain,
         .Act = [this] { accept(); },
         .Name = "Accept"});
    bar.AddAction({.Text = Translate("Actions/Reject"), .Act = [this] { decline(); }, .Name = "Decline"});
    Show();
}

void ChargePowerPanelManager::Charge(bool accept) {
    ports::TutorialManager& guide = ports::TutorialManager::Instance();
    // In the tutorial the player can accept only at the step that allows it, and can't reject at
    // all. This test comes before Close, so that a refused press leaves the question open.
    if (accept ? !guide.Allows(Step::PassivePowerGain) : guide.InTutorial()) return;
    if (!Close()) return;
    MessageManager::Instance().RequestCompleteBoolean(playerId_, accept, gameId_);
    guide.Happened(Step::PassivePowerGain);
}

}  // namespace ulvar
