import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements
import Ulvar.Game

/// Resources for others: a tap chooses the exchange, the counter how often.
SidePanel {
    id: root
    required property ExchangePanelManager manager
    readonly property bool hasChoice: manager.spent.length > 0
    /// Some factions have more than phones have room for in two.
    readonly property int columns: Theme.compact && manager.offers.length > 9 ? 3 : 2

    panel: manager
    title: Texts.of("Exchanges/Title")
    spacing: Theme.compact ? Theme.gap : Theme.pad

    Flow {
        width: parent.width
        spacing: Theme.gap

        Repeater {
            model: root.manager.offers.length

            ExchangeCell {
                required property int index
                width: offer?.burns ? parent.width : (parent.width - (root.columns - 1) * parent.spacing) / root.columns
                offer: root.manager.offers[index] ?? null
                onClicked: root.manager.choose(index)
            }
        }
    }
    Item { width: 1; height: 0 }
    ThinLine { width: parent.width }
    SignText {
        width: parent.width
        // What lies below keeps its place.
        height: Math.max(implicitHeight, 2 * Theme.wide)
        text: root.manager.description
        color: Theme.soft
        font.pixelSize: Theme.label + 1
    }
    Item {
        width: parent.width
        height: counter.height

        CounterBox {
            id: counter
            objectName: "ExchangeCount"
            counter: root.manager.counter
            suffix: "×"
            enabled: root.manager.canConfirm
            opacity: root.hasChoice ? 1 : 0.4
        }
        Row {
            anchors { right: parent.right; verticalCenter: parent.verticalCenter }
            visible: root.hasChoice
            spacing: Theme.pad

            Amounts { parts: root.manager.spent; size: Theme.signLarge }
            Sign { anchors.verticalCenter: parent.verticalCenter; name: "right"; tint: Theme.soft; size: Theme.signSmall }
            Amounts { parts: root.manager.gained; size: Theme.signLarge }
        }
    }
    PanelButtons {
        spaceAbove: Theme.compact ? Theme.gap : Theme.wide + 4

        PanelButton {
            objectName: "ConfirmExchange"
            text: Texts.of("Exchanges/Exchange")
            sign: "check"
            kind: ActionButton.Commit
            enabled: root.manager.canConfirm
            onClicked: root.manager.confirm()
        }
    }
}
