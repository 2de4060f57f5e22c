import QtQuick
import QtQuick.Templates as T
import Ulvar.Stage
import Ulvar.Foundation

/// A switch that is on or off: `Toggle { text: Texts.of("Options/Music"); width: 240 }`. The text is at its other end.
T.Switch {
    id: toggle
    property color ink: Theme.text

    implicitWidth: text ? implicitContentWidth : implicitIndicatorWidth
    implicitHeight: Theme.touch
    opacity: enabled ? 1 : 0.45

    contentItem: Label {
        rightPadding: toggle.implicitIndicatorWidth + Theme.gap
        text: toggle.text
        color: toggle.ink
        elide: Text.ElideRight
        font.pixelSize: Theme.label
    }
    indicator: Rectangle {
        x: toggle.width - width
        y: (toggle.height - height) / 2
        implicitWidth: 52
        implicitHeight: 28
        radius: height / 2
        color: toggle.checked ? Theme.text : "transparent"
        border { width: toggle.checked ? 0 : 2; color: toggle.hovered ? Theme.soft : Theme.faint }

        Rectangle {
            readonly property real margin: (parent.height - height) / 2
            x: margin + toggle.visualPosition * (parent.width - width - 2 * margin)
            y: margin
            width: Theme.sign
            height: width
            radius: height / 2
            color: toggle.checked ? Theme.ink : Theme.faint

            Behavior on x { NumberAnimation { duration: Theme.quick } }

            Sign {
                anchors.centerIn: parent
                visible: toggle.checked
                name: "check"
                tint: Theme.text
                size: Theme.signMark
            }
        }
        FocusRing { shown: toggle.visualFocus }
    }
    ClickSound {}
}
