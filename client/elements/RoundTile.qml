import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements

/// What a round rewards, by the scoring's number in the rules.
Piece {
    id: root
    property int scoring: -1
    property int round: 0
    property bool past: false
    property bool current: false

    implicitWidth: 126
    implicitHeight: 80
    fill: current ? Theme.hover : Theme.raised
    edge: Theme.line
    chosen: current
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
        visible: root.past && root.height > 56
        name: "check"
        tint: Theme.soft
        size: Theme.signMark
    }
    EffectRow {
        anchors.centerIn: parent
        anchors.verticalCenterOffset: root.round > 0 ? 3 : 0
        effect: Effects.roundScoring(root.scoring)
        size: Math.round(Math.min(root.height * (Theme.compact ? 0.36 : 0.3), root.width * (Theme.compact ? 0.24 : 0.19)))
        // Long effects get smaller.
        scale: Math.min(1, (root.width - Theme.gap) / Math.max(width, 1))
    }
}
