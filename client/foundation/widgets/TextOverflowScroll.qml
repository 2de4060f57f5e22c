import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// A label that scrolls when its text doesn't fit: it waits, goes to the end, waits, and glides back. One that wraps
/// its lines scrolls up and down.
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
    // People read a line in the time that its length takes, whichever way the text moves.
    readonly property real unitsPerSecond: font.pixelSize * (vertical ? 10 * font.pixelSize / width : 1)
    readonly property real secondsToEnd: overflow / (unitsPerSecond * scrollSpeed)
    readonly property real secondsBack: overflow / (unitsPerSecond * resetSpeed)
    readonly property real offset: {
        if (overflow === 0)
            return 0;
        const there = (scroll.value - waitDuration) / secondsToEnd;
        const back = (scroll.to - scroll.value) / secondsBack;
        return Math.round(overflow * Math.max(0, Math.min(1, there, back)));
    }

    implicitWidth: natural.width
    implicitHeight: label.implicitHeight
    clip: overflow > 0
    onTextChanged: scroll.restart()

    // An elided label doesn't say how long it would be.
    TextMetrics {
        id: natural
        font: label.font
        text: label.text
    }

    Label {
        id: label
        readonly property bool whole: root.vertical || root.offset > 0 || root.overflow === 0
        x: root.vertical ? 0 : -root.offset
        y: root.vertical ? (root.overflow > 0 ? -root.offset : (root.height - height) / 2) : 0
        width: root.width + (root.vertical || !whole ? 0 : root.overflow)
        height: root.vertical ? implicitHeight : root.height
        elide: whole ? Text.ElideNone : Text.ElideRight
        // Names may contain ends of lines.
        maximumLineCount: root.vertical ? 2147483647 : 1
    }
    Drift {
        id: scroll
        running: root.overflow > 0 && Theme.motion > 0
        to: 2 * root.waitDuration + root.secondsToEnd + root.secondsBack
    }
}
