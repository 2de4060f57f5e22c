#include "tests/robot/Agreement.h"

#include "client/program/Program.h"

#include <algorithm>

namespace ulvar {

namespace {

std::shared_ptr<const Game> GameBehind(Robot& robot) { return robot.Behind().Services.Games.CurrentGame().Data; }

void Expect(const QString& what, const QString& shown, const QString& expected) {
    if (shown == expected) return;
    throw DeadEnd(QString("%1 is shown as %2, not as %3").arg(what, shown, expected).toStdString());
}

QString TextsOf(const QQuickItem& whole, const QString& part) {
    const QQuickItem* item = PartOf(whole, part);
    return item ? TextsIn(*item).join(' ') : QString();
}

}  // namespace

void CheckRanking(Robot& robot) {
    const auto game = GameBehind(robot);
    robot.Find("ScoringBoard");
    std::vector<const Player*> ranking;
    for (const Guid& seat : game->PlayerGuidsSorted) ranking.push_back(&game->Players[seat]);
    std::ranges::stable_sort(ranking, std::greater{},
                             [](const Player* player) { return player->ScoreDetail.TotalScore; });
    for (std::size_t i = 0; i < ranking.size(); i++) {
        const QStringList column = TextsIn(*robot.Find(QString("Ranked%1").arg(i)).parentItem());
        Expect(QString("Place %1").arg(i + 1), column.last(), QString::number(ranking[i]->ScoreDetail.TotalScore));
    }
}

void CheckStrips(Robot& robot) {
    using enum Resource;
    const auto game = GameBehind(robot);
    for (int seat = 0; const Guid& id : game->PlayerGuidsSorted) {
        const QQuickItem& strip = robot.Find(QString("Strip%1").arg(seat++));
        const Player& player = game->Players[id];
        const auto expect = [&](const QString& part, const QString& expected) {
            Expect(strip.objectName() + "'s " + part, TextsOf(strip, part), expected);
        };
        const auto has = [&](Resource resource) { return QString::number(player.Resources[resource]); };
        expect("points", QString::number(player.ScoreDetail.TotalScore));
        expect("credits", has(Credits));
        expect("ore", has(Ore));
        expect("knowledge", has(Knowledge));
        expect("qic", has(QIC));
        QStringList bowls = TextsOf(strip, "power").split(' ');
        for (const char* number : {"I", "II", "III"}) bowls.removeAll(number);
        Expect(strip.objectName() + "'s power", bowls.join(' '),
               QStringList{has(Power1), has(Power2), has(Power3)}.join(' '));
    }
}

void CheckBoard(Robot& robot) {
    const auto game = GameBehind(robot);
    const BoardLook& look = robot.Behind().Board.Map.Look();
    const auto home = [&](const Guid& player) {
        const Player* found = game->Players.Find(player);
        return found ? found->HomePlanet : PlanetType::None;
    };
    for (const int id : game->Map.HexesInPlay) {
        const Hex& hex = game->Map.Hexes[id];
        const HexLook* shown = look.Find(id);
        const bool isBuilt = hex.Structure != Structure::None || hex.HasVessaformer || hex.HasSpaceStation;
        const bool isRight = shown && shown->Owner == home(hex.PrimaryOwner) && shown->Building.isEmpty() != isBuilt &&
                             shown->HasSecondMine != hex.SecondaryOwner.IsEmpty();
        if (!isRight) throw DeadEnd("The board shows hex " + std::to_string(id) + " as it was before");
    }
}

}  // namespace ulvar
