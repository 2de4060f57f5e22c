import QtQuick
import Ulvar.Stage
import Ulvar.Elements

/// A tech tile, by its number in the rules: `TechTile { advanced: true; tile: 4 }`. Some scenarios set `effect`.
Piece {
    id: root
    property bool advanced: false
    /// A tile of the research board, with its number, effect and holders. These can also be set one by one.
    property var content: null
    property int tile: content?.tile ?? -1
    property real size: 68
    property var holders: content?.holders ?? []

    property var effect: content?.effect ?? Effects.techTile(advanced, tile)
    readonly property var line: effect[0]
    readonly property bool marked: (line?.when ?? "") !== ""

    implicitWidth: size
    implicitHeight: size
    form: advanced ? Plate.Advanced : Plate.Standard
    fill: advanced ? Theme.hover : Theme.raised
    edge: advanced ? Theme.edgeStrong : Theme.edge
    innerEdge: advanced ? Theme.edge : "transparent"

    Sign {
        x: 5
        y: 5
        name: root.line?.when ?? ""
        tint: Theme.soft
        size: Math.round(root.size * 0.18)
    }
    EffectBlock {
        anchors.centerIn: parent
        // Leaves room for the mark in the upper left corner.
        anchors.horizontalCenterOffset: stacked ? root.size * 0.06 : 0
        anchors.verticalCenterOffset: root.marked && !stacked ? root.size * 0.05 : 0
        line: root.line
        size: root.size
    }
    Holders {
        anchors { horizontalCenter: parent.horizontalCenter; verticalCenter: parent.bottom; verticalCenterOffset: 1 }
        kinds: root.holders
        size: Math.max(Theme.signTiny, Math.round(root.size * 0.19))
    }
}
