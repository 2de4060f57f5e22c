/*
 * Compares what is shown with the state of a game and throws at the first difference. CheckStrips
 * reads the texts of items on the screen and the game the client holds, while CheckBoard compares
 * a BoardLook with whatever game the caller passes.
 */
#include "tests/robot/Agreement.h"

#include "client/program/Program.h"

namespace ulvar {

void Expect(const QString& what, const QString& shown, const QString& expected) {
    if (shown == expected) return;
    throw DeadEnd(QString("%1 is shown as %2, not as %3").arg(what, shown, expected).toStdString());
}

void Expect(const QString& what, int shown, int expected) {
    Expect(what, QString::number(shown), QString::number(expected));
}

void CheckStrips(Robot& robot) {
    using enum Resource;
    const auto game = robot.Behind().Services.Games.CurrentGame().Data;
    // Strips are numbered from 0 in the order of PlayerGuidsSorted, so the first player there
    // belongs to Strip0.
    for (int seat = 0; const Guid& id : game->PlayerGuidsSorted) {
        const QQuickItem& strip = robot.Find(QString("Strip%1").arg(seat++));
        const Player& player = game->Players[id];
        const auto expect = [&](const QString& part, const QString& expected) {
            // A missing part counts as empty text and so fails against any number.
            const QQuickItem* item = PartOf(strip, part);
            Expect(strip.objectName() + "'s " + part, item ? TextsIn(*item).join(' ') : QString(), expected);
        };
        const auto has = [&](Resource resource) { return QString::number(player.Resources[resource]); };
        // After the end the detailed total counts; before it, Score without any fraction.
        const int points =
            game->MetaGameInfos.GameEnded ? player.ScoreDetail.TotalScore : static_cast<int>(player.Score);
        expect("points", QString::number(points));
        expect("credits", has(Credits));
        expect("ore", has(Ore));
        expect("knowledge", has(Knowledge));
        expect("qic", has(QIC));
        // The order matters: 2, 4 and 0 must read "2 4 0".
        Expect(strip.objectName() + "'s power", NumbersIn(*PartOf(strip, "power")).join(' '),
               QStringList{has(Power1), has(Power2), has(Power3)}.join(' '));
    }
}

void CheckBoard(const BoardLook& look, const Game& game) {
    // Owners are compared by home planet. An id that belongs to no player gives None.
    const auto home = [&](const Guid& player) {
        const Player* found = game.Players.Find(player);
        return found ? found->HomePlanet : PlanetType::None;
    };
    for (const int id : game.Map.HexesInPlay) {
        const Hex& hex = game.Map.Hexes[id];
        const HexLook* shown = look.Find(id);
        const bool isBuilt = hex.Structure != Structure::None || hex.HasVessaformer || hex.HasSpaceStation;
        // On a built hex isBuilt is true, so isEmpty() must be false, and the other way round. A
        // hex missing from the look is wrong too.
        const bool isRight = shown && shown->Owner == home(hex.PrimaryOwner) && shown->Building.isEmpty() != isBuilt &&
                             shown->HasSecondMine != hex.SecondaryOwner.IsEmpty();
        if (!isRight) throw DeadEnd("The board shows hex " + std::to_string(id) + " as it was before");
    }
}

}  // namespace ulvar
