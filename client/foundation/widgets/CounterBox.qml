import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// A counter between its minus and its plus, with the sign of what it counts: `CounterBox { counter: steps; sign: "ore" }`.
Row {
    id: box
    /// Nothing for a moment when it has been taken away.
    required property Counter counter
    property string sign
    /// Stands behind the number, as in "3×".
    property string suffix
    /// The number can be typed as well.
    property bool editable: false
    property real numberWidth: 68

    spacing: Theme.hair

    /// At the end of its way a button is switched off, and whoever has pressed it by keys goes on with the other.
    function press(button: Item, other: Item, change: var): void {
        const byKeys = button.visualFocus;
        change();
        if (byKeys && !button.enabled)
            button.ControllerSelectable.moveFocus(other);
    }

    ActionButton {
        id: minus
        objectName: "minus"
        sign: "minus"
        autoRepeat: true
        enabled: box.enabled && box.counter?.value > box.counter?.minValue
        onClicked: box.press(minus, plus, () => box.counter.minus())
    }
    Item {
        width: Math.max(box.numberWidth, content.width + 2 * Theme.gap)
        height: parent.height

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

                // So that a 1 doesn't move what stands beside it.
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
        objectName: "plus"
        sign: "plus"
        autoRepeat: true
        enabled: box.enabled && box.counter?.value < box.counter?.maxValue
        onClicked: box.press(plus, minus, () => box.counter.plus())
    }
}
