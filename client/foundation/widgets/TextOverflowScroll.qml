import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// A label that scrolls when its text doesn't fit: it waits, goes to the end, waits, and glides back. One that wraps
/// its lines scrolls up and down. It does so a few times and again under the mouse, for a window where nothing moves
/// lets the device rest.
Item {
    id: root
    property alias text: label.text
    property alias color: label.color
    property alias font: label.font
    property alias wrapMode: label.wrapMode
    property alias horizontalAlignment: label.horizontalAlignment
    /// In seconds.
    property real waitDuration: 2
    /// In heights of the type per second.
    property real scrollSpeed: 1
    property real resetSpeed: 5

    readonly property bool vertical: wrapMode !== Text.NoWrap
    readonly property real overflow: Math.max(0, vertical ? label.height - height : natural.width - width)
    readonly property bool scrolling: overflow > 0 && visible && Theme.motion > 0
    // People read a line in the time that its length takes, whichever way the text moves.
    readonly property real unitsPerSecond: font.pixelSize * (vertical ? 10 * font.pixelSize / width : 1)
    property real offset: 0

    implicitWidth: natural.width
    implicitHeight: label.implicitHeight
    clip: overflow > 0

    function restart(): void {
        scroll.stop();
        offset = 0;
        if (scrolling)
            scroll.start();
    }
    onTextChanged: Qt.callLater(restart)
    onOverflowChanged: Qt.callLater(restart)
    onScrollingChanged: Qt.callLater(restart)
    Component.onCompleted: Qt.callLater(restart)

    // An elided label doesn't say how long it would be.
    TextMetrics {
        id: natural
        font: label.font
        text: label.text
    }

    HoverHandler {
        enabled: root.overflow > 0
        onHoveredChanged: if (hovered && !scroll.running) root.restart()
    }
    Label {
        id: label
        readonly property bool whole: root.vertical || root.offset > 0 || root.overflow === 0
        x: root.vertical ? 0 : -root.offset
        y: root.vertical ? (root.overflow > 0 ? -root.offset : (root.height - height) / 2) : 0
        width: root.width + (root.vertical || !whole ? 0 : root.overflow)
        height: root.vertical ? implicitHeight : root.height
        elide: whole ? Text.ElideNone : Text.ElideRight
    }
    SequentialAnimation {
        id: scroll
        loops: 3

        PauseAnimation { duration: 1000 * root.waitDuration }
        NumberAnimation {
            target: root
            property: "offset"
            to: root.overflow
            duration: 1000 * root.overflow / (root.unitsPerSecond * root.scrollSpeed)
        }
        PauseAnimation { duration: 1000 * root.waitDuration }
        NumberAnimation {
            target: root
            property: "offset"
            to: 0
            duration: 1000 * root.overflow / (root.unitsPerSecond * root.resetSpeed)
        }
    }
}
