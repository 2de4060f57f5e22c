#include "tests/robot/Trials.h"

#include "client/board/BoardView.h"
#include "client/core/Texts.h"
#include "client/elements/PlayerNames.h"
#include "client/program/Program.h"
#include "client/stage/Surfaces.h"
#include "rules/engine/GameLogicController.h"
#include "tests/robot/Agreement.h"

#include <algorithm>

namespace ulvar {

namespace {

using enum Enumerated;

struct BoardButton {
    const char* Name;
    std::vector<Enumerated> Choices;
};

bool CanDo(const Game& game, const Guid& player, const std::vector<Enumerated>& choices, int hex) {
    return std::ranges::any_of(choices, [&](Enumerated choice) {
        if (choice != PlayerBuildAcademy) return Try(game, player, choice, {hex}) != nullptr;
        return Try(game, player, choice, {hex, 0}) || Try(game, player, choice, {hex, 1});
    });
}

/// Some hex for which that is so, or -1.
template <typename Condition>
int AnyHex(const Game& game, std::minstd_rand& luck, Condition isIt) {
    std::vector<int> hexes = game.Map.HexesInPlay;
    std::ranges::shuffle(hexes, luck);
    const auto found = std::ranges::find_if(hexes, isIt);
    return found == hexes.end() ? -1 : *found;
}

/// Null when something lies over the hex.
const QQuickItem* TipOf(Robot& robot, int hex) {
    const auto& board = dynamic_cast<const BoardView&>(robot.Find("Board"));
    const QPointF place = board.mapToScene(board.placeOf(hex));
    if (!Surfaces(Scene::Instance().Window()).Gets(board, place)) return nullptr;
    robot.PointAt(place);
    if (!robot.WaitFor([&] { return robot.Sees("HexTip"); }, 2))
        throw DeadEnd("Nothing tells about hex " + std::to_string(hex));
    return &robot.Find("HexTip");
}

void CheckPrice(const QQuickItem& tip, const Player& before, const Player& after) {
    QStringList price;
    for (const auto& [sign, resource] :
         {std::pair("credits", Resource::Credits), {"ore", Resource::Ore}, {"qic", Resource::QIC}}) {
        const int paid = before.Resources[resource] - after.Resources[resource];
        if (paid != 0) price << QString("%1 %2").arg(paid).arg(sign);
    }
    QStringList shown;
    for (const QQuickItem* amount : PartsWith(tip, "numberFirst"))
        shown << amount->property("number").toString() + ' ' + amount->property("sign").toString();
    Expect("The price of a mine", shown.join(", "), price.join(", "));
}

/// Nobody watches. The rules ask for an exchange when a price can't be paid.
class Cashier : public IUlvarMessageManager {
public:
    bool WantsReports() const override { return false; }
    void InteractionExchangeBeforeBuying(const Guid&, const ResourceList&) override { CanPay = false; }
    bool CanPay = true;
};

}  // namespace

std::unique_ptr<Game> Try(const Game& game, const Guid& player, Enumerated choice, const std::vector<int>& place) {
    auto copy = std::make_unique<Game>(game, false, false);
    Cashier cashier;
    try {
        GameLogicController::RequestCompleteEnumList(*copy, player, cashier, {choice});
        if (place.size() == 1) GameLogicController::RequestCompleteInteger(*copy, player, cashier, place[0]);
        if (place.size() > 1) GameLogicController::RequestCompleteIntegerList(*copy, player, cashier, place);
        // What can't be chosen is passed over without a word. Which power is paid can be a question of its own.
        const bool isDone = Stocks::Of(copy->Players[player]) != Stocks::Of(game.Players[player]) ||
                            copy->RoundDescription.ActionToComplete->Type == ActionType::UseBrainstoneOnPowerSpend;
        return cashier.CanPay && isDone ? std::move(copy) : nullptr;
    } catch (const RulesError&) {
        return nullptr;
    }
}

void CheckRings(Robot& robot, const Player& player) {
    const std::vector<BoardButton> buttons{
        {"Mine", {PlayerBuildMine}},
        {"Upgrade",
         {PlayerBuildTradingStation, PlayerBuildResearchLab, PlayerBuildPlanetaryInstitute, PlayerBuildAcademy}},
        {"VessaProject", {PlayerStartVessaProject}}};
    const auto game = robot.Behind().Services.Games.CurrentGame().Data;
    for (const BoardButton& button : buttons) {
        const std::vector<Offer> offers = robot.Look();
        const auto offer = std::ranges::find(offers, button.Name, &Offer::Name);
        if (offer == offers.end()) continue;
        robot.Click(*offer);
        // The first time, an explanation may lie over it.
        if (!robot.Reaches(button.Name)) return;
        const Rings rings = robot.Behind().Board.Map.GetRings();
        for (const int hex : game->Map.HexesInPlay) {
            const auto ring = rings.find(hex);
            const bool isOpen = ring != rings.end() && ring->second == Ring::Open;
            Expect(QString("%1 on hex %2").arg(button.Name).arg(hex), isOpen ? "possible" : "impossible",
                   CanDo(*game, player.Id, button.Choices, hex) ? "possible" : "impossible");
        }
        robot.Click(button.Name);
    }
}

void CheckTips(Robot& robot, const Player& player, std::minstd_rand& luck) {
    const auto game = robot.Behind().Services.Games.CurrentGame().Data;
    const int building =
        AnyHex(*game, luck, [&](int hex) { return game->Map.Hexes[hex].Structure != Structure::None; });
    if (const QQuickItem* tip = building < 0 ? nullptr : TipOf(robot, building)) {
        const Hex& hex = game->Map.Hexes[building];
        const QString text = TextsIn(*tip).join(' ');
        for (const QString& word : {Translate("Structures/" + QString::fromStdString(NameOf(hex.Structure))),
                                    NameOnScreen(*game, game->Players[hex.PrimaryOwner])}) {
            if (!text.contains(word))
                throw DeadEnd("The tip says " + text.toStdString() + ", and not " + word.toStdString());
        }
    }
    std::unique_ptr<Game> settled;
    const int site = AnyHex(*game, luck, [&](int hex) {
        settled = Try(*game, player.Id, PlayerBuildMine, {hex});
        return settled != nullptr;
    });
    if (const QQuickItem* tip = site < 0 ? nullptr : TipOf(robot, site))
        CheckPrice(*tip, player, settled->Players[player.Id]);
    robot.PointAt({1, 1});
}

}  // namespace ulvar
