import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// A line that runs round when it is too long, with a pause before each round: a few times, and again under the mouse.
Item {
    id: root
    property alias text: label.text
    property alias color: label.color
    property alias font: label.font
    /// In units per second, and in seconds.
    property real scrollSpeed: 60
    property real scrollBreak: 3

    readonly property bool scrolling: natural.width > width && visible && Theme.motion > 0
    readonly property real round: natural.width + Theme.wide

    implicitWidth: natural.width
    implicitHeight: label.implicitHeight
    clip: scrolling

    function restart(): void {
        run.stop();
        line.x = 0;
        if (scrolling)
            run.start();
    }
    onTextChanged: Qt.callLater(restart)
    onScrollingChanged: Qt.callLater(restart)
    Component.onCompleted: Qt.callLater(restart)

    // An elided label doesn't say how long it would be.
    TextMetrics {
        id: natural
        font: label.font
        text: label.text
    }

    HoverHandler {
        enabled: root.scrolling
        onHoveredChanged: if (hovered && !run.running) root.restart()
    }
    Row {
        id: line
        height: parent.height
        spacing: Theme.wide

        Label {
            id: label
            width: root.scrolling ? natural.width : root.width
            height: parent.height
            elide: root.scrolling || natural.width <= root.width ? Text.ElideNone : Text.ElideRight
        }
        Label {
            visible: root.scrolling
            height: parent.height
            text: label.text
            color: label.color
            font: label.font
        }
    }
    SequentialAnimation {
        id: run
        loops: 3

        PauseAnimation { duration: 1000 * root.scrollBreak }
        NumberAnimation {
            target: line
            property: "x"
            from: 0
            to: -root.round
            duration: 1000 * root.round / root.scrollSpeed
        }
    }
}
