import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// A card on the page Learn: the number or sign of a chapter, video or page, its name, and what it is about.
Pressable {
    id: card
    property var entry: ({})

    text: entry.title ?? ""
    implicitHeight: Theme.compact ? 72 : 84

    background: Rectangle {
        radius: Theme.corner
        color: card.down ? Theme.panel : card.hovered ? Theme.hover : Theme.raised
        border { width: Theme.thin; color: Theme.line }
        FocusRing { anchors.margins: 0; shown: card.visualFocus }
    }
    contentItem: Item {
        Rectangle {
            id: circle
            anchors.verticalCenter: parent.verticalCenter
            x: Theme.compact ? Theme.pad : 20
            width: 48
            height: width
            radius: width / 2
            color: Theme.hover
            border { width: Theme.thin; color: Theme.edge }

            Label {
                anchors.centerIn: parent
                text: card.entry.numeral ?? ""
                font.weight: Font.DemiBold
            }
            Sign {
                anchors.centerIn: parent
                visible: name
                name: card.entry.sign ?? ""
                tint: name === "knowledge" ? undefined : Theme.text
            }
        }
        Column {
            anchors { left: circle.right; leftMargin: Theme.room + 2; right: arrow.left; verticalCenter: parent.verticalCenter }
            spacing: 2

            Label {
                width: parent.width
                elide: Text.ElideRight
                text: card.text
                font.weight: Font.DemiBold
            }
            Label {
                width: parent.width
                elide: Text.ElideRight
                text: card.entry.text ?? ""
                color: Theme.soft
                font.pixelSize: Theme.readable(Theme.label - 1)
            }
        }
        Sign {
            id: arrow
            anchors { right: parent.right; rightMargin: 20; verticalCenter: parent.verticalCenter }
            name: "right"
            tint: Theme.soft
            size: Theme.signSmall
        }
    }
}
