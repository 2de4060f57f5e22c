import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements

/// A person's picture: `Avatar { elements: friend.avatarElements; rank: friend.avatarRank }`. Small ones leave out corner
/// and badge.
Item {
    id: avatar
    property var elements: []
    property int rank: 0
    property bool own: false
    property real size: 80

    readonly property var keys: AvatarKeys.completed(elements ?? [], rank)
    readonly property string portrait: AvatarKeys.first(keys, "avatar")
    readonly property string frame: AvatarKeys.first(keys, "frame")
    readonly property string corner: size < 64 ? "" : AvatarKeys.first(keys, "corner")
    readonly property string badge: size < 64 ? "" : AvatarKeys.first(keys, "badge")
    readonly property int balls: AvatarKeys.balls(frame)

    implicitWidth: size
    implicitHeight: size

    /// A part of the picture: one of our signs, or what the content server has.
    component Layer: Item {
        id: layer
        property string key
        property color tint: Theme.text
        readonly property string sign: AvatarKeys.sign(key)
        height: width

        Sign {
            anchors.centerIn: parent
            name: layer.sign
            tint: layer.tint
            size: layer.width
        }
        CloudImage {
            anchors.fill: parent
            visible: path
            path: layer.key && !layer.sign ? layer.key : ""
        }
    }

    Rectangle {
        anchors { fill: parent; margins: avatar.size * 0.025 }
        radius: width / 2
        color: avatar.own ? Theme.text : Theme.hover

        Layer {
            readonly property bool drawn: sign
            anchors.centerIn: parent
            width: avatar.size * (drawn ? 0.46 : 0.95)
            key: avatar.portrait
            tint: avatar.own ? Theme.ink : Theme.text
        }
    }
    Rectangle {
        anchors.fill: parent
        visible: avatar.balls > 0
        radius: width / 2
        color: "transparent"
        border { width: Math.max(1.5, avatar.size * 0.017); color: Theme.soft }
    }
    Layer {
        width: avatar.size
        key: avatar.balls > 0 ? "" : avatar.frame
    }
    Row {
        anchors { horizontalCenter: parent.horizontalCenter; verticalCenter: parent.bottom; verticalCenterOffset: -1 }
        visible: avatar.size >= 64
        spacing: avatar.size * 0.02
        Repeater {
            model: avatar.balls
            Rectangle {
                width: avatar.size * 0.065
                height: width
                radius: width / 2
                color: Theme.soft
                border { width: 1; color: Theme.panel }
            }
        }
    }
    Plate {
        x: -avatar.size * 0.02
        y: avatar.size * 0.69
        width: avatar.size * 0.3
        height: width
        visible: avatar.corner
        form: Plate.Token
        color: Theme.hover
        edge: Theme.panel
        thickness: avatar.size * 0.02
        Layer { anchors.centerIn: parent; width: avatar.size * 0.16; key: avatar.corner }
    }
    Rectangle {
        x: avatar.size * 0.72
        y: avatar.size * 0.69
        width: avatar.size * 0.28
        height: width
        visible: avatar.badge
        radius: width / 2
        color: Theme.hover
        border { width: avatar.size * 0.02; color: Theme.panel }
        Layer { anchors.centerIn: parent; width: avatar.size * 0.16; key: avatar.badge }
    }
}
