import QtQuick
import Ulvar.Stage
import Ulvar.Pieces
import Ulvar.Foundation

Item {
    anchors.fill: parent

    LoadingBlockerManager { id: blocker }

    Page {
        Section {
            title: "Waiting, and messages"
            wide: true

            ActionButton {
                text: "Wait, with a way out after two seconds"
                onClicked: blocker.show("Loading", "Cancel", 2)
            }
            ActionButton {
                text: "Message"
                onClicked: blocker.show("No answer", "OK", 0)
            }
            ActionButton {
                text: "Long message"
                onClicked: blocker.show("The game server doesn't answer. Your turn is kept on this device and will be sent as soon as it is back.", "OK", 0)
            }
        }
    }
    LoadingBlocker { manager: blocker }
    Component.onCompleted: blocker.show("Loading", "Cancel", 2)
}
