/*
 * Gives players their factions, by their own choice or by an answer the game supplies. Execute
 * parks the action and settles who answers; Complete turns the answer, an index into
 * AvailableFactions, into a faction. That faction goes either to the player, with the effects of
 * the current challenge, or into the pool for the auction. In the auction phase the same two
 * methods hand over the faction already noted for the player and leave the offer alone.
 */
#include "rules/actions/ActionSteps.h"
#include "rules/content/FactionFactory.h"
#include "rules/economy/PlayerController.h"

namespace ulvar::ActionController {
namespace {

/// In the first game the seat decides.
Faction FirstGameFaction(std::size_t numPlayers, int seat) {
    // Rows go by number of players, starting at two, then by seat: three players and seat 1 give
    // factions[1][1], which is Vazerod.
    static const std::vector<Faction> factions[] = {
        {Faction::RezideRevedu, Faction::Zerid},
        {Faction::Revorov, Faction::Vazerod, Faction::Vavirud},
        {Faction::Revorov, Faction::RezideRevedu, Faction::Zerid, Faction::Vazerod}};
    if (numPlayers < 2 || numPlayers > 4) throw RulesError("Don't support this number of players");
    // The check above keeps the subtraction from wrapping around; a seat outside the row makes
    // at() throw.
    return factions[numPlayers - 2].at(static_cast<std::size_t>(seat));
}

void AddChallengeScore(Player& player, int score) {
    player.Score += static_cast<float>(score);
    player.ScoreDetail.ChallengeScore += score;
}

/// Everything that RezideRevedu build costs more.
void PropertyTaxSetup(Player& player) {
    player.MineCost = {{Resource::Ore, 1}, {Resource::Credits, 4}};
    player.StandardTradingStationCost = {{Resource::Ore, 2}, {Resource::Credits, 8}};
    player.DiscountedTradingStationCost = {{Resource::Ore, 2}, {Resource::Credits, 5}};
    player.ResearchLabCost = {{Resource::Ore, 3}, {Resource::Credits, 7}};
    player.PlanetaryInstituteCost = {{Resource::Ore, 4}, {Resource::Credits, 8}};
    player.AcademyCost = {{Resource::Ore, 6}, {Resource::Credits, 8}};
    // Comes after the new costs, so that nothing made from the player's costs can carry the old
    // ones.
    PlayerController::CreateUpgradeActions(player);
    FactionFactory::AddCreditExchangesToPlanetaryInstitute(player);
}

void ApplyScenarioToFaction(const Game& game, Player& player) {
    // Read from the player, so the faction must have been added before this is called.
    const Faction faction = player.Faction;
    if (game.CurrentChallenge == ChallengeType::PropertyTax && faction == Faction::RezideRevedu)
        PropertyTaxSetup(player);
    if (game.CurrentChallenge == ChallengeType::SquidProQuo && faction != Faction::Zerura)
        AddChallengeScore(player, 10);
    if (game.CurrentChallenge == ChallengeType::Reravadude) {
        // Sets the stock instead of adding to it, replacing whatever QIC was there: none at four
        // stars, otherwise 2.
        if (faction == Faction::Vevuvu)
            player.Resources[Resource::QIC] = game.CurrentChallengeStars == 4 ? 0 : 2;
        else
            AddChallengeScore(player, 40);
    }
}

/// A chosen faction takes the other one of its home planet with it.
void TakeOffTheOffer(Game& game, Faction choice) {
    // Assigned factions are used up from the front, so just the first entry goes and a later one
    // with the same home planet stays.
    if (game.FactionSelectionMethod == FactionSelectionMethod::Assigned)
        game.AvailableFactions.erase(game.AvailableFactions.begin());
    else
        std::erase_if(game.AvailableFactions,
                      [&](Faction faction) { return HomePlanetOf(faction) == HomePlanetOf(choice); });
}

}  // namespace

Next ExecuteSelectFactionAction(const ActionPtr& action, Game& game, Player& activeplayer,
                                IUlvarMessageManager& messageManager) {
    Park(game, action, ReplyType::Integer);
    const bool wonInAuction = game.GamePhase == GamePhase::FactionAuctionPhase;
    if (wonInAuction) {
        if (!game.Copy) game.GameHistory.back()->ProcessInteger(game, -1);
        return Next::Complete(activeplayer);
    }

    if (game.OptionalRules[OptionalRuleOptions::FirstGameSetup]) {
        const Faction faction =
            FirstGameFaction(game.PlayerGuidsSorted.size(), IndexOf(game.CurrentPlayerOrder, activeplayer.Id));
        // The reply must be a position in the offer, not the faction itself, because Complete
        // looks it up there.
        return AnswerItself(game, activeplayer, IndexOf(game.AvailableFactions, faction));
    }
    if (game.FactionSelectionMethod == FactionSelectionMethod::Assigned) return AnswerItself(game, activeplayer, 0);
    // Computer players get no random draw here; they fall through to being asked.
    if (game.FactionSelectionMethod == FactionSelectionMethod::Random && !activeplayer.IsAI)
        return AnswerItself(game, activeplayer,
                            game.RandGenerator.Next(static_cast<int>(game.AvailableFactions.size())));

    const bool forAuction = game.OptionalRules[OptionalRuleOptions::FactionAuction];
    messageManager.DisplayInGameHelp(
        activeplayer.Id, forAuction ? InGameHelpType::SelectFactionForAuction : InGameHelpType::SelectFactionNormal);
    return Next::Ask(activeplayer);
}

Next CompleteSelectFactionAction(Game& game, Player& activeplayer, IUlvarMessageManager& messageManager) {
    const ActionPtr selection = game.RoundDescription.ActionToComplete;
    if (game.GamePhase == GamePhase::FactionAuctionPhase) {
        FactionFactory::AddFactionToPlayer(game, activeplayer, activeplayer.Faction);
        return Next::After(selection, activeplayer);
    }

    // A negative reply becomes a huge index in the cast, so at() throws for it just as for one
    // past the end.
    const Faction choice = game.AvailableFactions.at(static_cast<std::size_t>(game.RoundDescription.IntegerReply));
    if (As<SelectFactionAction>(selection).ForAuction) {
        game.FactionsForAuction.push_back(choice);
        messageManager.DisplayFactionChoiceForAuction(activeplayer.Id, choice);
    } else {
        FactionFactory::AddFactionToPlayer(game, activeplayer, choice);
        ApplyScenarioToFaction(game, activeplayer);
        messageManager.DisplayPlayerChoseFaction(activeplayer.Id, choice);
    }
    TakeOffTheOffer(game, choice);
    return Next::After(selection, activeplayer);
}

}  // namespace ulvar::ActionController
