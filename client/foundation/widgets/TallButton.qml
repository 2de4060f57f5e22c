import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// A sign above its word, as in the bar of a game: `TallButton { text: "Mine"; sign: "build"; open: true; current: chosen }`.
ActionButton {
    id: button
    /// One of the things that can be done now.
    property bool open: false

    implicitWidth: Theme.compact ? 105 : 92
    implicitHeight: Theme.compact ? 68 : 72
    leftPadding: 2
    rightPadding: 2

    contentItem: Item {
        Sign {
            anchors { horizontalCenter: parent.horizontalCenter; top: parent.top; topMargin: Theme.compact ? 10 : Theme.pad }
            name: button.sign
            tint: button.ink
            size: Theme.signLarge - 2
            opacity: button.enabled ? 1 : 0.6
        }
        Label {
            anchors { bottom: parent.bottom; bottomMargin: Theme.compact ? 9 : Theme.pad - 1 }
            width: parent.width
            horizontalAlignment: Text.AlignHCenter
            text: button.text
            color: button.ink
            elide: Text.ElideRight
            // Long words get smaller before they are cut.
            fontSizeMode: Text.HorizontalFit
            minimumPixelSize: Theme.compact ? Theme.caption : Theme.caption - 1
            font { pixelSize: Theme.compact ? Theme.caption : Theme.readable(Theme.label - 1); weight: Font.DemiBold }
        }
    }
    Rectangle {
        anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: Theme.hair - 1 }
        visible: button.open && button.enabled && !button.current
        width: 18
        height: 3
        radius: height / 2
        color: Theme.can
    }
}
