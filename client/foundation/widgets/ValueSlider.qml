import QtQuick
import QtQuick.Templates as T
import Ulvar.Stage

/// A slider for a number between `from` and `to`: `ValueSlider { from: 0; to: 100; value: 60; onMoved: ... }`.
T.Slider {
    id: slider
    /// Whether each step has a mark, because there are few steps.
    property bool showsSteps: false

    snapMode: stepSize > 0 ? T.Slider.SnapAlways : T.Slider.NoSnap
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
        Repeater {
            model: slider.showsSteps ? 1 + (slider.to - slider.from) / slider.stepSize : 0
            Rectangle {
                required property int index
                readonly property real share: index * slider.stepSize / (slider.to - slider.from)
                x: share * parent.width - width / 2
                anchors.verticalCenter: parent.verticalCenter
                width: Theme.gap
                height: width
                radius: width / 2
                color: share <= slider.visualPosition ? Theme.text : Theme.line
            }
        }
    }
    handle: Rectangle {
        x: slider.leftPadding + slider.visualPosition * slider.availableWidth - width / 2
        y: (slider.height - height) / 2
        implicitWidth: Theme.signSmall + 2 * border.width
        implicitHeight: implicitWidth
        radius: height / 2
        color: Theme.text
        border { width: 3; color: Theme.ink }

        FocusRing { shown: slider.visualFocus }
    }
}
