import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Publisher

Rectangle {
    id: root
    property var tile: ({ name: "", picture: "", button: "", isSoon: false, place: Qt.rect(0, 0, 1, 1) })
    /// Whether the game's shop is being opened.
    property bool opening: false
    required property real strip
    signal pictureClicked()
    signal buttonClicked()

    objectName: tile.name
    radius: Theme.cornerLarge
    color: picture.hovered || button.hovered ? Theme.hover : Theme.raised
    border { width: Theme.thin; color: Theme.line }

    Pressable {
        id: picture
        objectName: root.tile.name + " picture"
        width: parent.width
        height: parent.height - root.strip
        onClicked: root.pictureClicked()

        WebPicture {
            id: art
            anchors { fill: parent; margins: Theme.thin; bottomMargin: 0 }
            address: root.tile.picture
            radius: root.radius - Theme.thin
            flatFoot: true
        }
        WaitingOrbit {
            anchors.centerIn: parent
            visible: art.loading
        }
        Sign {
            anchors.centerIn: parent
            visible: !art.loading && art.empty
            name: "more-games"
            tint: Theme.edge
            size: 72

            Label {
                anchors { horizontalCenter: parent.horizontalCenter; top: parent.bottom; topMargin: Theme.room + 2 }
                width: picture.width - 2 * Theme.room
                horizontalAlignment: Text.AlignHCenter
                wrapMode: Text.Wrap
                text: root.tile.name
                color: Theme.soft
                font { pixelSize: Theme.label + 1; weight: Font.DemiBold }
            }
        }
        FocusRing { anchors.margins: 0; shown: picture.visualFocus; radius: root.radius }
    }
    ThinLine {
        anchors.bottom: button.top
        width: parent.width
        visible: art.empty
    }
    Pressable {
        id: button
        objectName: root.tile.name + " button"
        anchors.bottom: parent.bottom
        width: parent.width
        height: root.strip
        text: root.opening ? Texts.of("Publisher/Opening") : root.tile.button
        onClicked: root.buttonClicked()

        Label {
            anchors.centerIn: parent
            text: button.text
            color: root.tile.isSoon || root.opening ? Theme.soft : Theme.text
            font { pixelSize: Theme.label; weight: Font.DemiBold }
        }
        FocusRing { anchors.margins: 0; shown: button.visualFocus; radius: root.radius }
    }
}
