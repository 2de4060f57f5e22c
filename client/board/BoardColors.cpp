/*
 * Reads the board's colours and strengths from the QML theme once, when Instance() is first
 * called, and keeps them. A later change of the theme isn't seen.
 */
#include "client/board/BoardColors.h"

#include "client/stage/Scene.h"

#include <QThread>

namespace ulvar {

const BoardColors& BoardColors::Instance() {
    static const BoardColors colors;
    return colors;
}

BoardColors::BoardColors() {
    const QObject& theme = Scene::Instance().Theme();
    // Later calls of Instance() don't get here, so it is the first one that has to come from the
    // main thread.
    if (QThread::currentThread() != theme.thread()) throw std::logic_error("Only the main thread may ask QML");
    const auto color = [&](const char* name) { return theme.property(name).value<QColor>(); };
    const auto strength = [&](const char* name) { return theme.property(name).toDouble(); };
    Space = color("space");
    Floor = color("floor");
    Raised = color("raised");
    Edge = color("edge");
    EdgeStrong = color("edgeStrong");
    Ink = color("ink");
    Text = color("text");
    Can = color("can");
    CanExchange = color("canExchange");
    Cannot = color("cannot");
    const QVariantList kinds = theme.property("kindColors").toList();
    // Of() looks colours up by PlanetType, so kindColors must list them in that order.
    for (std::size_t i = 0; i < Kinds.size(); i++) Kinds[i] = QColor(kinds.value(static_cast<int>(i)).toString());
    HexLine = strength("hexLine");
    SectorNumber = strength("sectorNumber");
    FederationFloor = strength("federationFloor");
    Veil = strength("veil");
    ChoiceFloor = strength("choiceFloor");
}

QColor Faded(QColor color, double opacity) {
    // Scales the opacity that is there: 0.5 faded by 0.5 gives 0.25.
    color.setAlphaF(static_cast<float>(color.alphaF() * opacity));
    return color;
}

}  // namespace ulvar
