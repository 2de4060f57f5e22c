import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements

/// A person's profile picture: `Avatar { elements: friend.avatarElements; rank: friend.avatarRank }`. Its rim shows the
/// person's rank, or a frame that the person has won. Pictures below 64 units have no corner and no badge.
Item {
    id: avatar
    property var elements: []
    property int rank: 0
    property bool own: false
    /// Whether the eyes blink, as those of computer players do.
    property bool blinks: false
    /// Whether a frame from the content server loses its colours.
    property bool grey: false
    property real size: 80
    property color ground: Theme.panel

    readonly property var keys: AvatarKeys.completed(elements ?? [], rank)
    readonly property bool isSmall: size < 64
    readonly property string portrait: AvatarKeys.first(keys, "avatar")
    readonly property string frame: AvatarKeys.first(keys, "frame")
    readonly property string corner: isSmall ? "" : AvatarKeys.first(keys, "corner")
    readonly property string badge: isSmall ? "" : AvatarKeys.first(keys, "badge")
    readonly property int balls: AvatarKeys.balls(frame)
    readonly property string frameSign: AvatarKeys.sign(frame)
    readonly property color metal: [Theme.text, Theme.ore, Theme.soft, Theme.credits][balls]
    readonly property real rimWidth: Math.max(2, size * 0.017)

    implicitWidth: size
    implicitHeight: size

    /// A part of the picture: a built-in sign, or a picture from the content server.
    component Layer: Item {
        id: layer
        property string key
        property color tint: Theme.text
        property alias grey: picture.grey
        readonly property string sign: AvatarKeys.sign(key)
        height: width

        Sign {
            anchors.centerIn: parent
            name: layer.sign
            tint: layer.tint
            size: layer.width
        }
        CloudImage {
            id: picture
            anchors.fill: parent
            visible: path
            path: layer.key && !layer.sign ? layer.key : ""
        }
    }

    Rectangle {
        anchors { fill: parent; margins: avatar.size * (avatar.isSmall ? 0.09 : 0.025) + 1 }
        radius: width / 2
        color: avatar.own ? Theme.text : Theme.hover
        border { width: avatar.isSmall && !avatar.own ? 1 : 0; color: Theme.edge }

        Layer {
            id: picture
            anchors.centerIn: parent
            width: sign ? avatar.size * 0.46 : parent.width
            visible: !face.active
            key: avatar.portrait
            tint: avatar.own ? Theme.ink : Theme.text
        }
        Loader {
            id: face
            anchors.centerIn: parent
            active: avatar.blinks && picture.sign === "computer"
            sourceComponent: HALController { tint: Theme.text; size: avatar.size * 0.46 }
        }
    }
    Rectangle {
        anchors.fill: parent
        visible: avatar.balls > 0 || avatar.frameSign
        radius: width / 2
        color: "transparent"
        border { width: avatar.rimWidth; color: avatar.metal }
    }
    Layer {
        width: avatar.size
        key: avatar.balls > 0 || avatar.frameSign ? "" : avatar.frame
        grey: avatar.grey
    }
    // Up to three balls lie side by side on the lower part of the rim.
    Repeater {
        // The three items always exist, because lists reuse a row for another person.
        model: 3
        Rectangle {
            required property int index
            visible: index < avatar.balls
            readonly property real angle: (index - (avatar.balls - 1) / 2) * (avatar.isSmall ? 0.36 : 0.175)
            readonly property real reach: (avatar.size - avatar.rimWidth) / 2
            x: avatar.size / 2 + reach * Math.sin(angle) - width / 2
            y: avatar.size / 2 + reach * Math.cos(angle) - height / 2
            width: avatar.size * (avatar.isSmall ? 0.1 : 0.06) + 2 * border.width
            height: width
            radius: width / 2
            color: avatar.metal
            border { width: avatar.isSmall ? 1.5 : 1; color: avatar.ground }
        }
    }
    Rectangle {
        anchors { horizontalCenter: parent.horizontalCenter; verticalCenter: parent.bottom; verticalCenterOffset: -avatar.rimWidth }
        visible: avatar.frameSign
        width: avatar.size * (avatar.isSmall ? 0.34 : 0.18)
        height: width
        radius: width / 2
        color: avatar.ground

        Sign {
            anchors.centerIn: parent
            name: avatar.frameSign
            tint: avatar.metal
            size: parent.width * 0.8
        }
    }
    Loader {
        active: !avatar.isSmall
        sourceComponent: Item {
            Plate {
                x: -avatar.size * 0.02
                y: avatar.size * 0.69
                width: avatar.size * 0.3
                height: width
                visible: avatar.corner
                form: Plate.Token
                color: Theme.hover
                edge: avatar.ground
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
                border { width: avatar.size * 0.02; color: avatar.ground }
                Layer { anchors.centerIn: parent; width: avatar.size * 0.16; key: avatar.badge }
            }
        }
    }
}
