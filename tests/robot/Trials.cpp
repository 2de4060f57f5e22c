/*
 * Compares what the board shows about paying for hexes with what Shopper works out from the same
 * game. CheckRings presses each building button it can reach, compares the rings of all hexes in
 * play, and lets CheckBar click one payable hex to compare the prices in the bar. CheckTips points
 * at one building and at one place for a mine, and reads the tips. Both need a current game, and
 * draw their hexes from the caller's random numbers. What differs goes to Expect or is thrown as a
 * DeadEnd.
 */
#include "tests/robot/Trials.h"

#include "client/board/BoardView.h"
#include "client/core/Preferences.h"
#include "client/core/Texts.h"
#include "client/elements/PlayerNames.h"
#include "client/program/Program.h"
#include "client/stage/Surfaces.h"
#include "tests/robot/Agreement.h"
#include "tests/robot/Shopper.h"

#include <algorithm>

namespace ulvar {

namespace {

using enum Enumerated;

// A button by the name under which the robot finds it, with the actions it stands for. A hex is
// judged by all of these together, so one ring may stand for several possible buildings.
struct BoardButton {
    const char* Name;
    std::vector<Enumerated> Choices;
};

// Translates a ring into the terms of Shopper, so that both can be compared. A hex without an
// entry counts as Ring::None, and so as not payable; the same goes for any ring not named here.
Payable PayableBy(const Rings& rings, int hex) {
    const auto found = rings.find(hex);
    const Ring ring = found == rings.end() ? Ring::None : found->second;
    return ring == Ring::Exchange                      ? Payable::AfterExchange
           : ring == Ring::Open || ring == Ring::Asked ? Payable::AtOnce
                                                       : Payable::Not;
}

/// Some hex for which that is so, or -1.
template <typename Condition>
int AnyHex(const Game& game, std::minstd_rand& luck, Condition isIt) {
    // Shuffles a copy, so the order in the game stays as it is.
    std::vector<int> hexes = game.Map.HexesInPlay;
    std::ranges::shuffle(hexes, luck);
    const auto found = std::ranges::find_if(hexes, isIt);
    return found == hexes.end() ? -1 : *found;
}

/// Nothing when something lies over the hex.
std::optional<QPointF> PlaceOf(Robot& robot, int hex) {
    const auto& board = dynamic_cast<const BoardView&>(robot.Find("Board"));
    const QPointF place = board.mapToScene(board.placeOf(hex));
    return Surfaces(Scene::Instance().Window()).Gets(board, place) ? std::optional(place) : std::nullopt;
}

// Null means that the hex is covered and can't be tried, which callers pass over. A hex that can
// be pointed at but brings up no tip is a DeadEnd.
const QQuickItem* TipOf(Robot& robot, int hex) {
    const std::optional<QPointF> place = PlaceOf(robot, hex);
    if (!place) return nullptr;
    robot.PointAt(*place);
    if (!robot.WaitFor([&] { return robot.Sees("HexTip"); }, 2))
        throw DeadEnd("Nothing tells about hex " + std::to_string(hex));
    return &robot.Find("HexTip");
}

/// Without the Vessaformer, which comes back.
QString WordsFor(const QList<EffectPart>& price) {
    // The form has to match that of InWords, number before sign and commas between, because the
    // two are compared as text.
    QStringList words;
    for (const EffectPart& part : price)
        if (part.Sign != "vessaformer") words << part.Number + ' ' + part.Sign;
    return words.join(", ");
}

/// The prices that the bar names.
QStringList PricesIn(const ActionBarManager& bar) {
    QStringList prices;
    for (const BarButton& choice : bar.Choices())
        if (!choice.Price.isEmpty()) prices << WordsFor(choice.Price);
    return prices;
}

/// Chooses a hex that can be paid at once, and thinks better of it.
void CheckBar(Robot& robot, const Game& game, Shopper& shopper, const BoardButton& button, std::minstd_rand& luck) {
    const Rings rings = robot.Behind().Board.Map.GetRings();
    const int hex = AnyHex(game, luck, [&](int id) { return PayableBy(rings, id) == Payable::AtOnce; });
    const std::optional<QPointF> place = hex < 0 ? std::nullopt : PlaceOf(robot, hex);
    // Whoever is in a hurry would have paid already.
    if (!place || Prefs().GetInt("AutoConfirm", 0)) return;
    robot.Click(*place);
    // There may be special actions besides.
    const QStringList prices = PricesIn(robot.Behind().Game.Bar);
    // Each action is asked about alone, since a hex may be payable for one of them and not for
    // another. Prices in the bar that belong to none of them are let pass.
    for (const Enumerated choice : button.Choices) {
        if (shopper.HowToPay({choice}, hex) != Payable::AtOnce) continue;
        const QString price = InWords(shopper.PriceOf(choice, hex).value());
        if (!prices.contains(price)) Expect(QString("The price on hex %1").arg(hex), prices.join(" or "), price);
    }
    // Takes back the choice of the hex, so that nothing is built by this check.
    if (robot.Sees("Cancel")) robot.Click("Cancel");
}

}  // namespace

void CheckRings(Robot& robot, const Player& player, std::minstd_rand& luck) {
    const std::vector<BoardButton> buttons{
        {"Mine", {PlayerBuildMine}},
        {"Upgrade",
         {PlayerBuildTradingStation, PlayerBuildResearchLab, PlayerBuildPlanetaryInstitute, PlayerBuildAcademy}},
        {"VessaProject", {PlayerStartVessaProject}}};
    const auto game = robot.Behind().Services.Games.CurrentGame().Data;
    Shopper shopper(*game, player.Id);
    for (const BoardButton& button : buttons) {
        if (!robot.Reaches(button.Name)) continue;
        // Stays empty for a button that is off. Every hex then reads as not payable, so the loop
        // below also finds a button that is off although Shopper knows a hex to pay for.
        Rings rings;
        const bool isOff = robot.Find(button.Name).property("off").toBool();
        if (!isOff) {
            robot.Click(button.Name);
            // The first time, an explanation may lie over it.
            if (!robot.Reaches(button.Name)) return;
            rings = robot.Behind().Board.Map.GetRings();
        }
        for (const int hex : game->Map.HexesInPlay) {
            const Payable shown = PayableBy(rings, hex);
            const Payable payable = shopper.HowToPay(button.Choices, hex);
            if (shown == payable) continue;
            // Serves the message alone, and names the first action: for Upgrade that is the
            // trading station, even if another one caused the difference.
            const std::optional<Price> price = shopper.PriceOf(button.Choices[0], hex);
            Expect(QString("%1 on hex %2 for %3").arg(button.Name).arg(hex).arg(price ? InWords(*price) : "any price"),
                   InWords(shown), InWords(payable));
        }
        if (isOff) continue;
        CheckBar(robot, *game, shopper, button, luck);
        // A button that is still chosen is pressed again to let go of it, so that the next one
        // starts without a choice.
        if (robot.Find(button.Name).property("current").toBool()) robot.Click(button.Name);
    }
}

void CheckTips(Robot& robot, const Player& player, std::minstd_rand& luck) {
    const auto game = robot.Behind().Services.Games.CurrentGame().Data;
    // Buildings of all players count here, not just those of the given one.
    const int building =
        AnyHex(*game, luck, [&](int hex) { return game->Map.Hexes[hex].Structure != Structure::None; });
    if (const QQuickItem* tip = building < 0 ? nullptr : TipOf(robot, building)) {
        const Hex& hex = game->Map.Hexes[building];
        const QString text = TextsIn(*tip).join(' ');
        // The tip may say more than this, but the translated names of the structure and of its
        // owner's faction both have to be in it.
        for (const QString& word :
             {Translate("Structures/" + QString::fromStdString(NameOf(hex.Structure))),
              Translate("Factions/" + QString::fromStdString(NameOf(game->Players[hex.PrimaryOwner].Faction)))}) {
            if (!text.contains(word))
                throw DeadEnd("The tip says " + text.toStdString() + ", and not " + word.toStdString());
        }
    }
    const int site =
        AnyHex(*game, luck, [&](int hex) { return Try(*game, player.Id, PlayerBuildMine, {hex}) != nullptr; });
    // No possible place for a mine, or a covered one, skips this part without a complaint.
    if (const QQuickItem* tip = site < 0 ? nullptr : TipOf(robot, site)) {
        QStringList shown;
        // The price is put together from the number and sign of each amount in the tip, in the
        // order in which PartsWith returns them.
        for (const QQuickItem* amount : PartsWith(*tip, "numberFirst"))
            shown << amount->property("number").toString() + ' ' + amount->property("sign").toString();
        Expect("The price of a mine", shown.join(", "),
               InWords(Shopper(*game, player.Id).PriceOf(PlayerBuildMine, site).value()));
    }
    // Moves the pointer away from the hex just tried, towards the corner of the window.
    robot.PointAt({1, 1});
}

}  // namespace ulvar
