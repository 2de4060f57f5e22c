import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements

/// The scoring tile of a round, by its number in the rules: what the players get points for.
Piece {
    id: root
    property int scoring: -1
    property int round: 0
    property var effect: Effects.roundScoring(scoring)
    property bool past: false
    property bool current: false

    implicitWidth: 126
    implicitHeight: 80
    fill: current ? Theme.hover : Theme.raised
    edge: round > 0 ? Theme.line : "transparent"
    chosen: current
    closeUp: false
    opacity: past ? 0.4 : 1

    Label {
        x: Theme.gap
        y: Theme.hair
        visible: root.round > 0
        text: root.round
        color: Theme.soft
        font.pixelSize: Theme.caption
    }
    Sign {
        anchors { right: parent.right; top: parent.top; margins: Theme.gap }
        visible: root.past && root.round > 0
        name: "check"
        tint: Theme.soft
        size: Theme.signMark
    }
    EffectRow {
        anchors.centerIn: parent
        anchors.verticalCenterOffset: root.round > 0 ? 3 : 0
        effect: root.effect
        // Tiles without the round's number are small, so the signs fill more of them.
        size: Math.round(root.round > 0 ? Math.min(root.height * 0.3, root.width * 0.19)
                                        : root.width * ((effect[0]?.per.length ?? 0) > 1 ? 0.19 : 0.24))
    }
}
