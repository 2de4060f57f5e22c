import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements

/// One button of the action bar: a sign above its word, and at the right of them what it costs.
TallButton {
    id: button
    property var choice: null
    /// Whether it is one of the things to choose from, not a way back.
    property bool isChoice: true
    readonly property bool inLine: choice !== null && (choice.price.length > 0 || !choice.sign)

    objectName: choice?.name ?? ""
    text: inLine ? "" : choice?.text ?? ""
    sign: inLine ? "" : choice?.sign ?? ""
    enabled: choice?.enabled ?? false
    current: choice?.current ?? false
    open: isChoice && kind === ActionButton.Choice && enabled && !inLine
    width: inLine ? Math.max(implicitWidth, line.width + 2 * Theme.pad) : implicitWidth

    Row {
        id: line
        anchors.centerIn: parent
        visible: button.inLine
        spacing: Theme.pad

        Column {
            anchors.verticalCenter: parent.verticalCenter
            visible: word.text
            spacing: 2

            Sign {
                anchors.horizontalCenter: parent.horizontalCenter
                visible: name
                name: button.choice?.sign ?? ""
                tint: button.ink
                size: Theme.signLarge - 2
            }
            Label {
                id: word
                text: button.choice?.text ?? ""
                color: button.ink
                font { pixelSize: Theme.label; weight: Font.DemiBold }
            }
        }
        PricePlate {
            anchors.verticalCenter: parent.verticalCenter
            visible: price.length > 0
            price: button.choice?.price ?? []
            afterExchange: button.choice?.afterExchange ?? false
        }
    }
}
