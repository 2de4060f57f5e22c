import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements
import Ulvar.Game

Piece {
    id: cell
    property var offer: null

    objectName: offer?.name ?? ""
    implicitHeight: Theme.compact ? 56 : 48
    off: !(offer?.open ?? false)
    highlight: offer?.open && !chosen ? HighlightFrame.Open : HighlightFrame.None
    chosen: offer?.chosen ?? false
    fill: chosen ? Theme.hover : Theme.raised
    // The exchange that was made last keeps the focus, even while it is being paid and no exchange is possible.
    ControllerSelectable.role: offer?.last ? ControllerSelectable.Asked
                               : off ? ControllerSelectable.Beside : ControllerSelectable.Offered

    Row {
        anchors.centerIn: parent
        spacing: Theme.pad + 2

        Row {
            anchors.verticalCenter: parent.verticalCenter
            visible: cell.offer?.burns ?? false
            spacing: Theme.pad

            Sign { anchors.verticalCenter: parent.verticalCenter; name: "burn"; tint: Theme.text }
            Label {
                anchors.verticalCenter: parent.verticalCenter
                text: Texts.of("Exchanges/Burn")
                font { pixelSize: Theme.label; weight: Font.DemiBold }
            }
        }
        Amounts { anchors.verticalCenter: parent.verticalCenter; parts: cell.offer?.spent ?? [] }
        Label {
            anchors.verticalCenter: parent.verticalCenter
            visible: cell.offer?.burns ?? false
            text: Texts.of("Exchanges/FromBowl2")
            color: Theme.soft
            font.pixelSize: Theme.label
        }
        Sign { anchors.verticalCenter: parent.verticalCenter; name: "right"; tint: Theme.soft; size: Theme.signSmall }
        Amounts { anchors.verticalCenter: parent.verticalCenter; parts: cell.offer?.gained ?? [] }
        Label {
            anchors.verticalCenter: parent.verticalCenter
            visible: cell.offer?.burns ?? false
            text: Texts.of("Exchanges/InBowl3")
            color: Theme.soft
            font.pixelSize: Theme.label
        }
    }
}
