#pragma once

#include "rules/model/Vocabulary.h"

#include <QColor>
#include <array>

namespace ulvar {

/// The colours and strengths of Theme.qml that the board is painted with.
struct BoardColors {
    static const BoardColors& Instance();

    QColor Space, Floor, Raised, Edge, EdgeStrong, Ink, Text, Can, CanExchange, Cannot;
    std::array<QColor, +PlanetType::COUNT> Kinds;
    double HexLine, SectorNumber, FederationFloor, Veil, ChoiceFloor;

    /// The colour of a kind of planet, and of the player whose home planet is of that kind.
    const QColor& Of(PlanetType kind) const { return Kinds.at(+kind); }

private:
    BoardColors();
};

QColor Faded(QColor color, double opacity);

}  // namespace ulvar
