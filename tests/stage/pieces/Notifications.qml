import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

Item {
    NotificationsManager { id: notifications }

    ActionButton {
        anchors.centerIn: parent
        text: "Notify"
        onClicked: notifications.notify("Juno charged 3 power for 2 points")
    }
    NotificationBar { manager: notifications }
    Component.onCompleted: notifications.notify("Juno charged 3 power for 2 points")
}
