import QtQuick
import Ulvar.Stage
import Ulvar.Elements

/// An action that can be taken once a round, with its price above and its effect below.
Piece {
    id: root
    property var effect: []
    /// The sign of a special action's source, such as a tile. It is shown instead of a price.
    property string source
    /// Whether only the first line of the effect is shown, because there is little room.
    property bool brief: false

    readonly property var price: effect[0]?.price ?? []
    readonly property real unit: height / 62

    implicitWidth: 84
    implicitHeight: 62

    Amounts {
        x: 7 * root.unit
        y: 6 * root.unit
        // On narrow tiles the price gives way to the planet of the player who has used the action.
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
        // Makes a long effect smaller, so that it fits even when the chosen action grows.
        scale: Math.min(1, (root.width - (Theme.compact ? 8 : 16)) / root.contentItem.scale / Math.max(width, 1))
    }
}
