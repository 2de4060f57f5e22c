import QtQuick
import QtQuick.Templates as T
import Ulvar.Stage
import Ulvar.Foundation

/// A button of a group within the same parent. Only one button of the group is on.
T.RadioButton {
    id: radio

    implicitWidth: implicitContentWidth
    implicitHeight: Theme.touch
    opacity: enabled ? 1 : 0.45

    contentItem: Label {
        leftPadding: radio.implicitIndicatorWidth + Theme.gap
        text: radio.text
        color: radio.checked || radio.hovered ? Theme.text : Theme.soft
        elide: Text.ElideRight
        font { pixelSize: Theme.label; weight: radio.checked ? Font.DemiBold : Font.Medium }
    }
    indicator: Rectangle {
        y: (radio.height - height) / 2
        implicitWidth: Theme.signLarge
        implicitHeight: Theme.signLarge
        radius: height / 2
        color: "transparent"
        border { width: 2; color: radio.checked ? Theme.text : Theme.faint }

        Rectangle {
            anchors.centerIn: parent
            visible: radio.checked
            width: Theme.signMark
            height: width
            radius: height / 2
            color: Theme.text
        }
        FocusRing { shown: radio.visualFocus }
    }
    ClickSound {}
}
