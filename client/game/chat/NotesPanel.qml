import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Game

/// The player's notes
Modal {
    id: root
    required property NotesPanelManager manager

    anchors.fill: parent
    // On phones, questions open in the same place. They stay behind the notes while the user writes.
    z: notes.activeFocus ? 1 : 0
    open: manager.tweener.open

    Tweened {
        tweener: root.manager.tweener
        PanelLayout { name: "Enter"; seconds: Theme.normal / 1000; easing: Theme.easeIn }
        PanelLayout { name: "Exit"; seconds: Theme.quick / 1000; easing: Theme.easeOut; opacity: 0 }

        LogPlace {
            subject: "Notes"
            onClosed: root.manager.close()

            TextBox {
                id: notes
                objectName: "notes"
                anchors { fill: parent; margins: Theme.pad; topMargin: Theme.touch }
                enabled: root.manager.editable
                placeholderText: Texts.of(!enabled ? "Generic/Loading" : root.manager.shared ? "Notes/WriteTogether" : "Notes/Write")
                // The user can write at once. On touch screens the keyboard would cover the notes, so they wait for a
                // tap.
                readonly property bool isWanted: enabled && root.open && !InputTypeHelper.touches
                onIsWantedChanged: if (isWanted) ControllerSelectable.requestFocus()
                onTextChanged: root.manager.write(text)

                Connections {
                    target: root.manager
                    function onChanged() {
                        if (notes.text === root.manager.text) return;
                        notes.text = root.manager.text;
                        // The cursor goes to the end, where the user continues the text.
                        notes.cursorPosition = notes.text.length;
                    }
                }
            }
        }
    }
}
