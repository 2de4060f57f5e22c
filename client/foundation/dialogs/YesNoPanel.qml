import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

Modal {
    id: root
    required property YesNoActionPanelManager manager

    anchors.fill: parent
    open: manager.tweener.open
    subject: manager.text
    folded: manager.tweener.current === "Hide"
    commitFirst: manager.yesFirst
    onCancelled: manager.hide()

    Tweened {
        tweener: root.manager.tweener
        PanelLayout { name: "Exit"; opacity: 0 }
        PanelLayout { name: "Hide"; opacity: 0 }

        Veil {
            anchors.fill: parent
            visible: !root.folded
        }
    }
    Tweened {
        tweener: root.manager.tweener
        PanelLayout { name: "Enter"; seconds: Theme.normal / 1000; easing: Theme.easeIn }
        PanelLayout { name: "Exit"; seconds: Theme.normal / 1000; easing: Theme.easeOut; y: Theme.wide; opacity: 0 }
        PanelLayout {
            name: "Hide"
            seconds: Theme.normal / 1000
            easing: Theme.easeMove
            y: (root.height - box.height) / 2 - Theme.wide
        }

        MessageBox {
            id: box
            anchors.centerIn: parent
            text: root.manager.text
            folded: root.folded
            corner: [
                ActionButton {
                    visible: root.folded && root.manager.noVisible
                    text: root.manager.noText
                    onClicked: root.manager.answer(false)
                },
                ActionButton {
                    visible: root.folded
                    text: root.manager.yesText
                    onClicked: root.manager.answer(true)
                },
                ActionButton {
                    objectName: "fold"
                    visible: root.manager.canFold
                    sign: root.folded ? "up" : "down"
                    kind: ActionButton.Aside
                    onClicked: root.manager.toggleVisibility()
                }
            ]

            ActionButton {
                width: Math.min(implicitWidth, box.room)
                visible: root.manager.noVisible
                text: root.manager.noText
                onClicked: root.manager.answer(false)
            }
            ActionButton {
                width: Math.min(implicitWidth, box.room)
                text: root.manager.yesText
                kind: ActionButton.Commit
                // The gamepad's button for committing presses "yes" only if the focus is on "yes" first. Otherwise the
                // user must choose an answer.
                ControllerSelectable.role: root.manager.yesFirst ? ControllerSelectable.Commits : ControllerSelectable.Answer
                onClicked: root.manager.answer(true)
            }
        }
    }
}
