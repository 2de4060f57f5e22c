import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements
import Ulvar.Game

/// The player exchanges power for resources. All of the power has to be spent.
SidePanel {
    id: root
    required property TerranResourcePanelManager manager

    panel: manager
    title: Texts.of("Exchanges/SpendPower").replace("%1", manager.power)
    sign: "power"
    isQuestion: true
    spacing: 0

    Row {
        spacing: Theme.gap
        bottomPadding: Theme.pad

        Label {
            anchors.verticalCenter: parent.verticalCenter
            text: Texts.of("Exchanges/LeftToSpend")
            color: Theme.soft
            font.pixelSize: Theme.label + 1
        }
        Amount { anchors.verticalCenter: parent.verticalCenter; sign: "power"; number: root.manager.left }
    }
    Repeater {
        model: root.manager.counters.length

        Item {
            id: purchase
            required property int index
            readonly property var price: root.manager.prices[index] ?? null
            width: parent?.width ?? 0
            height: 60

            ThinLine { width: parent.width }
            Row {
                anchors.verticalCenter: parent.verticalCenter
                spacing: Theme.pad

                Amount { anchors.verticalCenter: parent.verticalCenter; sign: "power"; number: purchase.price?.number ?? "" }
                Sign { anchors.verticalCenter: parent.verticalCenter; name: "right"; tint: Theme.soft; size: Theme.signSmall }
                Amount { anchors.verticalCenter: parent.verticalCenter; sign: purchase.price?.sign ?? "" }
            }
            CounterBox {
                answer: "Counter" + purchase.index
                anchors { right: parent.right; verticalCenter: parent.verticalCenter }
                counter: root.manager.counters[purchase.index]
            }
        }
    }
    PanelButtons {
        PanelButton {
            objectName: "ConfirmCounts"
            text: Texts.of("Actions/Confirm")
            sign: "check"
            kind: ActionButton.Commit
            enabled: root.manager.left === 0
            onClicked: root.manager.confirm()
        }
    }
}
