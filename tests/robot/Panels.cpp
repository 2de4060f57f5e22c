#include "tests/robot/Panels.h"

#include "client/board/BoardView.h"
#include "client/core/Texts.h"
#include "client/game/GameRoom.h"
#include "client/game/actions/TurnActions.h"
#include "rules/actions/FinalScoring.h"
#include "rules/board/Federations.h"
#include "tests/robot/Agreement.h"
#include "tests/robot/Trials.h"

#include <algorithm>

namespace ulvar {

namespace {

const QQuickItem& Part(const QQuickItem& panel, const QString& name) {
    const QQuickItem* part = PartOf(panel, name);
    if (!part) throw DeadEnd("There is no " + name.toStdString() + " in the panel");
    return *part;
}

/// The planets that are seen, which stand for players.
QStringList PlanetsIn(const QQuickItem& whole) {
    QStringList kinds;
    for (const QQuickItem* planet : PartsWith(whole, "known")) kinds << planet->property("kind").toString();
    return kinds;
}

QString HomeOf(const Player& player) { return QString::number(+player.HomePlanet); }

/// In any order.
void ExpectSame(const QString& what, QStringList shown, QStringList expected) {
    shown.sort();
    expected.sort();
    Expect(what, shown.join(", "), expected.join(", "));
}

QStringList Numbers(const std::vector<int>& numbers) {
    QStringList words;
    for (const int number : numbers) words << QString::number(number);
    return words;
}

// What stands on the board

template <typename Condition>
int Count(const Game& game, Condition isIt) {
    return static_cast<int>(
        std::ranges::count_if(game.Map.HexesInPlay, [&](int id) { return isIt(game.Map.Hexes[id]); }));
}

/// The lost planet's mine is none of those that a player has.
int CountBuilt(const Game& game, const Guid& player, Structure building) {
    return Count(game, [&](const Hex& hex) {
        const bool isOwn = hex.PrimaryOwner == player && hex.Structure == building && hex.Planet != PlanetType::Lost;
        return isOwn || (building == Structure::Mine && hex.SecondaryOwner == player);
    });
}

// A player's board

void CheckStocks(const QQuickItem& panel, const Game& game, const Player& player) {
    using enum Resource;
    std::map<QString, QString> amounts;
    QStringList research;
    for (const QQuickItem* amount : PartsWith(panel, "numberFirst")) {
        const QString sign = amount->property("sign").toString();
        const QString number = amount->property("number").toString();
        // What is in stock stands above prices and gains.
        amounts.emplace(sign, number);
        if (sign.startsWith("track-") && research.size() < +ResearchArea::COUNT) research << number;
    }
    Expect("The board's points", amounts["points"].toInt(),
           game.MetaGameInfos.GameEnded ? player.ScoreDetail.TotalScore : static_cast<int>(player.Score));
    for (const auto& [sign, resource] :
         {std::pair("credits", Credits), {"ore", Ore}, {"knowledge", Knowledge}, {"qic", QIC}}) {
        Expect(QString("The board's ") + sign, amounts[sign], QString::number(player.Resources[resource]));
    }
    Expect("The board's research", research.join(' '),
           Numbers({player.ResearchLevels.begin(), player.ResearchLevels.end()}).join(' '));
    Expect("The board's power", NumbersIn(*PartsWith(panel, "bowlWidth").at(0)).join(' '),
           Numbers({player.Resources[Power1], player.Resources[Power2], player.Resources[Power3]}).join(' '));
}

void CheckFactionBoard(const QQuickItem& panel, const Game& game, const Player& player) {
    CheckStocks(panel, game, player);
    for (int building = 0; building < +Structure::COUNT; building++) {
        const std::vector<const QQuickItem*> places =
            PartsWith(Part(panel, QString("Buildings%1").arg(building)), "built");
        const auto built =
            std::ranges::count_if(places, [](const QQuickItem* place) { return place->property("built").toBool(); });
        const auto kind = static_cast<Structure>(building);
        Expect("The board's number of " + QString::fromStdString(NameOf(kind)), static_cast<int>(built),
               CountBuilt(game, player.Id, kind));
    }
    const int satellites = Count(game, [&](const Hex& hex) {
        const bool isStation = hex.HasSpaceStation && hex.PrimaryOwner == player.Id;
        return hex.Planet == PlanetType::None && !isStation && Contains(hex.InFederations, player.Id);
    });
    const QStringList texts = TextsIn(panel);
    for (const QString& fact : {Translate("Factions/Range").arg(player.BasicRange),
                                Translate("Factions/StepCost").arg(player.TerraformingStepCost),
                                Translate("Factions/SatellitesLeft").arg(MapController::MaxSatellites - satellites)}) {
        if (!texts.contains(fact)) throw DeadEnd("The board doesn't say " + fact.toStdString());
    }

    QStringList tokens;
    for (const QQuickItem* token : PartsWith(panel, "green"))
        tokens << token->property("token").toString() + token->property("green").toString();
    QStringList ownTokens;
    for (std::size_t i = 0; i < player.FederationTileIds.size(); i++)
        ownTokens << QString::number(player.FederationTileIds[i]) + (player.FederationsGreen.at(i) ? "true" : "false");
    ExpectSame("The board's federation tokens", tokens, ownTokens);

    QStringList tiles;
    for (const QQuickItem* tile : PartsWith(panel, "advanced"))
        tiles << (tile->property("advanced").toBool() ? "advanced " : "") + tile->property("tile").toString();
    QStringList ownTiles;
    for (const int tile : player.AdvancedTechTileIds) ownTiles << QString("advanced %1").arg(tile);
    for (std::size_t i = 0; i < player.StandardTechTileIds.size(); i++)
        if (!player.StandardTechTileCovered.at(i)) ownTiles << QString::number(player.StandardTechTileIds[i]);
    ExpectSame("The board's tech tiles", tiles, ownTiles);
}

// Research

void CheckResearch(const QQuickItem& panel, const Game& game, const Player&) {
    const auto holdersOf = [&](int tile) {
        QStringList homes;
        for (const auto& [id, player] : game.Players)
            if (Contains(player.StandardTechTileIds, tile)) homes << HomeOf(player);
        return homes;
    };
    const auto checkTile = [&](const QString& name, int tile, bool isAdvanced) {
        const QQuickItem& item = Part(panel, name);
        Expect(name, item.isVisible() ? item.property("tile").toInt() : -1, tile);
        if (!isAdvanced) ExpectSame("Who holds " + name, PlanetsIn(item), holdersOf(tile));
    };
    for (int track = 0; track < +ResearchArea::COUNT; track++) {
        const auto area = static_cast<ResearchArea>(track);
        const QQuickItem& row = Part(panel, QString("ResearchRow%1").arg(track));
        const double step = row.property("cellWidth").toDouble() + row.property("spacing").toDouble();
        QStringList balls;
        for (const QQuickItem* ball : PartsWith(row, "known"))
            balls << QString("%1 at %2").arg(ball->property("kind").toInt()).arg(static_cast<int>(ball->x() / step));
        QStringList levels;
        for (const auto& [id, player] : game.Players)
            levels << QString("%1 at %2").arg(HomeOf(player)).arg(player.ResearchLevels[area]);
        ExpectSame(row.objectName(), balls, levels);
        checkTile(QString("Tile%1").arg(track), game.StandardTechsOnResearchAreas[area], false);
        checkTile(QString("AdvancedTile%1").arg(track), game.AdvancedTechsOnResearchAreas[area], true);
    }
    for (std::size_t i = 0; i < game.StandardTechsOnFreeAreas.size(); i++)
        checkTile(QString("FreeTile%1").arg(i), game.StandardTechsOnFreeAreas.at(i), false);
    QStringList tokens;
    for (const QQuickItem* token : PartsWith(panel, "green")) tokens << token->property("token").toString();
    const int token = game.TerraformingFederation;
    ExpectSame("The token on the terraforming track", tokens, token < 0 ? QStringList() : Numbers({token}));
}

// Rounds

void CheckRounds(const QQuickItem& panel, const Game& game, const Player&) {
    for (const QQuickItem* booster : PartsWith(panel, "booster")) {
        const auto own = std::ranges::find(game.RoundBoosters, booster->property("booster").toInt(), &RoundBooster::Id);
        if (own == game.RoundBoosters.end()) throw DeadEnd("There is no " + booster->objectName().toStdString());
        const Player* owner = game.Players.Find(own->Owner);
        ExpectSame("Who has " + booster->objectName(), PlanetsIn(*booster),
                   owner ? QStringList(HomeOf(*owner)) : QStringList());
    }

    Game ended(game, false, false);
    for (int scoring = 0; scoring < 2; scoring++) {
        GameLogicController::CalculateEndBonuses(ended, scoring);
        QStringList shown;
        for (const QQuickItem* place : PartsWith(Part(panel, QString("FinalScoring%1").arg(scoring + 1)), "content")) {
            const QStringList planet = PlanetsIn(*place);
            if (planet.join("").toInt() >= 0 && !planet.isEmpty())
                shown << planet[0] + ": " + TextsIn(*place).join(' ');
        }
        QStringList expected;
        for (const auto& [id, player] : ended.Players)
            expected << QString("%1: %2 +%3")
                            .arg(HomeOf(player))
                            .arg(std::abs(player.currentEndScoringValues.at(scoring)))
                            .arg(player.ScoreDetail.EndBonusScores.at(scoring));
        ExpectSame(QString("Final scoring %1").arg(scoring + 1), shown, expected);
    }

    const std::vector<const QQuickItem*> rows = PartsWith(panel, "counts");
    for (std::size_t seat = 0; seat < game.PlayerGuidsSorted.size(); seat++) {
        const Guid& id = game.PlayerGuidsSorted[seat];
        std::vector<int> numbers;
        for (int kind = 0; kind < +Structure::COUNT; kind++)
            numbers.push_back(CountBuilt(game, id, static_cast<Structure>(kind)));
        numbers.push_back(Count(game, [&](const Hex& hex) { return hex.HasVessaformer && hex.PrimaryOwner == id; }));
        for (int kind = 0; kind < +PlanetType::COUNT; kind++) {
            numbers.push_back(Count(game, [&](const Hex& hex) {
                return +hex.Planet == kind && hex.PrimaryOwner == id && hex.Structure != Structure::None;
            }));
        }
        const QStringList row = TextsIn(*rows.at(seat));
        Expect("What " + row.value(0) + " has built and settled", row.mid(1).replaceInStrings("–", "0").join(' '),
               Numbers(numbers).join(' '));
    }
}

// Federations

void CheckFederations(const QQuickItem& panel, const Game& game, const Player&) {
    CheckBoard(dynamic_cast<const BoardView&>(Part(panel, "FederationMap")).Manager()->Look(), game);
    for (const QQuickItem* token : PartsWith(panel, "green")) {
        Expect("What is left of " + token->objectName(), TextsIn(*token->parentItem()).last(),
               QString("%1×").arg(game.FederationTilesLeft.at(token->property("token").toInt())));
    }
}

// What can be done once a round

void CheckActions(const QQuickItem& panel, const Game& game, const Player&) {
    const auto check = [&](const ActionPtr& action, const QString& seat, const Player* user) {
        const QString name = TurnActions::TermOf(action) + seat;
        Expect("Who has used " + name, PlanetsIn(Part(panel, name)).join(' '), user ? HomeOf(*user) : QString());
    };
    for (const auto& actions : {game.PowerActions, game.QICActions})
        for (const auto& action : actions)
            check(action, "", action->Exhausted ? game.Players.Find(action->ExhaustedPlayer) : nullptr);
    for (std::size_t seat = 0; seat < game.PlayerGuidsSorted.size(); seat++) {
        const Player& player = game.Players[game.PlayerGuidsSorted[seat]];
        for (const ActionPtr& action : TurnActions::SpecialActions(player))
            check(action, QString::number(seat), action->Exhausted ? &player : nullptr);
    }
}

void CheckExchanges(const QQuickItem& panel, const Game& game, const Player& player) {
    for (const QQuickItem* cell : PartsWith(panel, "offer")) {
        const QString name = cell->objectName();
        const auto exchange = FromName<Enumerated>(name.startsWith("Burn") ? "PlayerBurn" : name.toStdString());
        // Some factions have their own, which are answered in other ways.
        if (!exchange) continue;
        const bool isPossible = Try(game, player.Id, *exchange) != nullptr;
        Expect(name, cell->property("off").toBool() ? "impossible" : "possible",
               isPossible ? "possible" : "impossible");
    }
}

// The ranking

void CheckRanking(const QQuickItem& panel, const Game& game, const Player&) {
    Game ended(game, false, false);
    for (int scoring = 0; scoring < 2; scoring++) GameLogicController::CalculateEndBonuses(ended, scoring);
    GameLogicController::CalculateResearchBonuses(ended);
    GameLogicController::CalculateResourceBonuses(ended);
    std::map<QString, int> totals;
    for (auto& [id, player] : ended.Players) {
        player.ScorePlayer();
        totals[HomeOf(player)] = player.ScoreDetail.TotalScore;
    }
    int before = std::numeric_limits<int>::max();
    for (int column = 0; column < static_cast<int>(totals.size()); column++) {
        const QQuickItem& ball = Part(panel, QString("Ranked%1").arg(column));
        const QString home = PlanetsIn(ball).join("");
        const int total = TextsIn(*ball.parentItem()).last().toInt();
        Expect(QString("Place %1").arg(column + 1), total, totals[home]);
        if (total > before) throw DeadEnd("The ranking doesn't begin with the best");
        before = total;
        int sum = 0;
        for (int category = 0; const QQuickItem* row = PartOf(panel, QString("Category%1").arg(category)); category++)
            sum += TextsIn(*row).value(column + 1).replace("−", "-").toInt();
        Expect(QString("The sum of column %1").arg(column + 1), sum, total);
    }
}

}  // namespace

std::vector<PanelToRead> PanelsOf(GameRoom& room) {
    return {{"a player's board", &room.FactionBoard, CheckFactionBoard},
            {"research", &room.Research, CheckResearch},
            {"the rounds", &room.Rounds, CheckRounds},
            {"the federations", &room.Federations, CheckFederations},
            {"the actions", &room.SharedActions, CheckActions},
            {"the exchanges", &room.Exchange, CheckExchanges},
            {"the ranking", &room.Scores, CheckRanking}};
}

}  // namespace ulvar
