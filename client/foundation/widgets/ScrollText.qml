import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// One line of text. If it is too long, it runs through from right to left, with a pause before each round.
Item {
    id: root
    property alias text: label.text
    property alias color: label.color
    property alias font: label.font
    /// The speed in units per second, and the pause in seconds.
    property real scrollSpeed: 60
    property real scrollBreak: 3

    readonly property bool scrolling: natural.width > width && Theme.motion > 0
    readonly property real round: natural.width + Theme.wide

    implicitWidth: natural.width
    implicitHeight: label.implicitHeight
    clip: scrolling
    onTextChanged: run.restart()

    // Measures the full length of the text, which an elided label doesn't tell.
    TextMetrics {
        id: natural
        font: label.font
        text: label.text
    }

    Row {
        x: -Math.round(Math.max(0, run.value - root.scrollBreak) * root.scrollSpeed)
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
    Drift {
        id: run
        running: root.scrolling
        to: root.scrollBreak + root.round / root.scrollSpeed
    }
}
