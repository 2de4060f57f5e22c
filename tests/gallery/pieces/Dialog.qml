import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Menu
import Ulvar.Pieces

Item {
    id: piece
    readonly property string passing: "Pass for this round?\nYou still have 4 power to spend. After passing you wait for the next round."

    anchors.fill: parent

    YesNoActionPanelManager { id: dialog }
    ParentalLockManager {
        id: lock
        property int times: 0
        onPassed: times++
    }

    Page {
        Section {
            title: "A question"
            note: "It waits for an answer, and keeps clicks and keys from what lies below."
            wide: true

            ActionButton {
                text: "Ask"
                onClicked: dialog.ask(piece.passing)
            }
            ActionButton {
                text: "Ask, and let people look at the board"
                onClicked: dialog.ask("Play the planned moves now?", true)
            }
        }
        Section {
            title: "For some people"

            ActionButton {
                text: `For grown-ups: ${lock.times}`
                onClicked: lock.ask()
            }
            ActionButton {
                text: "For testers"
                onClicked: testers.tweener.start("Enter")
            }
        }
    }
    ParentalLock { lock: lock }
    TestersBox { id: testers }
    YesNoPanel { manager: dialog }
    Component.onCompleted: dialog.ask(passing)
}
