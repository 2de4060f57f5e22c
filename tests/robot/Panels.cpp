/*
 * Compares what the interface shows with the state of a Game, counted afresh from its hexes,
 * players and supplies. PanelsOf pairs each panel of a GameRoom with the check that reads it, and
 * CheckSurroundings runs the checks for what stands around the board. A check finds items by name
 * or by a property, turns them into texts or numbers, builds the same from the Game and hands both
 * to Expect or ExpectSame; where a part or fact is missing it throws a DeadEnd itself. What
 * depends on the end of the game is read from a copy made by IfItEndedNow, so the Game being
 * checked stays as it is.
 */
#include "tests/robot/Panels.h"

#include "client/board/BoardView.h"
#include "client/core/Texts.h"
#include "client/game/actions/TurnActions.h"
#include "client/ports/foundation/Widgets.h"
#include "client/program/Program.h"
#include "rules/actions/FinalScoring.h"
#include "rules/board/Federations.h"
#include "tests/robot/Agreement.h"
#include "tests/robot/Shopper.h"

#include <algorithm>
#include <array>

namespace ulvar {

namespace {

// Turns a missing part into a DeadEnd that names it, so callers can use the reference without a
// test. Loops that run until there are no more parts call PartOf itself, because there null is the
// normal end.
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

// The same form that PlanetsIn reads from the screen, a planet's number as text, so the two
// compare directly.
QString HomeOf(const Player& player) { return QString::number(+player.HomePlanet); }

/// In any order.
void ExpectSame(const QString& what, QStringList shown, QStringList expected) {
    // The order is that of texts, where "10" comes before "2". That does no harm, since both lists
    // are sorted alike and are the function's own copies.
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
    // HexesInPlay holds ids, which are the indices into Hexes; hexes outside that list are not
    // counted.
    return static_cast<int>(
        std::ranges::count_if(game.Map.HexesInPlay, [&](int id) { return isIt(game.Map.Hexes[id]); }));
}

/// The lost planet's mine is none of those that a player has.
int CountBuilt(const Game& game, const Guid& player, Structure building) {
    // One hex can count for two players. If the first owner has some other building there and a
    // second owner shares the hex, it counts once as that building for the first and once as a
    // mine for the second.
    return Count(game, [&](const Hex& hex) {
        const bool isOwn = hex.PrimaryOwner == player && hex.Structure == building && hex.Planet != PlanetType::Lost;
        return isOwn || (building == Structure::Mine && hex.SecondaryOwner == player);
    });
}

// A player's board

void CheckStocks(const QQuickItem& panel, const Game& game, const Player& player) {
    using enum Resource;
    // Filled with emplace, which keeps the first number found for a sign. If "ore" comes with 4
    // and later with 2, the 4 stays; plain assignment would let the last price win.
    std::map<QString, QString> amounts;
    QStringList research;
    for (const QQuickItem* amount : PartsWith(panel, "numberFirst")) {
        const QString sign = amount->property("sign").toString();
        const QString number = amount->property("number").toString();
        // What is in stock stands above prices and gains.
        amounts.emplace(sign, number);
        // Only the first COUNT track signs are taken, in the order in which they are found. They
        // are compared unsorted, so that order has to be the order of ResearchLevels.
        if (sign.startsWith("track-") && research.size() < +ResearchArea::COUNT) research << number;
    }
    // Once the game has ended the board shows the total with all bonuses, before that the running
    // score.
    Expect("The board's points", amounts["points"].toInt(),
           game.MetaGameInfos.GameEnded ? player.ScoreDetail.TotalScore : static_cast<int>(player.Score));
    // Compared as texts, so that a sign that isn't shown at all, which reads as empty, doesn't
    // pass for 0.
    for (const auto& [sign, resource] :
         {std::pair("credits", Credits), {"ore", Ore}, {"knowledge", Knowledge}, {"qic", QIC}}) {
        Expect(QString("The board's ") + sign, amounts[sign], QString::number(player.Resources[resource]));
    }
    Expect("The board's research", research.join(' '),
           Numbers({player.ResearchLevels.begin(), player.ResearchLevels.end()}).join(' '));
    // The first part with a bowlWidth has to contain all three numbers, in the order Power1,
    // Power2, Power3.
    Expect("The board's power", NumbersIn(*PartsWith(panel, "bowlWidth").at(0)).join(' '),
           Numbers({player.Resources[Power1], player.Resources[Power2], player.Resources[Power3]}).join(' '));
}

void CheckFactionBoard(const QQuickItem& panel, const Game& game, const Player& player) {
    CheckStocks(panel, game, player);
    // Every value below COUNT needs its own part, for example Buildings0, or Part throws. Places
    // that are still free carry the property too, with false, so it is the true ones that are
    // counted.
    for (int building = 0; building < +Structure::COUNT; building++) {
        const std::vector<const QQuickItem*> places =
            PartsWith(Part(panel, QString("Buildings%1").arg(building)), "built");
        const auto built =
            std::ranges::count_if(places, [](const QQuickItem* place) { return place->property("built").toBool(); });
        const auto kind = static_cast<Structure>(building);
        Expect("The board's number of " + QString::fromStdString(NameOf(kind)), static_cast<int>(built),
               CountBuilt(game, player.Id, kind));
    }
    // A satellite has no record of its own: it is a hex without a planet that belongs to one of
    // the player's federations, unless the player's own space station is there. A federation over
    // two planets, one own station and three empty hexes gives 3, and the board must then say
    // MaxSatellites - 3.
    const int satellites = Count(game, [&](const Hex& hex) {
        const bool isStation = hex.HasSpaceStation && hex.PrimaryOwner == player.Id;
        return hex.Planet == PlanetType::None && !isStation && Contains(hex.InFederations, player.Id);
    });
    const QStringList texts = TextsIn(panel);
    // The list's contains compares whole entries, so each fact has to stand as a text of its own
    // and not inside a longer one.
    for (const QString& fact : {Translate("Factions/Range").arg(player.BasicRange),
                                Translate("Factions/StepCost").arg(player.TerraformingStepCost),
                                Translate("Factions/SatellitesLeft").arg(MapController::MaxSatellites - satellites)}) {
        if (!texts.contains(fact)) throw DeadEnd("The board doesn't say " + fact.toStdString());
    }

    // Number and state are joined, so a token that is shown with the wrong side fails as well.
    // Token 3 that is still green reads "3true", after its use "3false". FederationsGreen runs
    // parallel to FederationTileIds.
    QStringList tokens;
    for (const QQuickItem* token : PartsWith(panel, "green"))
        tokens << token->property("token").toString() + token->property("green").toString();
    QStringList ownTokens;
    for (std::size_t i = 0; i < player.FederationTileIds.size(); i++)
        ownTokens << QString::number(player.FederationTileIds[i]) + (player.FederationsGreen.at(i) ? "true" : "false");
    ExpectSame("The board's federation tokens", tokens, ownTokens);

    // A covered standard tile is expected to be gone from the board. With standard tiles 2 and 5,
    // of which 5 is covered, and advanced tile 7, the board must show "2" and "advanced 7".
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

QStringList HoldersOf(const Game& game, int tile) {
    // Covered tiles count too: StandardTechTileIds keeps them, and only the parallel list of flags
    // tells that they are covered.
    QStringList homes;
    for (const auto& [id, player] : game.Players)
        if (Contains(player.StandardTechTileIds, tile)) homes << HomeOf(player);
    return homes;
}

/// Everybody's ball lies on that player's level.
void CheckTrack(const QQuickItem& row, int track, const Game& game) {
    // The level is worked out from the place of the ball's middle. With cells 40 wide and a
    // spacing of 4 a step is 44; a ball at x 90 that is 20 wide has its middle at 100, and 100 /
    // 44 cut to a whole number is level 2. Since x counts from the ball's parent, that parent has
    // to begin where the cells begin.
    const double step = row.property("cellWidth").toDouble() + row.property("spacing").toDouble();
    QStringList balls;
    for (const QQuickItem* ball : PartsWith(row, "known"))
        balls << QString("%1 at %2")
                     .arg(ball->property("kind").toInt())
                     .arg(static_cast<int>((ball->x() + ball->width() / 2) / step));
    QStringList levels;
    for (const auto& [id, player] : game.Players)
        levels << QString("%1 at %2").arg(HomeOf(player)).arg(player.ResearchLevels[track]);
    ExpectSame(QString("Track %1").arg(track), balls, levels);
}

// The player is unused, as the research panel shows the same for everybody. Standard tiles are
// also checked for their holders, advanced ones for their number alone.
void CheckResearch(const QQuickItem& panel, const Game& game, const Player&) {
    const auto checkTile = [&](const QString& name, int tile, bool isAdvanced) {
        const QQuickItem& item = Part(panel, name);
        // A hidden tile reads as -1, so it passes only where the game has -1 in that place.
        // isVisible() is also false if an ancestor is hidden, so the panel has to be open when
        // this runs.
        Expect(name, item.isVisible() ? item.property("tile").toInt() : -1, tile);
        if (!isAdvanced) ExpectSame("Who holds " + name, PlanetsIn(item), HoldersOf(game, tile));
    };
    for (int track = 0; track < +ResearchArea::COUNT; track++) {
        CheckTrack(Part(panel, QString("ResearchRow%1").arg(track)), track, game);
        checkTile(QString("Tile%1").arg(track), game.StandardTechsOnResearchAreas[track], false);
        checkTile(QString("AdvancedTile%1").arg(track), game.AdvancedTechsOnResearchAreas[track], true);
    }
    for (std::size_t i = 0; i < game.StandardTechsOnFreeAreas.size(); i++)
        checkTile(QString("FreeTile%1").arg(i), game.StandardTechsOnFreeAreas.at(i), false);
    QStringList tokens;
    for (const QQuickItem* token : PartsWith(panel, "green")) tokens << token->property("token").toString();
    // A negative number means that no token lies there, and then none may be shown.
    const int token = game.TerraformingFederation;
    ExpectSame("The token on the terraforming track", tokens, token < 0 ? QStringList() : Numbers({token}));
}

// Rounds

Game IfItEndedNow(const Game& game) {
    // Calculating the bonuses writes into the players, so it is done on a copy. Afterwards each
    // player there has a value and a bonus for both final scorings.
    Game ended(game, false, false);
    for (int scoring = 0; scoring < 2; scoring++) GameLogicController::CalculateEndBonuses(ended, scoring);
    return ended;
}

void CheckFinalScoring(const QQuickItem& card, const Game& ended, int scoring, bool hasPoints) {
    QStringList shown;
    for (const QQuickItem* place : PartsWith(card, "content")) {
        const QStringList planet = PlanetsIn(*place);
        // Places with a negative planet belong to none of the game's players and are left out.
        // Empty text would read as 0 and pass the first test, hence the second one.
        if (planet.join("").toInt() >= 0 && !planet.isEmpty()) shown << planet[0] + ": " + TextsIn(*place).join(' ');
    }
    QStringList expected;
    for (const auto& [id, player] : ended.Players) {
        // The sign of the stored value is not shown, so it is dropped. Home planet 3 with a value
        // of -7 and a bonus of 12 gives "3: 7 +12", or "3: 7" where the points are left out.
        QString place = QString("%1: %2").arg(HomeOf(player)).arg(std::abs(player.currentEndScoringValues.at(scoring)));
        if (hasPoints) place += QString(" +%1").arg(player.ScoreDetail.EndBonusScores.at(scoring));
        expected << place;
    }
    ExpectSame(QString("Final scoring %1").arg(scoring + 1), shown, expected);
}

void CheckRounds(const QQuickItem& panel, const Game& game, const Player&) {
    for (const QQuickItem* booster : PartsWith(panel, "booster")) {
        const auto own = std::ranges::find(game.RoundBoosters, booster->property("booster").toInt(), &RoundBooster::Id);
        if (own == game.RoundBoosters.end()) throw DeadEnd("There is no " + booster->objectName().toStdString());
        // Without an owner Find gives null, and then no planet may be seen on the booster.
        const Player* owner = game.Players.Find(own->Owner);
        ExpectSame("Who has " + booster->objectName(), PlanetsIn(*booster),
                   owner ? QStringList(HomeOf(*owner)) : QStringList());
    }

    const Game ended = IfItEndedNow(game);
    for (int scoring = 0; scoring < 2; scoring++)
        CheckFinalScoring(Part(panel, QString("FinalScoring%1").arg(scoring + 1)), ended, scoring, true);

    // The rows are matched by position: the row at index 0 belongs to the first of
    // PlayerGuidsSorted. The numbers below are collected in the order of the columns, first the
    // structures, then Vessaformer, then the planet types, and have to stay in it.
    const std::vector<const QQuickItem*> rows = PartsWith(panel, "counts");
    for (std::size_t seat = 0; seat < game.PlayerGuidsSorted.size(); seat++) {
        const Guid& id = game.PlayerGuidsSorted[seat];
        std::vector<int> numbers;
        for (int kind = 0; kind < +Structure::COUNT; kind++)
            numbers.push_back(CountBuilt(game, id, static_cast<Structure>(kind)));
        numbers.push_back(game.Players[id].Resources[Resource::Vessaformer]);
        for (int kind = 0; kind < +PlanetType::COUNT; kind++) {
            // Only the first owner counts here, unlike in CountBuilt, and the lost planet is not
            // left out.
            numbers.push_back(Count(game, [&](const Hex& hex) {
                return +hex.Planet == kind && hex.PrimaryOwner == id && hex.Structure != Structure::None;
            }));
        }
        const QStringList row = TextsIn(*rows.at(seat));
        // The first text of a row is its title and is cut off. A dash stands for nothing, so "–",
        // "2", "–" is compared as "0 2 0".
        Expect("What " + row.value(0) + " has built and settled", row.mid(1).replaceInStrings("–", "0").join(' '),
               Numbers(numbers).join(' '));
    }
}

// Federations

void CheckFederations(const QQuickItem& panel, const Game& game, const Player&) {
    // A cast of a reference throws std::bad_cast if the part is no BoardView, so there is no null
    // to test for.
    CheckBoard(dynamic_cast<const BoardView&>(Part(panel, "FederationMap")).Manager()->Look(), game);
    for (const QQuickItem* token : PartsWith(panel, "green")) {
        const auto kind = token->property("token").toUInt();
        // One faction's own token is in no supply.
        const int left = kind < game.FederationTilesLeft.size() ? game.FederationTilesLeft[kind] : 0;
        // The count stands beside the token, under the same parent, and is known by its "×". With
        // three left it must be "3×"; with none left there may be no such text at all.
        const QStringList texts = TextsIn(*token->parentItem()).filter("×");
        Expect("What is left of " + token->objectName(), texts.join(' '), left > 0 ? QString("%1×").arg(left) : "");
    }
}

// What can be done once a round

void CheckUser(const QQuickItem& item, const Game& game, const ActionPtr& action, const Player* owner = nullptr) {
    // An action that is not exhausted has no user, whatever ExhaustedPlayer says. With an owner
    // given, as for special actions, only that player can be the user.
    const Player* user = !action->Exhausted ? nullptr : owner ? owner : game.Players.Find(action->ExhaustedPlayer);
    Expect("Who has used " + item.objectName(), PlanetsIn(item).join(' '), user ? HomeOf(*user) : QString());
}

void CheckActions(const QQuickItem& panel, const Game& game, const Player&) {
    for (const auto& actions : {game.PowerActions, game.QICActions})
        for (const auto& action : actions) CheckUser(Part(panel, TurnActions::TermOf(action)), game, action);
    for (std::size_t seat = 0; seat < game.PlayerGuidsSorted.size(); seat++) {
        const Player& player = game.Players[game.PlayerGuidsSorted[seat]];
        // Several players may have an action with the same term, so the seat is added to the name
        // to tell their parts apart.
        for (const ActionPtr& action : TurnActions::SpecialActions(player))
            CheckUser(Part(panel, TurnActions::TermOf(action) + QString::number(seat)), game, action, &player);
    }
}

/// Nobody is offered what there is no room for.
bool BringsAnything(const Player& before, const Player& after) {
    using enum Resource;
    // Power is summed over the three bowls, so that merely moving it is no gain: from 2, 3, 1 to
    // 1, 4, 1 the sum stays 6, while a new token makes it 7.
    const auto tokens = [](const Player& player) {
        return player.Resources[Power1] + player.Resources[Power2] + player.Resources[Power3];
    };
    const auto hasCome = [&](Resource resource) { return after.Resources[resource] > before.Resources[resource]; };
    return std::ranges::any_of(std::array{Credits, Ore, Knowledge, QIC}, hasCome) || tokens(after) > tokens(before);
}

void CheckExchanges(const QQuickItem& panel, const Game& game, const Player& player) {
    for (const QQuickItem* cell : PartsWith(panel, "offer")) {
        const QString name = cell->objectName();
        // All names that begin with "Burn" stand for the one action PlayerBurn; the others have to
        // be the names of Enumerated values themselves.
        const auto exchange = FromName<Enumerated>(name.startsWith("Burn") ? "PlayerBurn" : name.toStdString());
        // Some factions have their own, which are answered in other ways.
        if (!exchange) continue;
        const auto after = Try(game, player.Id, *exchange);
        // Whether an exchange is possible is found by trying it, not by looking at prices. Burning
        // needs no more than that the try succeeds. The others must also raise a stock: if ore is
        // 15 before and after and nothing else has grown, the cell has to be off.
        const bool isPossible =
            after && (*exchange == Enumerated::PlayerBurn || BringsAnything(player, after->Players[player.Id]));
        Expect(name, cell->property("off").toBool() ? "impossible" : "possible",
               isPossible ? "possible" : "impossible");
    }
}

// The ranking

void CheckRanking(const QQuickItem& panel, const Game& game, const Player&) {
    // The order matters: all bonuses have to be in before ScorePlayer, because the total is read
    // straight after it.
    Game ended = IfItEndedNow(game);
    GameLogicController::CalculateResearchBonuses(ended);
    GameLogicController::CalculateResourceBonuses(ended);
    std::map<QString, int> totals;
    for (auto& [id, player] : ended.Players) {
        player.ScorePlayer();
        totals[HomeOf(player)] = player.ScoreDetail.TotalScore;
    }
    // Starts so high that the first place can't fail. Equal totals may follow each other, so 120,
    // 120, 95 passes, while 95 before 120 throws.
    int before = std::numeric_limits<int>::max();
    for (int column = 0; column < static_cast<int>(totals.size()); column++) {
        const QQuickItem& ball = Part(panel, QString("Ranked%1").arg(column));
        const QString home = PlanetsIn(ball).join("");
        const int total = TextsIn(*ball.parentItem()).last().toInt();
        Expect(QString("Place %1").arg(column + 1), total, totals[home]);
        if (total > before) throw DeadEnd("The ranking doesn't begin with the best");
        before = total;
        int sum = 0;
        // Runs until a number has no row, so the categories have to be numbered without a gap. The
        // first text of a row is its title, hence column + 1. The typographic minus is replaced
        // because toInt can't read it: 80, 18 and "−4" then add up to 94.
        for (int category = 0; const QQuickItem* row = PartOf(panel, QString("Category%1").arg(category)); category++)
            sum += TextsIn(*row).value(column + 1).replace("−", "-").toInt();
        Expect(QString("The sum of column %1").arg(column + 1), sum, total);
    }
}

// Around the board

void CheckRoundBar(const QQuickItem& bar, const Game& game, bool isSmall) {
    const int round = game.CurrentRoundIndex + 1;
    Expect("The round", TextsIn(Part(bar, "round")).join(' '),
           isSmall ? QString::number(round) : Translate("Specific/RoundNumber").arg(round));
    for (int number = 1; const QQuickItem* tile : PartsWith(bar, "scoring")) {
        // RoundScorings holds indices into AllRoundScorings. If round 2 has scoring 5 and that is
        // worth 3 points, the tile must show "2 3", or just "3" on a small screen; if it is worth
        // 1, it shows "2", or nothing on a small screen.
        const int scoring = game.RoundScorings.at(static_cast<std::size_t>(number) - 1);
        const int points = game.AllRoundScorings.at(static_cast<std::size_t>(scoring))->ScoreAmount;
        // A single point goes without saying.
        std::vector<int> numbers;
        if (!isSmall) numbers.push_back(number);
        if (points != 1) numbers.push_back(points);
        Expect(QString("What round %1 rewards").arg(number++), NumbersIn(*tile).join(' '), Numbers(numbers).join(' '));
    }
}

/// Phones show the tracks alone.
void CheckResearchPart(const QQuickItem& part, const Game& game, bool isSmall) {
    // Rows carry no number here, so they have to come in the order of the tracks.
    for (int track = 0; const QQuickItem* row : PartsWith(part, "bare")) CheckTrack(*row, track++, game);
    if (isSmall) return;
    QStringList shown;
    for (const QQuickItem* tile : PartsWith(part, "holders")) {
        QStringList homes = PlanetsIn(*tile);
        homes.sort();
        shown << (tile->property("advanced").toBool() ? "advanced " : "tile ") + tile->property("tile").toString() +
                     " of " + homes.join(' ');
    }
    QStringList expected;
    // Builds the same text as the loop above, with sorted holders. The tiles themselves are
    // compared in order: for each track the standard tile, then the advanced one if there is any,
    // and the free tiles last.
    const auto add = [&](int tile) {
        QStringList homes = HoldersOf(game, tile);
        homes.sort();
        if (tile >= 0) expected << QString("tile %1 of %2").arg(tile).arg(homes.join(' '));
    };
    for (int track = 0; track < +ResearchArea::COUNT; track++) {
        add(game.StandardTechsOnResearchAreas[track]);
        const int advanced = game.AdvancedTechsOnResearchAreas[track];
        // Ends with a blank because nobody may be seen as a holder of an advanced tile, and
        // joining no homes leaves just that.
        if (advanced >= 0) expected << QString("advanced %1 of ").arg(advanced);
    }
    for (const int tile : game.StandardTechsOnFreeAreas) add(tile);
    Expect("The tech tiles", shown.join(", "), expected.join(", "));
}

/// What a player's strip says besides stocks, where there is room for it.
void CheckTraits(const QQuickItem& strip, const Player& player) {
    std::map<QString, QString> traits;
    for (const QQuickItem* amount : PartsWith(strip, "numberFirst"))
        traits.emplace(amount->property("sign").toString(), amount->property("number").toString());
    Expect(strip.objectName() + "'s range", traits["range"].toInt(), player.BasicRange);
    Expect(strip.objectName() + "'s price of a step", traits["terraform-step"].toInt(), player.TerraformingStepCost);
    // Whoever sits at the device still ends the turn.
    const bool hasPassed = TextsIn(strip).contains(Translate("Players/Passed"));
    if (player.IsAI)
        Expect(strip.objectName() + "'s player", hasPassed ? "out" : "playing", player.HasPassed ? "out" : "playing");
}

void CheckFreeBoosters(const QQuickItem& part, const Game& game) {
    QStringList shown;
    for (const QQuickItem* booster : PartsWith(part, "booster")) shown << booster->property("booster").toString();
    QStringList expected;
    // A booster with an empty owner is free; CheckRounds looks at the taken ones as well.
    for (const RoundBooster& booster : game.RoundBoosters)
        if (booster.Owner.IsEmpty()) expected << QString::number(booster.Id);
    ExpectSame("The free boosters", shown, expected);
}

}  // namespace

// Without the desktop view less is compared: no traits on the strips, no tech tiles, no points at
// the final scorings, and a shorter round bar.
void CheckSurroundings(Robot& robot, const Game& game) {
    const bool isSmall = !ports::DesktopViewManager::Instance().DesktopViewEnabled();
    CheckStrips(robot);
    // Strips are numbered by seat, which is the position in PlayerGuidsSorted.
    for (int seat = 0; const Guid& id : game.PlayerGuidsSorted) {
        const QQuickItem& strip = robot.Find(QString("Strip%1").arg(seat++));
        if (!isSmall) CheckTraits(strip, game.Players[id]);
    }
    CheckBoard(robot.Behind().Board.Map.Look(), game);
    CheckRoundBar(robot.Find("RoundBar"), game, isSmall);
    CheckResearchPart(robot.Find("ResearchPart"), game, isSmall);
    CheckFreeBoosters(robot.Find("FreeBoosters"), game);
    for (const auto& actions : {game.PowerActions, game.QICActions})
        for (const auto& action : actions) CheckUser(robot.Find("Shared" + TurnActions::TermOf(action)), game, action);
    // One copy serves all the cards. They are matched by position, so they have to come in the
    // order of the scorings.
    const Game ended = IfItEndedNow(game);
    for (int scoring = 0; const QQuickItem* card : PartsWith(robot.Find("FinalScoring"), "entry"))
        CheckFinalScoring(*card, ended, scoring++, !isSmall);
}

// The list points into the room, which therefore has to outlive it. The checks share one signature
// so that a caller can go through the list without knowing the panels; those that don't need the
// player ignore it.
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
