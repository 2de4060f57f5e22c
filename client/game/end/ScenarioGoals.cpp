#include "client/game/end/ScenarioGoals.h"

#include "client/core/Texts.h"
#include "client/elements/PlayerNames.h"
#include "rules/actions/FinalScoring.h"
#include "rules/board/Federations.h"
#include "rules/board/MapController.h"
#include "rules/economy/PlayerController.h"

#include <algorithm>
#include <numeric>

namespace ulvar {

std::vector<ScenarioGoals::Goal> ScenarioGoals::Of(const Game& game, const Player& player) {
    const int stars = game.CurrentChallengeStars;
    const bool hardest = stars == 4;
    const auto& levels = player.ResearchLevels;
    const auto& held = player.Resources;
    const auto planets = [&](PlanetType kind) {
        return MapController::NumberOfPlanetsOfType(game.Map, player, kind, false);
    };
    const auto count = [](const auto& list) { return static_cast<int>(list.size()); };
    const auto tracks = [&](auto test) { return static_cast<int>(std::ranges::count_if(levels, test)); };

    std::vector<Goal> goals;
    switch (game.CurrentChallenge) {
    case ChallengeType::TheSpiceMustFlow:
        goals = {{MapController::NumberOfOccupiedSectors(game.Map, player), 10}, {planets(PlanetType::Desert), 3}};
        break;
    case ChallengeType::Fahrenheit451:
        goals = {{tracks([](int level) { return level < 3; }), 6},
                 {std::accumulate(levels.begin(), levels.end(), 0), 4, true}};
        break;
    case ChallengeType::FinalFrontier: goals = {{planets(PlanetType::Vessa), hardest ? 11 : stars == 3 ? 9 : 8}}; break;
    case ChallengeType::PropertyTax: {
        constexpr std::array Aims{16, 20, 21, 25};
        const int income = PlayerController::NextRoundNonPowerIncome(game, player, true)[Resource::Credits];
        goals = {{income, Aims[static_cast<std::size_t>(std::clamp(stars, 1, 4) - 1)]}};
        break;
    }
    case ChallengeType::PlanetKiller: {
        const bool hasWeapon =
            Contains(player.AdvancedTechTileIds, +SpecificAdvancedTechTile::Action10PowerToDestroyPlanet);
        if (hardest) goals = {{hasWeapon ? count(game.DestroyedPlanetLocations) : 0, 3}};
        break;
    }
    case ChallengeType::TheHitchhikersGuideToTerraforming:
        goals = {{MapController::NumberOfDifferentPlanetTypes(game.Map, player, false), stars == 1 ? 8 : 9},
                 {planets(PlanetType::Vessa), 2}};
        break;
    case ChallengeType::RingWorld: {
        const bool fromTrack = !hardest && levels[ResearchArea::Terraforming] == 5;
        goals = {{count(player.FederationTileIds) - fromTrack, stars + 2}};
        break;
    }
    case ChallengeType::AllHailTheBugKing:
        goals = {{PlayerController::NumberOfTokens(player, true, true), 15},
                 {held[Resource::PlanetaryInstitute], 0, true}};
        break;
    case ChallengeType::SquidProQuo:
        goals = {{count(player.StandardTechTileIds), stars == 1 ? 8 : 9}, {count(player.AdvancedTechTileIds), 2}};
        break;
    case ChallengeType::CrimsonPlague:
        goals = {{MapController::NumberOfSatellites(game.Map, player, true), 15},
                 {levels[ResearchArea::Navigation], 0, true}};
        break;
    case ChallengeType::MorePower: goals = {{held[Resource::QIC], hardest ? 11 : 7}}; break;
    case ChallengeType::TheDroidAwakens: {
        const bool withoutScience = hardest && levels[ResearchArea::Science] == 5;
        goals = {{tracks([](int level) { return level == 5; }) - withoutScience, stars == 1 ? 2 : 3}};
        break;
    }
    case ChallengeType::WaterWorld:
        goals = {{Bitboard::bitcount(player.SecondaryMineBitboard), 8}, {held[Resource::TradingStations], 0, true}};
        break;
    default: break;
    }
    if (!hardest && goals.size() > 1) goals.pop_back();
    return goals;
}

QStringList ScenarioGoals::InWords(const Game& game, const Player& player) {
    const bool isAdvanced =
        game.CurrentChallengeStars == 4 &&
        (game.CurrentChallenge == ChallengeType::RingWorld || game.CurrentChallenge == ChallengeType::TheDroidAwakens);
    QStringList lines;
    for (const Goal& goal : Of(game, player)) {
        const QString term =
            QStringLiteral("Scenarios/Scenario%1Objective%2").arg(+game.CurrentChallenge).arg(lines.size() + 1);
        const QString line = Translate(isAdvanced ? term + "Advanced" : term).arg(goal.Value).arg(goal.Aim);
        lines.push_back(goal.IsReached() ? line + "&nbsp; <check>" : line);
    }
    return lines;
}

QString ScenarioGoals::WhatWasMissed(const Game& game) {
    const Player& player = game.Players[game.PlayerGuidsSorted.at(0)];
    if (player.DroppedOut) return Translate("Scenarios/GivenUp");
    QStringList missed;
    const std::vector<Goal> goals = Of(game, player);
    const QStringList lines = InWords(game, player);
    for (std::size_t i = 0; i < goals.size(); i++) {
        if (!goals[i].IsReached()) missed << lines[static_cast<qsizetype>(i)];
    }
    if (!missed.isEmpty()) {
        missed.push_front(Translate(QStringLiteral("Scenarios/Scenario%1Failed").arg(+game.CurrentChallenge)));
    }
    const auto points = [](const Player& other) { return other.ScoreDetail.TotalScore; };
    const Player* best = &player;
    for (const auto& [id, other] : game.Players) best = points(other) > points(*best) ? &other : best;
    if (best != &player) {
        missed << Translate("Scenarios/MorePoints")
                      .arg(NameOnScreen(game, *best).toHtmlEscaped())
                      .arg(points(*best))
                      .arg(points(player));
    }
    return missed.join("<br>");
}

}  // namespace ulvar
