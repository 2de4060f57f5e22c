import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements
import Ulvar.Game

/// Asks whether the player takes power from a neighbour, at the price of points.
SidePanel {
    id: root
    required property ChargePowerPanelManager manager

    panel: manager
    title: Texts.of("CallToAction/AcceptPower")
    sign: "power-gain"
    isQuestion: true

    Row {
        spacing: Theme.wide
        topPadding: Theme.hair

        Amount { sign: "power-gain"; number: "+" + root.manager.power; size: 36 }
        Amount { sign: "power-token"; number: "+" + root.manager.tokens; size: 36; visible: root.manager.tokens > 0 }
        Amount { sign: "points"; number: "−" + root.manager.points; size: 36; visible: root.manager.points > 0 }
    }
    PanelButtons {
        PanelButton {
            objectName: "Decline"
            text: Texts.of("Actions/Reject")
            onClicked: root.manager.decline()
        }
        PanelButton {
            objectName: "Accept"
            text: Texts.of("Actions/Accept")
            sign: "check"
            kind: ActionButton.Commit
            onClicked: root.manager.accept()
        }
    }
}
