/*
 * Condenses a player's state into a record of texts, signs and numbers, without changing the game.
 * RecordOf first fills in what holds for everybody and stops there if the player has no faction
 * yet. Then it adds the income from IncomeOf, with its own adjustment for QICs, and the signs from
 * TilesOf. KindOf serves as the test for a missing faction.
 */
#include "client/game/players/PlayerRecord.h"

#include "client/core/ParameterHolder.h"
#include "client/core/Texts.h"
#include "client/elements/Effect.h"
#include "client/elements/PlayerNames.h"
#include "client/stage/SignImage.h"
#include "rules/economy/PlayerController.h"
#include "rules/model/Game.h"

namespace ulvar {

namespace {

QString SignOfFirstGain(const TechTile& tile) {
    const Effect effect = EffectOf(tile);
    // A tile without a gain to show gets the general sign, so that every tile has one.
    return effect.isEmpty() || effect[0].Gain.isEmpty() ? QStringLiteral("tech-tile") : effect[0].Gain[0].Sign;
}

QStringList TilesOf(const Game& game, const Player& player) {
    QStringList signs;
    std::size_t advanced = 0;
    for (std::size_t i = 0; i < player.StandardTechTileIds.size(); i++) {
        // The list has one sign per standard tile. Covered tiles take the advanced tiles in the
        // order of their ids: with tiles A, B, C, only B covered, and advanced tile X, the signs
        // are those of A, X, C. If no advanced tile is left, a covered tile shows its own sign.
        const bool isCovered = player.StandardTechTileCovered.at(i) && advanced < player.AdvancedTechTileIds.size();
        signs.push_back(SignOfFirstGain(isCovered
                                            ? *game.AllAdvancedTechTiles.at(player.AdvancedTechTileIds[advanced++])
                                            : *game.AllStandardTechTiles.at(player.StandardTechTileIds[i])));
    }
    return signs;
}

}  // namespace

int KindOf(const Player& player) { return player.Faction == Faction::None ? -1 : +HomePlanetOf(player.Faction); }

Faction ChosenFaction(const Game& game, const Player& player) {
    if (player.Faction != Faction::None) return player.Faction;
    // Before an auction each seat names one faction in its turn.
    const auto seat = static_cast<std::size_t>(IndexOf(game.PlayerGuidsSorted, player.Id));
    // A seat that hasn't named a faction yet lies beyond the list and gives None. So does a
    // negative index, which the cast turns into a huge number.
    return seat < game.FactionsForAuction.size() ? game.FactionsForAuction[seat] : Faction::None;
}

PlayerIncome IncomeOf(const Game& game, const Player& player) {
    PlayerIncome income{.Resources = PlayerController::NextRoundNonPowerIncome(game, player, false),
                        .Power = PlayerController::NextRoundPowerAmountIncome(game, player, false),
                        .Tokens = PlayerController::NextRoundPowerTokenIncome(game, player)};
    // The rules leave out a booster that will be exchanged before it pays. The first booster pays before that.
    if (game.CurrentRoundIndex >= 0) return income;
    for (const std::shared_ptr<GainResourceAction>& action : player.AdditionalIncomeActions) {
        if (action->Source != Source::RoundBooster) continue;
        for (const auto& [resource, amount] : action->ResourcesAndAmounts) {
            // Power and tokens have sums of their own. A booster with 2 ore and 1 power token adds
            // 2 to the ore in Resources and 1 to Tokens. The reference is needed to change the
            // income itself.
            int& sum = resource == Resource::PowerAmount  ? income.Power
                       : resource == Resource::PowerToken ? income.Tokens
                                                          : income.Resources[resource];
            sum += amount;
        }
    }
    return income;
}

PlayerRecord RecordOf(const Game& game, const Player& player) {
    PlayerRecord record;
    record.Seat = IndexOf(game.PlayerGuidsSorted, player.Id);
    record.Name = NameOnScreen(game, player);
    record.IsComputer = player.IsAI;
    if (player.IsAI) {
        const QString name = NameWithLevel(player);
        // If the name is "Bot" and the name with level "Bot (3)", the rest is "(3)" after
        // trimming, and the next line takes the 3 out of it. Without brackets the level stays
        // empty.
        const QString brackets = name.mid(ParameterHolder::TrimAIName(name).size()).trimmed();
        record.Level = brackets.mid(1, brackets.size() - 2);
    }
    record.Kind = KindOf(player);
    // Everything below needs a faction. Until there is one, those fields keep their defaults.
    if (record.Kind < 0) return record;

    const QString faction = QString::fromStdString(NameOf(player.Faction));
    record.Faction = Translate("Factions/" + faction);
    record.FactionSign = "faction-" + SignNamedAfter(NameOf(player.Faction));
    record.Passed = player.HasPassed && game.GamePhase != GamePhase::EndPhase;

    const PlayerIncome next = IncomeOf(game, player);
    auto income = next.Resources;
    // Income of 1 ore and 2 QICs becomes 3 ore and no QIC for a player who can't gain QICs.
    if (player.UnableToGainQIC) income[Resource::Ore] += std::exchange(income[Resource::QIC], 0);
    // The place in the list tells what an entry means: the resources from Credits to QIC, then
    // tokens, then power. An income of zero therefore leaves an empty text instead of no entry.
    for (int resource = +Resource::Credits; resource <= +Resource::QIC; resource++) {
        record.Income.push_back(income[resource] > 0 ? QStringLiteral("+%1").arg(income[resource]) : QString());
    }
    record.Income.push_back(next.Tokens > 0 ? QStringLiteral("+%1").arg(next.Tokens) : QString());
    // Power is written even when it is zero, as "+0".
    record.Income.push_back(QStringLiteral("+%1").arg(next.Power));
    record.Range = player.BasicRange;
    record.TerraformingCost = player.TerraformingStepCost;
    record.Vessaformers = player.Resources[Resource::Vessaformer];
    record.VessaformersAway = player.VessaformersInVessaArea;
    record.Tiles = TilesOf(game, player);
    record.GreenTokens = static_cast<int>(std::ranges::count(player.FederationsGreen, true));
    // Whatever isn't green counts as spent: of five federations with three green, two are spent.
    record.SpentTokens = static_cast<int>(player.FederationsGreen.size()) - record.GreenTokens;
    return record;
}

}  // namespace ulvar
