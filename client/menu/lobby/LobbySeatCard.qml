import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements
import Ulvar.Menu

/// A seat of an open lobby. What a click does depends on who sits there.
Pressable {
    id: card
    property var seat: ({})
    property bool hasMenu: false
    readonly property var sitter: seat.sitter ?? {}
    readonly property bool taken: sitter.id ?? false
    readonly property bool framed: hasMenu || (seat.chosen ?? false)

    text: taken ? sitter.name : Texts.of("LobbyRoom/FreeSeat")

    background: Plate {
        radius: Theme.cornerLarge
        line: card.framed || (card.taken && !card.seat.reserved) ? Plate.Solid : Plate.Dashed
        color: card.hovered ? Theme.hover : card.taken ? Theme.raised : "transparent"
        edge: card.framed ? Theme.chosen : Theme.edge
        thickness: card.framed || !card.taken ? 2 : Theme.thin

        FocusRing { shown: card.visualFocus }
    }
    contentItem: Item {
        PersonDisc {
            anchors.horizontalCenter: parent.horizontalCenter
            y: (Theme.compact ? 54 : 57) - height / 2
            visible: card.taken
            opacity: card.sitter.online ? 1 : 0.75
            size: Theme.compact ? 64 : 72
            person: card.sitter
            ground: card.hovered ? Theme.hover : Theme.raised
        }
        Sign {
            anchors.horizontalCenter: parent.horizontalCenter
            y: (Theme.compact ? 54 : 66) - height / 2
            visible: !card.taken
            name: "plus"
            tint: Theme.soft
            size: 32
        }
        WaitingOrbit {
            anchors.horizontalCenter: parent.horizontalCenter
            y: (Theme.compact ? 54 : 66) - height / 2
            width: 56
            height: width
            visible: card.seat.changing ?? false
        }
        TextOverflowScroll {
            id: name
            x: Theme.pad
            y: (card.taken ? (Theme.compact ? 108 : 115) : (Theme.compact ? 108 : 124)) - height / 2
            width: parent.width - 2 * x
            horizontalAlignment: Text.AlignHCenter
            text: card.text
            color: card.taken ? Theme.text : Theme.soft
            opacity: !card.taken || card.sitter.online ? 1 : 0.75
            font { weight: card.taken ? Font.DemiBold : Font.Medium; italic: card.seat.reserved ?? false }
        }
        Label {
            y: (Theme.compact ? 129 : 136) - height / 2
            x: name.x
            width: name.width
            horizontalAlignment: Text.AlignHCenter
            text: card.taken ? card.sitter.line : Theme.compact ? Texts.of("LobbyRoom/ToFill") : ""
            color: Theme.soft
            elide: Text.ElideRight
            font.pixelSize: Theme.compact ? Theme.caption : Theme.readable(13)
        }
    }
}
