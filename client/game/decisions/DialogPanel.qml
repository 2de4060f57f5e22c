import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Game

/// A dialog with a question, a number to choose, a warning or help.
GameDialog {
    id: root
    required property DialogPanelManager manager

    panel: manager
    canWait: manager.isQuestion || manager.warning
    // Not where the guide of a lesson speaks.
    explains: !manager.isQuestion && !manager.canCancel && GameAreas.guide === 0
    subject: manager.title + manager.text
    // Help and warnings take the keys, but with the pointer the player can go on beside them.
    keepsKeys: !manager.isQuestion
    onCancelled: if (!manager.isQuestion) manager.confirm()

    Row {
        width: parent.width
        spacing: Theme.pad

        Sign {
            anchors.verticalCenter: parent.verticalCenter
            visible: root.manager.warning
            name: "warning"
            tint: Theme.cannot
            size: Theme.signLarge
        }
        Label {
            objectName: "dialogTitle"
            width: parent.width - (root.manager.warning ? Theme.signLarge + Theme.pad : 0)
                   - (root.canWait ? Theme.touch : 0)
            wrapMode: Text.Wrap
            text: root.manager.title
            font.pixelSize: Theme.title
        }
    }
    SignText {
        width: parent.width
        text: root.manager.text
        color: Theme.soft
        lineHeight: root.narrow ? 0.9 : 1.15
        font.pixelSize: root.narrow ? Theme.label : Theme.label + 1
    }
    Item {
        width: parent.width
        height: counter.height
        visible: root.manager.counterText

        Row {
            anchors.verticalCenter: parent.verticalCenter
            spacing: Theme.pad

            Sign { anchors.verticalCenter: parent.verticalCenter; name: "tech-tile"; tint: Theme.text; size: Theme.signLarge }
            Label { anchors.verticalCenter: parent.verticalCenter; text: root.manager.counterText }
        }
        CounterBox {
            id: counter
            anchors.right: parent.right
            answer: "Counter0"
            counter: root.manager.counter
        }
    }
    Item {
        width: parent.width
        height: buttons.height + (toggle.visible ? toggle.height - Theme.pad : Theme.pad)

        CheckBox {
            id: toggle
            width: parent.width
            visible: root.manager.toggleText
            text: root.manager.toggleText
            checked: root.manager.toggled
            onToggled: root.manager.toggled = checked
        }
        PanelButtons {
            id: buttons
            anchors.bottom: parent.bottom

            PanelButton {
                objectName: "DialogNo"
                visible: root.manager.canCancel
                text: Texts.of(root.manager.warning ? "Actions/UndoTurn" : "Actions/No")
                sign: root.manager.warning ? "undo" : ""
                onClicked: root.manager.cancel()
            }
            PanelButton {
                objectName: "DialogYes"
                // Help has other words on its button than a question, so that the button isn't taken for an answer.
                text: Texts.of(root.manager.canCancel ? "Actions/Yes" : root.manager.isQuestion ? "Actions/Confirm" : "Help/GotIt")
                sign: "check"
                kind: ActionButton.Commit
                onClicked: root.manager.confirm()
            }
        }
    }
}
