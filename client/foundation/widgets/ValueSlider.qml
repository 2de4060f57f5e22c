import QtQuick
import QtQuick.Templates as T
import Ulvar.Stage

/// Sets a value between two others: `ValueSlider { from: 0; to: 100; value: 60; onMoved: ... }`.
T.Slider {
    id: slider

    implicitWidth: 200
    implicitHeight: Theme.touch
    leftPadding: handle.width / 2
    rightPadding: leftPadding
    opacity: enabled ? 1 : 0.45

    background: Rectangle {
        x: slider.leftPadding
        y: (slider.height - height) / 2
        width: slider.availableWidth
        height: Theme.hair
        radius: height / 2
        color: Theme.line

        Rectangle {
            width: slider.visualPosition * parent.width
            height: parent.height
            radius: height / 2
            color: Theme.text
        }
    }
    handle: Rectangle {
        x: slider.visualPosition * slider.availableWidth
        y: (slider.height - height) / 2
        implicitWidth: Theme.signSmall + 2 * border.width
        implicitHeight: implicitWidth
        radius: height / 2
        color: Theme.text
        border { width: 3; color: Theme.ink }

        FocusRing { shown: slider.visualFocus }
    }
}
