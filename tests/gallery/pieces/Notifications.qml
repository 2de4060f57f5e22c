import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Pieces

Item {
    anchors.fill: parent

    NotificationsManager { id: notifications }

    Page {
        Section {
            title: "Notices"
            note: "They come one after the other, for three seconds each. A click sends one away."
            wide: true

            ActionButton {
                text: "Short"
                onClicked: notifications.notify("Juno charged 3 power for 2 points")
            }
            ActionButton {
                text: "Long"
                onClicked: notifications.notify("Your opponent has left the game. A computer player has taken the seat and plays on, so that everybody else can finish the round and see who wins.")
            }
        }
    }
    NotificationBar { manager: notifications }
    Component.onCompleted: notifications.notify("Juno charged 3 power for 2 points")
}
