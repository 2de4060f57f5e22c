/*
 * Each Complete function here takes the place a player has answered with, checks it, changes the
 * building there and hands the action in ActionToComplete to Next::After. Replace does this for
 * the upgrades and the downgrade; the swap of the planetary institute has its own checks because
 * two hexes change at once. A building is recorded in its hex, in one bitboard per structure and
 * in a resource counter, and these records have to agree. Costs and offers of power are not
 * settled on the spot but put into EnqueuedActions.
 */
#include "rules/actions/ActionSteps.h"
#include "rules/actions/BoardSteps.h"
#include "rules/board/MapController.h"
#include "rules/model/RulesVersion.h"

/// Buildings that turn into others. Their prices, and the tech tiles that come with them, follow from the player's own
/// upgrade actions; only the price of a trading station depends on the place.
namespace ulvar::ActionController {
namespace {

using namespace content;

// One change of building as data, so that upgrades and the downgrade pass the same checks. The
// counter of From is looked up with CounterOf, but that of To is given, because an academy counts
// as Academy1 or Academy2 depending on its kind.
struct Upgrade {
    Structure From;
    Structure To;
    /// Where the new building is counted.
    Resource Counter;
    // What players are told when it is refused.
    std::string FromName;
    std::string_view CountIsOff;
    std::string_view NoneLeft;
};

// Only reads, so a refusal leaves the game as it was. The order of the checks decides which
// message is shown when several of them fail.
void CheckUpgrade(const Player& player, const Hex& hex, const Upgrade& upgrade) {
    if (hex.PrimaryOwner != player.Id) throw RulesError("Planet does not belong to player");
    if (hex.Structure != upgrade.From) throw RulesError("Planet does not have a " + upgrade.FromName);
    if (hex.Planet == PlanetType::Lost) throw RulesError("Can't upgrade Lost planet");
    // The hex has already confirmed the building, so a missing bit means that the two records
    // disagree, not that the player chose badly.
    if (player.StructureBitboards[upgrade.From].bitOff(hex.Id)) throw RulesError("Bitboard not updated");
    if (player.Resources[CounterOf(upgrade.From)] < 1) throw RulesError(std::string(upgrade.CountIsOff));
    // The counter must still have room for one more: if the maximum were 3, a player with 2 would
    // pass and end at 3, and one with 3 would be refused.
    if (player.Resources[upgrade.Counter] >= Player::ResourceMaximums[upgrade.Counter])
        throw RulesError(std::string(upgrade.NoneLeft));
}

/// Checks the choice and puts the new building in the old one's place.
void Replace(Game& game, Player& player, int location, const Upgrade& upgrade) {
    Hex& hex = game.Map.Hexes[location];
    // Has to stay ahead of the changes below, which are not undone when something throws.
    CheckUpgrade(player, hex, upgrade);
    --player.Resources[CounterOf(upgrade.From)];
    ++player.Resources[upgrade.Counter];
    hex.Structure = upgrade.To;
    player.StructureBitboards[upgrade.From].turnOff(location);
    player.StructureBitboards[upgrade.To].turnOn(location);
    MapController::UpdatePowerLevel(game, location);
}

}  // namespace

Next CompleteUpgradeToTradingStationAction(Game& game, Player& activeplayer, IUlvarMessageManager& messageManager) {
    const int location = ChosenHex(game);
    Replace(game, activeplayer, location,
            {Structure::Mine, Structure::TradingStation, Resource::TradingStations, "mine", "Mine count is off",
             "Player doesn't have a trading station available"});
    ActionQueue& queue = game.RoundDescription.EnqueuedActions;
    // Goes into the queue before the payment, which is appended further down.
    queue.Append(OfferPowerAround(location));
    messageManager.DisplayUpgradeToTradingStation(activeplayer.Id, MapController::GetCoordinate(location));
    // An opponent within distance 2 of the new trading station gives the discounted cost,
    // otherwise the standard one is due.
    const bool hasTradingPartner = MapController::HasOpponentWithinDistance(game, activeplayer, location, 2);
    queue.Append(
        Spend(hasTradingPartner ? activeplayer.DiscountedTradingStationCost : activeplayer.StandardTradingStationCost));
    return Next::After(game.RoundDescription.ActionToComplete, activeplayer);
}

Next CompleteUpgradeToResearchLabAction(Game& game, Player& activeplayer, IUlvarMessageManager& messageManager) {
    const int location = ChosenHex(game);
    Replace(game, activeplayer, location,
            {Structure::TradingStation, Structure::ResearchLab, Resource::ResearchLabs, "trading station",
             "Trading station count is off", "Player doesn't have a research lab available"});
    // Reached only when Replace has accepted the hex, so a refused choice adds nothing to the
    // queue.
    game.RoundDescription.EnqueuedActions.Append(OfferPowerAround(location));
    messageManager.DisplayUpgradeToResearchLab(activeplayer.Id, MapController::GetCoordinate(location));
    return Next::After(game.RoundDescription.ActionToComplete, activeplayer);
}

Next CompleteUpgradeToPlanetaryInstituteAction(Game& game, Player& activeplayer, IUlvarMessageManager& messageManager) {
    const int location = ChosenHex(game);
    // The building that may become the institute is set per player, so the name in the refusal is
    // derived from it too.
    const Structure from = activeplayer.PlanetaryInstituteUpgradesFrom;
    Replace(game, activeplayer, location,
            {from, Structure::PlanetaryInstitute, Resource::PlanetaryInstitute, NameOf(from), "Structure count is off",
             "Player doesn't have a planetary institute available"});
    game.RoundDescription.EnqueuedActions.Append(OfferPowerAround(location));
    messageManager.DisplayUpgradeToPlanetaryInstitute(activeplayer.Id, MapController::GetCoordinate(location));
    return Next::After(game.RoundDescription.ActionToComplete, activeplayer);
}

Next CompleteUpgradeToAcademyAction(Game& game, Player& activeplayer, IUlvarMessageManager& messageManager) {
    // The reply holds the hex first and the kind of academy second; at() throws if either is
    // missing, before anything has changed.
    const std::vector<int>& answer = game.RoundDescription.IntegerListReply.value();
    const int location = answer.at(0);
    const int kind = answer.at(1);
    // The place comes straight from the list and not through ChosenHex, so it is checked here
    // before Replace uses it as an index.
    CheckInPlay(game, location);
    // Without this check a 2 would count as the first kind, since isSecondKind only compares with
    // 1.
    if (kind != 0 && kind != 1) throw RulesError("There are only two kinds of academy");

    const Structure from = activeplayer.AcademyUpgradesFrom;
    const bool isSecondKind = kind == 1;
    Replace(game, activeplayer, location,
            {from, Structure::Academy, isSecondKind ? Resource::Academy2 : Resource::Academy1, NameOf(from),
             "Structure count is off", "Player doesn't have an academy of this kind available"});
    ActionQueue& queue = game.RoundDescription.EnqueuedActions;
    // Goes ahead of whatever is already queued, while the offer of power goes to the end.
    if (isSecondKind) queue.PushFront(activeplayer.Academy2WhenBuiltAction);
    queue.Append(OfferPowerAround(location));
    messageManager.DisplayUpgradeToAcademy(activeplayer.Id, MapController::GetCoordinate(location), isSecondKind);
    return Next::After(game.RoundDescription.ActionToComplete, activeplayer);
}

// The reverse of the upgrade to a research lab, with the same checks: a player whose trading
// stations are at their maximum can't take a lab back.
Next CompleteDowngradeResearchLabAction(Game& game, Player& activeplayer, IUlvarMessageManager& messageManager) {
    const int location = ChosenHex(game);
    Replace(game, activeplayer, location,
            {Structure::ResearchLab, Structure::TradingStation, Resource::TradingStations, "research lab",
             "Research lab count is off", "Player doesn't have a trading station available"});
    // Games with a lower rules version get no such offer; without the condition their queue would
    // hold an additional action.
    if (GameLogicController::VersionOrOldest(game) >= 7)
        game.RoundDescription.EnqueuedActions.Append(OfferPowerAround(location));
    messageManager.DisplayDowngradeResearchLab(activeplayer.Id, MapController::GetCoordinate(location));
    return Next::After(game.RoundDescription.ActionToComplete, activeplayer);
}

// The institute and a mine trade places, so the number of each stays the same and no resource
// counter changes. The old place is read from the player's bitboard, and only the new one comes
// from the answer.
Next CompleteSwapPlanetaryInstituteAction(Game& game, Player& activeplayer, IUlvarMessageManager& messageManager) {
    Bitboard& institutes = activeplayer.StructureBitboards[Structure::PlanetaryInstitute];
    Bitboard& mines = activeplayer.StructureBitboards[Structure::Mine];
    const int oldLocation = Bitboard::bitscan(institutes);
    const int newLocation = ChosenHex(game);
    Hex& oldHex = game.Map.Hexes[oldLocation];
    Hex& newHex = game.Map.Hexes[newLocation];
    if (oldHex.PrimaryOwner != activeplayer.Id || newHex.PrimaryOwner != activeplayer.Id)
        throw RulesError("Planet does not belong to player");
    // This also rules out that both places are the same hex, since one must hold an institute and
    // the other a mine.
    if (oldHex.Structure != Structure::PlanetaryInstitute || newHex.Structure != Structure::Mine)
        throw RulesError("Planets don't have right types");
    if (mines.bitOff(newLocation)) throw RulesError("Bitboard not updated");
    if (newHex.Planet == PlanetType::Lost) throw RulesError("Can't swap onto lost planet");

    // All refusals lie above this line, so hexes and bitboards change together or not at all.
    std::swap(oldHex.Structure, newHex.Structure);
    MapController::UpdatePowerLevel(game, oldLocation);
    MapController::UpdatePowerLevel(game, newLocation);
    // Each bitboard gives up one place for the other: with the institute on 12 and the mine on 30,
    // institutes trades 12 for 30 and mines trades 30 for 12.
    institutes.turnOff(oldLocation);
    mines.turnOn(oldLocation);
    mines.turnOff(newLocation);
    institutes.turnOn(newLocation);
    messageManager.DisplaySwapPlanetaryInstitute(activeplayer.Id, oldLocation, newLocation);
    return Next::After(game.RoundDescription.ActionToComplete, activeplayer);
}

}  // namespace ulvar::ActionController
