import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements

/// A button that shows its price: `PriceButton { text: "Build"; price: manager.price; kind: ActionButton.Commit }`.
ActionButton {
    id: button
    property var price: []
    property bool afterExchange: false

    rightPadding: price.length > 0 ? Theme.gap : leftPadding
    contentItem: Item {
        implicitWidth: row.implicitWidth

        Row {
            id: row
            anchors.centerIn: parent
            spacing: Theme.pad

            Row {
                anchors.verticalCenter: parent.verticalCenter
                spacing: Theme.gap

                Sign {
                    anchors.verticalCenter: parent.verticalCenter
                    visible: name
                    name: button.sign
                    tint: button.ink
                    size: Theme.signButton
                }
                Label {
                    anchors.verticalCenter: parent.verticalCenter
                    text: button.text
                    color: button.ink
                    font { pixelSize: Theme.label; weight: Font.DemiBold }
                }
            }
            PricePlate {
                anchors.verticalCenter: parent.verticalCenter
                visible: button.price.length > 0
                price: button.price
                afterExchange: button.afterExchange
                opacity: button.enabled ? 1 : 0.4
            }
        }
    }
}
