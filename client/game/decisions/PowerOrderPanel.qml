import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements
import Ulvar.Game

/// The player puts gains of power and tokens in order. A tap moves a gain to the end of the other list.
SidePanel {
    id: root
    required property PowerOrderPanelManager manager
    readonly property real columnWidth: (area.width - 2 * Theme.room - Theme.wide + 4) / 2
    readonly property real entryHeight: Theme.compact ? 56 : 52

    panel: manager
    title: Texts.of("CallToAction/PowerOrder")
    sign: "power-gain"
    isQuestion: true

    Row {
        spacing: Theme.wide - 4

        Column {
            width: root.columnWidth
            spacing: Theme.gap

            Heading { text: Texts.of("PowerOrder/Open") }
            Repeater {
                model: root.manager.open.length

                Piece {
                    id: gain
                    required property int index
                    readonly property var part: root.manager.open[index] ?? null
                    objectName: "Gain" + root.manager.places[index]
                    width: root.columnWidth
                    height: root.entryHeight
                    onClicked: root.manager.putLast(index)

                    Amount {
                        x: Theme.room
                        anchors.verticalCenter: parent.verticalCenter
                        part: gain.part
                        size: Theme.signLarge
                    }
                }
            }
        }
        Column {
            width: root.columnWidth
            spacing: Theme.gap

            Heading { text: Texts.of("PowerOrder/Ordered") }
            Repeater {
                model: root.manager.count

                Piece {
                    id: place
                    required property int index
                    readonly property var part: root.manager.ordered[index] ?? null
                    objectName: "Place" + index
                    width: root.columnWidth
                    height: root.entryHeight
                    fill: part ? Theme.raised : "transparent"
                    edge: part ? Theme.edge : "transparent"
                    enabled: part !== null
                    onClicked: root.manager.takeOut(index)

                    Plate {
                        anchors.fill: parent
                        visible: !place.part
                        radius: Theme.corner
                        edge: Theme.edge
                        line: Plate.Dashed
                    }
                    Label {
                        x: Theme.room
                        anchors.verticalCenter: parent.verticalCenter
                        text: place.index + 1
                        color: Theme.soft
                        font { pixelSize: Theme.body; weight: Font.DemiBold }
                    }
                    Amount {
                        x: 42
                        anchors.verticalCenter: parent.verticalCenter
                        visible: place.part !== null
                        part: place.part
                        size: Theme.signLarge
                    }
                }
            }
        }
    }
    PanelButtons {
        PanelButton {
            objectName: "ConfirmOrder"
            text: Texts.of("Actions/Confirm")
            sign: "check"
            kind: ActionButton.Commit
            enabled: root.manager.open.length === 0
            onClicked: root.manager.confirm()
        }
    }
}
