/*
 * Handles power that players may charge when somebody builds near them. The check for opponents
 * only notes an offer for each neighbour in PendingPowerGains. AcceptPowerAction later cuts an
 * offer down to what the player can use and pay, then settles it itself or asks.
 * CompleteAcceptPowerAction queues the price and the charge if the answer is yes.
 */
#include "rules/actions/ActionSteps.h"
#include "rules/board/MapController.h"
#include "rules/content/ContentBuilder.h"
#include "rules/economy/PlayerController.h"
#include "rules/economy/Power.h"
#include "rules/model/RulesVersion.h"

/// Whoever has a building near a new one may charge power, and pays one point less than the power charged.
namespace ulvar::ActionController {

using content::Do;
using content::Gain;
using content::Spend;
using PlayerController::TokensWithOfferedPower;

namespace {

constexpr int ChargingDistance = 2;

struct ChargeOffer {
    int Power = 0;
    int FromHex = 0;
};

/// The player's strongest building among these hexes; the first of equals.
ChargeOffer StrongestBuilding(const UlvarMap& map, const Player& player, const Bitboard& near) {
    ChargeOffer best;
    for (int hex : Hexes(player.StructureBitboards[Structure::ALL] & near)) {
        // The level of the hex is not that of a second mine standing there; a second mine is worth
        // 1.
        const int power = map.Hexes[hex].SecondaryOwner == player.Id ? 1 : map.Hexes[hex].PowerLevel;
        // Strictly greater, so the first of equals stays, and a building without power makes no
        // offer.
        if (power > best.Power) best = {power, hex};
    }
    const Bitboard secondaryMines = player.SecondaryMineBitboard & near;
    if (best.Power == 0 && secondaryMines.isNotEmpty()) best = {1, Bitboard::bitscan(secondaryMines)};
    return best;
}

/// What of an offer the player can charge and pay for.
int AcceptablePower(const Player& player, int offered) {
    // Each token that comes with the offer makes room for two more power.
    const int chargeable = PlayerController::MaxPowerGain(player) + 2 * TokensWithOfferedPower(player);
    const int power = std::min(offered, chargeable);
    // Power costs one point less than its amount, so a score of 2 pays for 3. An offer of 4 to a
    // player who could charge 5 is then cut to 3, for 2 points.
    const int payable = static_cast<int>(player.Score + 1);
    return std::max(0, std::min(power, payable));
}

}  // namespace

Next ExecuteCheckForOpponentGainPowerAction(const ActionPtr& action, Game& game, Player& activeplayer,
                                            IUlvarMessageManager& messageManager) {
    const int location = As<CheckForOpponentGainPowerAction>(action).FromLocation;
    const Bitboard near = Bitboard::WithinDistance(location, ChargingDistance);
    for (auto& [id, player] : game.Players) {
        if (id == activeplayer.Id) continue;
        const ChargeOffer offer = StrongestBuilding(game.Map, player, near);
        if (offer.Power == 0) continue;
        messageManager.DisplayPassiveCharge(activeplayer.Id, id, MapController::GetCoordinate(location),
                                            MapController::GetCoordinate(offer.FromHex), offer.Power);
        player.PendingPowerGains.push_back(offer.Power);
    }
    return Next::After(action, activeplayer);
}

Next ExecuteAcceptPowerAction(const ActionPtr& action, Game& game, Player& activeplayer,
                              IUlvarMessageManager& messageManager) {
    // A reference, so the reduced amount is stored in the action itself, where
    // CompleteAcceptPowerAction reads it.
    int& power = As<AcceptPowerAction>(action).PowerAmount;
    power = AcceptablePower(activeplayer, power);
    if (power == 0) return Next::After(action, activeplayer);

    Park(game, action, ReplyType::Bool);
    // After passing in the last round the player isn't asked: 1 power is free and accepted,
    // anything dearer is declined.
    if (activeplayer.HasPassed && game.CurrentRoundIndex == Game::LastRound)
        return AnswerItself(game, activeplayer, power == 1);
    // A single power costs nothing, so it is taken without a question, except for Zivav or when
    // tokens come with it.
    if (activeplayer.Faction != Faction::Zivav && TokensWithOfferedPower(activeplayer) == 0 && power == 1)
        return AnswerItself(game, activeplayer, true);

    messageManager.DisplayInGameHelp(activeplayer.Id, InGameHelpType::AcceptPower);
    if (GameLogicController::VersionOrOldest(game) > 8 || game.GamePhase == GamePhase::PassiveCharging)
        game.RoundDescription.EnqueuedActions.PushFront(Do<EndTurnAction>());
    return Next::Ask(activeplayer);
}

Next CompleteAcceptPowerAction(Game& game, Player& activeplayer, IUlvarMessageManager&) {
    const ActionPtr action = game.RoundDescription.ActionToComplete;
    const int power = As<AcceptPowerAction>(action).PowerAmount;
    if (!game.RoundDescription.BooleanReply) return Next::After(action, activeplayer);

    ActionQueue& queue = game.RoundDescription.EnqueuedActions;
    ResourceList charge{{Resource::PowerAmount, power}};
    if (const int tokens = TokensWithOfferedPower(activeplayer)) charge.push_back({Resource::PowerToken, tokens});
    queue.PushFront(Gain(std::move(charge)));
    // Pushed after the gain, so the points are paid first. For 3 power the player pays 2 points
    // and then charges 3.
    if (power > 1) queue.PushFront(Spend({{Resource::Score, power - 1}}).From(Source::PassiveCharge));
    return Next::After(action, activeplayer);
}

}  // namespace ulvar::ActionController
