import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements

/// One button of the action bar: a sign above its word, or in one line when there is a price.
TallButton {
    id: button
    property var choice: null
    /// Whether it is one of the things to choose from, not a way back.
    property bool isChoice: true
    readonly property bool hasPrice: choice !== null && choice.price.length > 0
    readonly property bool inLine: hasPrice || !sign

    objectName: choice?.name ?? ""
    text: choice?.text ?? ""
    sign: choice?.sign ?? ""
    enabled: choice?.enabled ?? false
    current: choice?.current ?? false
    open: isChoice && kind === ActionButton.Choice && enabled && !hasPrice
    width: inLine ? Math.max(implicitWidth, line.width + 2 * Theme.pad) : implicitWidth

    Row {
        id: line
        anchors.centerIn: parent
        visible: button.inLine
        spacing: Theme.pad

        Column {
            anchors.verticalCenter: parent.verticalCenter
            visible: button.text
            spacing: 2

            Sign {
                anchors.horizontalCenter: parent.horizontalCenter
                visible: name
                name: button.sign
                tint: button.ink
                size: Theme.signLarge - 2
            }
            Label {
                text: button.text
                color: button.ink
                font { pixelSize: Theme.label; weight: Font.DemiBold }
            }
        }
        PricePlate {
            anchors.verticalCenter: parent.verticalCenter
            visible: button.hasPrice
            price: button.choice?.price ?? []
            afterExchange: button.choice?.afterExchange ?? false
        }
    }
    Binding {
        target: button.contentItem
        property: "opacity"
        value: button.inLine ? 0 : 1
    }
}
