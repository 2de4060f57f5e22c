import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements
import Ulvar.Menu

/// A part for the user's picture: `AvatarTile { choice: modelData }`. A locked part says where the user can earn it.
Pressable {
    id: tile
    property var choice: ({})
    /// The user's portrait, which is shown within a frame.
    property string portrait
    readonly property string key: choice.key ?? ""
    readonly property bool locked: choice.lock ?? false
    readonly property bool chosen: choice.chosen ?? false
    readonly property string note: locked ? choice.lock : chosen ? Texts.of("Profile/Chosen") : ""

    objectName: key
    implicitWidth: 104
    implicitHeight: 118

    background: Rectangle {
        radius: Theme.gap
        color: tile.chosen || tile.hovered ? Theme.hover : tile.locked ? "transparent" : Theme.raised
        border { width: tile.chosen ? 2 : tile.locked ? 0 : Theme.thin; color: tile.chosen ? Theme.chosen : Theme.edge }
        FocusRing { shown: tile.visualFocus }
    }
    contentItem: Item {
        Column {
            anchors.centerIn: parent
            spacing: Theme.pad

            Item {
                anchors.horizontalCenter: parent.horizontalCenter
                width: 64
                height: width
                opacity: tile.locked ? 0.45 : 1

                Avatar {
                    visible: tile.key.startsWith("frame")
                    elements: visible ? [tile.portrait, tile.key] : []
                    size: parent.width
                    grey: tile.locked
                    ground: tile.background.color.a > 0 ? tile.background.color : Theme.panel
                }
                Plate {
                    anchors.fill: parent
                    visible: tile.key.startsWith("corner")
                    form: Plate.Token
                    color: tile.chosen ? Theme.text : Theme.hover
                    edge: Theme.edge
                }
                Rectangle {
                    anchors.fill: parent
                    visible: tile.key.startsWith("avatar") || tile.key.startsWith("badge")
                    radius: width / 2
                    color: tile.chosen ? Theme.text : Theme.hover
                    border { width: tile.chosen ? 0 : Theme.thin; color: Theme.edge }
                }
                Avatar.Layer {
                    anchors.centerIn: parent
                    visible: !tile.key.startsWith("frame")
                    width: sign ? 30 : parent.width - 2
                    key: visible ? tile.key : ""
                    grey: tile.locked
                    tint: tile.chosen ? Theme.ink : Theme.text
                }
            }
            Row {
                anchors.horizontalCenter: parent.horizontalCenter
                visible: tile.note
                spacing: Theme.hair

                // On phones the words need the whole tile.
                Sign {
                    anchors.verticalCenter: parent.verticalCenter
                    visible: tile.locked && !Theme.compact
                    name: "lock"
                    tint: Theme.faint
                    size: Theme.signMark
                }
                Label {
                    visible: text
                    text: tile.note
                    color: tile.chosen ? Theme.text : Theme.soft
                    font.pixelSize: Theme.caption
                }
            }
        }
    }
}
