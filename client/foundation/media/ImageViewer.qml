import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// Shows pictures one at a time, as large as the screen allows. The item inside draws the current one:
///
///     ImageViewer { id: viewer; CloudImage { anchors.fill: parent; path: viewer.current } }
///     viewer.show([path, path], 1)
Modal {
    id: viewer
    property var pictures: []
    property int index: 0
    readonly property string current: pictures[index] ?? ""
    /// The item that draws the current picture. The viewer takes its shape from the item's `pictureSize`.
    default property alias picture: frame.data

    function show(paths: var, first: int): void {
        pictures = paths;
        index = first;
        open = true;
    }
    function turn(steps: int): void {
        index = Math.max(0, Math.min(pictures.length - 1, index + steps));
    }

    anchors.fill: parent
    opacity: open ? 1 : 0
    visible: open || opacity > 0
    onCancelled: open = false

    Behavior on opacity { NumberAnimation { duration: Theme.quick } }

    Veil {
        anchors.fill: parent
        opacity: 0.85
        onClicked: viewer.open = false
    }
    Panel {
        anchors.centerIn: parent
        isGround: true
        width: frame.width + 20
        height: frame.height + 20
        scale: viewer.open ? 1 : 0.8
        // The item draws its picture for its present size, so it is drawn again when the viewer has grown to full size.
        onScaleChanged: if (scale === 1) frame.children[0]?.update()

        Behavior on scale { NumberAnimation { duration: Theme.normal; easing.type: Easing.InOutCubic } }

        Item {
            id: frame
            readonly property size pictureSize: children[0]?.pictureSize ?? Qt.size(0, 0)
            readonly property real ratio: pictureSize.height > 0 ? pictureSize.width / pictureSize.height : 16 / 9
            readonly property size room: Qt.size(viewer.width - 200, viewer.height - 40)
            anchors.centerIn: parent
            width: Math.min(room.width, room.height * ratio)
            height: width / ratio
        }
    }
    RoundButton {
        objectName: "PreviousPicture"
        anchors { left: parent.left; leftMargin: Theme.wide; verticalCenter: parent.verticalCenter }
        visible: viewer.index > 0
        sign: "left"
        onClicked: viewer.turn(-1)
    }
    RoundButton {
        objectName: "NextPicture"
        anchors { right: parent.right; rightMargin: Theme.wide; verticalCenter: parent.verticalCenter }
        visible: viewer.index < viewer.pictures.length - 1
        sign: "right"
        onClicked: viewer.turn(1)
    }
    RoundButton {
        objectName: "ClosePicture"
        anchors { right: parent.right; top: parent.top; margins: Theme.wide }
        sign: "close"
        onClicked: viewer.open = false
    }
}
