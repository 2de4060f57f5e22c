import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Game
import Ulvar.Pieces

Item {
    id: piece
    anchors.fill: parent

    GoToNextGameManager { id: next }
    BrainstoneSwitches { id: brainstone }
    BrainstoneSample { id: question }

    Page {
        interactive: false

        Section {
            title: "To the next game"
            note: "In the corner, where it waits in a game. While it is small it can't be clicked."

            Repeater {
                model: ["Enter", "EnterSmall", "Exit"]
                ActionButton {
                    required property string modelData
                    text: modelData
                    current: next.tweener.current === modelData
                    onClicked: next.tweener.start(modelData)
                }
            }
        }
        Section {
            title: "Skip what takes long"

            Toggle {
                id: calculates
                width: 240
                text: "The program calculates"
            }
            SkipButton { calculating: calculates.checked }
        }
        Section {
            title: "The brainstone"

            BrainstoneOptions {
                width: 300
                switches: brainstone
            }
            ActionButton {
                text: "Pay with it?"
                onClicked: question.askForPower(brainstone)
            }
            ActionButton {
                text: "Give it away?"
                onClicked: question.askForToken(brainstone)
            }
            Label { text: question.answer || "Nothing asked yet" }
        }
    }
    NextGameButton { manager: next }
    Component.onCompleted: next.tweener.start("EnterSmall")
}
