import QtQuick
import QtQuick.Templates as T
import Ulvar.Stage
import Ulvar.Foundation

/// A field for a text of several lines. It scrolls when the text is higher than the field.
FocusScope {
    id: box
    property alias text: area.text
    property alias placeholderText: area.placeholderText
    property alias readOnly: area.readOnly
    property alias cursorPosition: area.cursorPosition
    property int maximumLength: 0
    /// The user has left the field, or the field was hidden.
    signal editingFinished

    implicitWidth: 320
    implicitHeight: 5 * Theme.label * 1.5 + 2 * Theme.pad
    opacity: enabled ? 1 : 0.45

    Rectangle {
        anchors.fill: parent
        radius: Theme.corner
        color: Theme.ink
        border { width: area.activeFocus ? 2 : Theme.thin; color: area.activeFocus ? Theme.chosen : Theme.edge }
        FocusRing { shown: Theme.led && area.activeFocus }
    }
    Flickable {
        anchors { fill: parent; margins: 2 }
        clip: true
        boundsBehavior: Flickable.StopAtBounds
        T.ScrollBar.vertical: ScrollBar {}

        T.TextArea.flickable: T.TextArea {
            id: area
            focus: true
            ControllerSelectable.role: readOnly ? ControllerSelectable.Reads : ControllerSelectable.Asked
            padding: Theme.pad - 2
            implicitHeight: contentHeight + topPadding + bottomPadding
            wrapMode: TextEdit.Wrap
            textFormat: TextEdit.PlainText
            selectByMouse: true
            color: Theme.text
            selectionColor: Theme.edge
            selectedTextColor: Theme.text
            font { family: Theme.family; pixelSize: Theme.label; weight: Font.Medium; hintingPreference: Font.PreferNoHinting }
            onActiveFocusChanged: if (!activeFocus) box.editingFinished()
            onTextChanged: {
                if (box.maximumLength > 0 && length > box.maximumLength)
                    remove(box.maximumLength, length);
            }
        }
    }
    Label {
        anchors { left: parent.left; right: parent.right; top: parent.top; margins: Theme.pad }
        visible: !area.text && !area.preeditText
        text: area.placeholderText
        color: Theme.faint
        font: area.font
        wrapMode: Text.Wrap
    }
}
