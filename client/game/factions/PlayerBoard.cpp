/*
 * Translates the state of a player into the plain values that a faction board displays. BoardOf is
 * the entry: it fills in what holds for every player, stops there if no faction is chosen, and
 * otherwise lets one helper build each group of things. The helpers look up the matching special
 * action and attach it through WithAction, so a thing carries both its texts and what can be done
 * with it. Nothing is stored between calls, and Open and Asked keep their defaults here.
 */
#include "client/game/factions/PlayerBoard.h"

#include "client/core/Texts.h"
#include "client/elements/Effect.h"
#include "client/elements/Words.h"
#include "client/game/actions/TurnActions.h"
#include "rules/board/Federations.h"

namespace ulvar {

namespace {

QList<EffectPart> StepsFrom(PlanetType home) {
    QList<EffectPart> steps;
    for (int place = -3; place <= 3; place++) {
        // HomeKinds is added before the remainder because % keeps a negative sign in C++. For home
        // 1 and place -3, the sum without it is -2; with it, the result is HomeKinds - 2, the last
        // planet but one.
        const auto planet = static_cast<PlanetType>((+home + place + HomeKinds) % HomeKinds);
        steps.push_back({SignOf(planet), QString::number(MapController::ColorDistance(home, planet))});
    }
    return steps;
}

// The list has one entry for each building number from Mine to Academy, so the position tells the
// building. A power equal to the faction's starting value leaves an empty text: a building that
// starts at 3 and now counts 4 gives "4", one still at 3 gives "".
QStringList RaisedPowers(const Player& player) {
    QStringList powers;
    for (int building = +Structure::Mine; building <= +Structure::Academy; building++) {
        const int power = player.StructurePowerLevels[building];
        const bool isUsual = power == StartOf(player.Faction).StructurePowerLevels[building];
        powers.push_back(isUsual ? QString() : QString::number(power));
    }
    return powers;
}

/// The player's special action from this source, or nullptr. With a tile's number, only the action of that tile counts.
ActionPtr SpecialActionFrom(const Player& player, Source source, int tile = -1) {
    for (const ActionPtr& action : TurnActions::SpecialActions(player)) {
        // The tile's number is needed because several tiles can share one source. Without it, the
        // first action of the source is returned.
        if (action->Source == source && (tile < 0 || action->FromTechTileId == tile)) return action;
    }
    return nullptr;
}

// Works on its own copy of the thing. A null action is allowed and leaves the thing unused.
BoardThing WithAction(BoardThing thing, const ActionPtr& action) {
    thing.SpecialAction = action;
    thing.Used = action && action->Exhausted;
    return thing;
}

/// The ability of the second academy, which gives QIC or something else, depending on the faction.
BoardThing SecondAcademy(const Player& player) {
    // The gain is read from the action that the academy would add when built, so the text can be
    // shown before the building stands. If there is no such action, or it gives something other
    // than resources, the gain stays empty and the title for QIC is used.
    const ActionPtr given = player.Academy2WhenBuiltAction ? player.Academy2WhenBuiltAction->ActionToAdd : nullptr;
    const QList<EffectPart> gain = given && given->Type == ActionType::GainResource
                                       ? AmountsOf(As<GainResourceAction>(given).ResourcesAndAmounts)
                                       : QList<EffectPart>();
    const bool isForQic = gain.isEmpty() || gain[0].Sign == "qic";
    return {.Name = "AcademyAbility",
            .Title = Translate(isForQic ? "Factions/AcademyForQIC" : "Factions/AcademyForCredits"),
            .Text = Translate("Factions/OncePerRound").arg(AmountsInWords(gain)),
            .Sign = SignOfAcademy(Resource::Academy2, player.Faction),
            .Active = player.Resources[Resource::Academy2] > 0};
}

/// Whether the player can take this special action only with the planetary institute.
bool NeedsInstitute(const ActionPtr& action) {
    return action && std::ranges::any_of(action->Preconditions, [](const PreconditionPtr& condition) {
               const auto* least = dynamic_cast<const HasMinResourcesPrecondition*>(condition.get());
               // The comparison is exact: a condition that asks for the institute together with
               // another resource, or for a different amount, doesn't count.
               return least && least->ResourcesAndAmounts == ResourceList{{Resource::PlanetaryInstitute, 1}};
           });
}

// Gives three things in a fixed order: faction, institute, second academy. The faction's own
// action is attached to just one of the first two. If it needs the institute, it moves to the
// institute's entry and the faction's entry has none; otherwise the institute's entry takes the
// action of its own source.
QList<BoardThing> AbilitiesOf(const Player& player) {
    const FactionProfile& profile = ProfileOf(player.Faction);
    const ActionPtr own = SpecialActionFrom(player, Source::Faction);
    const bool isOfInstitute = NeedsInstitute(own);
    return {WithAction({.Name = "FactionAbility",
                        .Title = Translate("Factions/Ability"),
                        .Text = profile.Ability,
                        .Sign = profile.AbilitySign},
                       isOfInstitute ? nullptr : own),
            WithAction({.Name = "InstituteAbility",
                        .Title = Translate("Structures/PlanetaryInstitute"),
                        .Text = profile.Institute,
                        .Sign = "planetary-institute",
                        .Active = player.Resources[Resource::PlanetaryInstitute] > 0},
                       isOfInstitute ? own : SpecialActionFrom(player, Source::PlanetaryInstitute)),
            WithAction(SecondAcademy(player), SpecialActionFrom(player, Source::Academy))};
}

QList<BoardThing> TilesOf(const Game& game, const Player& player) {
    QList<BoardThing> tiles;
    std::size_t advanced = 0;
    for (std::size_t i = 0; i < player.StandardTechTileIds.size(); i++) {
        // Advanced tiles are matched to covered ones by order. With standard tiles 4, 7, 2, the
        // last two covered, and advanced tiles 11, 13, the board shows 4, 11, 13. If there are
        // fewer advanced tiles than covered ones, the remaining standard tiles are shown as
        // uncovered.
        const bool isCovered = player.StandardTechTileCovered.at(i) && advanced < player.AdvancedTechTileIds.size();
        const int id = isCovered ? player.AdvancedTechTileIds[advanced++] : player.StandardTechTileIds[i];
        // The name and the answer come from the position in StandardTechTileIds, not from the
        // tile's number. A covered tile has -1, as it is no answer to the question of which tile
        // to cover.
        tiles.push_back(
            WithAction({.Name = QStringLiteral("OwnTile%1").arg(i),
                        .Title = Words::TechTile(game, isCovered, id),
                        .Text = Words::AboutTechTile(game, isCovered, id, &player),
                        .Id = id,
                        .Advanced = isCovered,
                        .Effect = EffectOfTechTile(game, isCovered, id),
                        .Answer = isCovered ? -1 : static_cast<int>(i)},
                       SpecialActionFrom(player, isCovered ? Source::AdvancedTechTile : Source::StandardTechTile, id)));
    }
    return tiles;
}

QList<BoardThing> TokensOf(const Player& player) {
    QList<BoardThing> tokens;
    for (std::size_t i = 0; i < player.FederationTileIds.size(); i++) {
        const int id = player.FederationTileIds[i];
        // A player may hold the same token twice, so the position makes the name unique and serves
        // as the answer.
        tokens.push_back({.Name = QStringLiteral("OwnToken%1").arg(i),
                          .Title = Words::FederationToken(id),
                          .Text = Words::AboutFederationToken(id, &player),
                          .Id = id,
                          .Green = player.FederationsGreen.at(i),
                          .Answer = static_cast<int>(i)});
    }
    return tokens;
}

// Gives one booster or an empty list. The player's field is a position among the game's boosters,
// while the texts need the Id found there.
QList<BoardThing> BoosterOf(const Game& game, const Player& player) {
    const auto index = static_cast<std::size_t>(player.CurrentRoundBoosterIndex);
    // The sign is tested on the original value, since a negative number turns into a huge one in
    // the unsigned index.
    if (player.CurrentRoundBoosterIndex < 0 || index >= game.RoundBoosters.size()) return {};
    const int id = game.RoundBoosters[index].Id;
    return {WithAction(
        {.Name = "OwnBooster", .Title = Words::Booster(id), .Text = Words::AboutBooster(id, &player), .Id = id},
        SpecialActionFrom(player, Source::RoundBooster))};
}

}  // namespace

PlayerBoard BoardOf(const Game& game, const Player& player) {
    PlayerBoard board;
    board.Player = RecordOf(game, player);
    board.Stocks = {player.Resources.begin(), player.Resources.end()};
    board.Points = QString::number(player.Score);
    board.Brainstone = player.BrainstoneLocation;
    // What follows looks things up by faction or home planet, which don't exist yet. The remaining
    // fields keep their defaults, such as -1 for StationsLeft.
    if (player.Faction == Faction::None) return board;

    const PlayerIncome income = IncomeOf(game, player);
    board.PowerIncome = income.Power;
    board.TokenIncome = income.Tokens;
    board.Research = {player.ResearchLevels.begin(), player.ResearchLevels.end()};
    // Vessaformers that are away count too, so with 0 at home and 2 away the price is still shown.
    const bool hasVessaformers = board.Player.Vessaformers + board.Player.VessaformersAway > 0;
    if (hasVessaformers && player.StartVessaProjectAction) board.ProjectCost = player.StartVessaProjectAction->Cost;
    board.Steps = StepsFrom(HomePlanetOf(player.Faction));
    board.SatellitesLeft = MapController::MaxSatellites - MapController::NumberOfSatellites(game.Map, player, false);
    if (player.Faction == Faction::Rurud) {
        // One bit stands for one station, so 2 bits set leave the maximum less 2. A result of 0
        // means that all are built, unlike the default -1.
        board.StationsLeft = Player::MostSpaceStations - Bitboard::bitcount(player.SpaceStationBitboard);
    }

    board.Powers = RaisedPowers(player);

    board.Buildings = BuildingsOf(player);
    board.Abilities = AbilitiesOf(player);
    board.Tokens = TokensOf(player);
    board.Tiles = TilesOf(game, player);
    board.Boosters = BoosterOf(game, player);
    return board;
}

}  // namespace ulvar
