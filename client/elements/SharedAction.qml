import QtQuick
import Ulvar.Stage
import Ulvar.Elements

/// Something that one player can do per round: its price or its source above, what it gives below.
Piece {
    id: root
    property var effect: []
    /// Stands above instead of a price: the sign of a special action's source.
    property string source
    /// Only the first gain, where there is no room for more.
    property bool brief: false

    readonly property var price: effect[0]?.price ?? []
    readonly property real unit: height / 62

    implicitWidth: 84
    implicitHeight: 62

    Amounts {
        x: 7 * root.unit
        y: 6 * root.unit
        // The planet of whoever has used it takes its place.
        visible: !root.used || root.width > 60
        parts: root.source ? [{ sign: root.source, number: "" }] : root.price
        size: Math.round(14 * Math.min(root.unit, 1.45))
        color: Theme.soft
    }
    EffectRow {
        anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 12 * root.unit }
        effect: root.brief ? root.effect.slice(0, 1) : root.effect
        prices: false
        size: Math.round(Math.min(20 * root.unit, 28))
        tint: Theme.text
        spacing: Theme.compact ? 2 : Math.round(size * 0.3)
        // Long effects get smaller.
        scale: Math.min(1, (root.width - (Theme.compact ? 8 : 16)) / Math.max(width, 1))
    }
}
