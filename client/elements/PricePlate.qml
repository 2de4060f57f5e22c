import QtQuick
import Ulvar.Stage
import Ulvar.Elements

/// A price on a dark plate: `PricePlate { price: manager.price }`. The edge is dashed if it takes an exchange first.
Item {
    id: plate
    property var price: []
    property bool afterExchange: false
    property bool dark: true
    property real size: Theme.signSmall
    property alias spacing: amounts.spacing

    implicitWidth: amounts.width + 2 * Math.round(size * 0.55)
    implicitHeight: size + Theme.pad

    Plate {
        anchors.fill: parent
        radius: Theme.hair
        color: plate.dark ? Theme.ink : "transparent"
        edge: plate.afterExchange ? Theme.canExchange : "transparent"
        line: Plate.Dashed
    }
    Amounts {
        id: amounts
        anchors.centerIn: parent
        parts: plate.price
        size: plate.size
    }
}
