import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements

/// A sign with a number: `Amount { sign: "ore"; number: 3 }`. `tint` colours signs that have no colours of their own.
Row {
    id: amount
    /// One of the parts of `Amounts`. `sign` and `number` can also be set one by one.
    property var part: null
    property string sign: part?.sign ?? ""
    property var number: part?.number ?? ""
    property real size: Theme.sign
    property color color: Theme.text
    property color tint: Theme.soft
    /// Whether the number stands before the sign, as in a price on a tile: "−1".
    property bool numberFirst: false

    spacing: Math.round(size * 0.15)
    layoutDirection: numberFirst ? Qt.RightToLeft : Qt.LeftToRight

    Sign {
        objectName: "sign"
        anchors.verticalCenter: parent.verticalCenter
        visible: name
        name: amount.sign
        tint: Effects.hasOwnColor(amount.sign) ? undefined : amount.tint
        size: amount.size
    }
    Label {
        anchors.verticalCenter: parent.verticalCenter
        visible: text
        height: amount.size
        text: amount.number
        color: amount.sign === "points" && text.startsWith("−") ? Theme.cannot : amount.color
        font { pixelSize: Theme.readable(Math.round(amount.size * 0.9)); weight: Font.Bold }
    }
}
