import QtQuick
import QtQuick.Templates as T
import Ulvar.Stage
import Ulvar.Foundation

T.TextField {
    id: field
    property bool wrong: false
    property string sign

    implicitWidth: 200
    implicitHeight: Theme.touch + Theme.hair
    leftPadding: sign ? 3 * Theme.pad + 2 : Theme.pad
    rightPadding: Theme.pad
    verticalAlignment: TextInput.AlignVCenter
    selectByMouse: true
    color: Theme.text
    placeholderTextColor: Theme.faint
    selectionColor: Theme.edge
    selectedTextColor: Theme.text
    font { family: Theme.family; pixelSize: Theme.label; weight: Font.Medium; hintingPreference: Font.PreferNoHinting }
    opacity: enabled ? 1 : 0.45
    ControllerSelectable.role: text ? ControllerSelectable.Answer : ControllerSelectable.Asked
    // A line is often pasted with its end, which nobody would see here.
    onTextChanged: {
        const end = text.slice(0, cursorPosition).search(/[\r\n]+$/);
        if (end >= 0)
            remove(end, cursorPosition);
    }

    Label {
        anchors { fill: parent; leftMargin: field.leftPadding; rightMargin: field.rightPadding }
        visible: !field.text && !field.preeditText
        text: field.placeholderText
        color: field.placeholderTextColor
        font: field.font
        elide: Text.ElideRight
    }
    Sign {
        anchors.verticalCenter: parent.verticalCenter
        x: Theme.pad
        visible: name
        name: field.sign
        tint: Theme.soft
        size: Theme.signSmall
    }
    background: Rectangle {
        radius: Theme.corner
        color: Theme.ink
        border {
            width: field.activeFocus ? 2 : Theme.thin
            color: field.wrong ? Theme.cannot : field.activeFocus ? Theme.chosen : Theme.edge
        }
        FocusRing { shown: Theme.led && field.activeFocus }
    }
}
