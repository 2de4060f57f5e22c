import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// A counter's number between a minus and a plus button: `CounterBox { counter: steps; sign: "ore" }`.
/// A button is off at its bound, but keeps the frame of the keys: on the other button, Enter would take a step back.
Row {
    id: box
    /// The counter, which is null for a moment after C++ has deleted it.
    required property Counter counter
    property string sign
    /// A text behind the number, as in "3×".
    property string suffix
    /// Whether the user can also type the number.
    property bool editable: false
    property real numberWidth: 68
    /// The name under which the game's question knows the counter, if it does
    property string answer: ""

    spacing: Theme.hair

    ActionButton {
        id: minus
        objectName: box.answer + "minus"
        anchors.verticalCenter: parent.verticalCenter
        sign: "minus"
        autoRepeat: true
        enabled: box.enabled && (visualFocus || box.counter?.value > box.counter?.minValue)
        onClicked: box.counter.minus()
    }
    Item {
        width: Math.max(box.numberWidth, content.width + 2 * Theme.gap)
        height: minus.height

        Row {
            id: content
            anchors.centerIn: parent
            spacing: Theme.hair

            Sign {
                anchors.verticalCenter: parent.verticalCenter
                visible: name
                name: box.sign
            }
            TextInput {
                id: number
                anchors.verticalCenter: parent.verticalCenter
                width: Math.max(implicitWidth, zeros.width)
                enabled: box.editable
                selectByMouse: true
                text: (box.counter?.value ?? "") + box.suffix
                inputMethodHints: Qt.ImhFormattedNumbersOnly
                color: box.enabled ? Theme.text : Theme.faint
                selectionColor: Theme.edge
                font { family: Theme.family; pixelSize: Theme.readable(18); weight: Font.Bold }
                onEditingFinished: {
                    box.counter.setText(text);
                    text = Qt.binding(() => box.counter?.value ?? "");
                }

                // The number has the width of its digits as zeros, so that a narrow 1 doesn't move the items beside it.
                TextMetrics {
                    id: zeros
                    font: number.font
                    text: "0".repeat(number.text.length)
                }
            }
        }
    }
    ActionButton {
        id: plus
        objectName: box.answer + "plus"
        anchors.verticalCenter: parent.verticalCenter
        sign: "plus"
        autoRepeat: true
        enabled: box.enabled && (visualFocus || box.counter?.value < box.counter?.maxValue)
        onClicked: box.counter.plus()
    }
}
