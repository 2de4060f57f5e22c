import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements

/// A seat of a new game, taken or free. Items that are put inside stand at its foot, such as the choice of a faction.
Item {
    id: card
    property string title
    property string name
    property string note
    property string sign: "person"
    property bool own: false
    /// Whether the seat is free. `invitation` is the text that invites a player to take it.
    property bool free: false
    property string invitation
    /// Whether a player is being dragged over the free seat.
    property bool pointedAt: false
    property bool removable: true
    default property alias foot: foot.data

    signal removed
    signal clicked

    implicitWidth: 216
    implicitHeight: 272

    Plate {
        anchors.fill: parent
        radius: Theme.cornerLarge
        color: Theme.raised
        edge: card.pointedAt ? Theme.text : card.free ? Theme.can : Theme.edge
        line: card.free && !card.pointedAt ? Plate.Dashed : Plate.Solid
        thickness: card.free ? 2 : 1
    }
    MouseArea {
        anchors.fill: parent
        onClicked: card.clicked()
    }
    Label {
        x: Theme.room
        y: Theme.pad
        text: card.title
        color: Theme.faint
        font.pixelSize: Theme.caption
    }
    ActionButton {
        anchors { right: parent.right; top: parent.top }
        visible: !card.free && card.removable
        kind: ActionButton.Aside
        sign: "close"
        objectName: "Remove" + card.title
        onClicked: card.removed()
    }
    Column {
        anchors { horizontalCenter: parent.horizontalCenter; top: parent.top; topMargin: 46 }
        width: parent.width - 2 * Theme.pad
        visible: !card.free

        PlayerDisc {
            anchors.horizontalCenter: parent.horizontalCenter
            sign: card.sign
            own: card.own
            size: 82
        }
        Item { width: 1; height: Theme.pad }
        Label {
            width: parent.width
            horizontalAlignment: Text.AlignHCenter
            elide: Text.ElideRight
            text: card.name
            font { pixelSize: Theme.readable(18); weight: Font.DemiBold }
        }
        Label {
            width: parent.width
            horizontalAlignment: Text.AlignHCenter
            elide: Text.ElideRight
            text: card.note
            color: Theme.soft
            font.pixelSize: Theme.readable(Theme.label - 1)
        }
    }
    Column {
        anchors.centerIn: parent
        visible: card.free
        spacing: Theme.gap

        Sign {
            anchors.horizontalCenter: parent.horizontalCenter
            name: "plus"
            tint: Theme.can
            size: 32
        }
        Label {
            text: card.invitation
            color: Theme.soft
            font.pixelSize: Theme.label
        }
    }
    Item {
        id: foot
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom; margins: Theme.room }
        height: childrenRect.height
        visible: !card.free
    }
}
