import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// In the place of what only people with an account have: `NotSignedIn { onWanted: root.manager.signIn() }`.
Column {
    id: root
    signal wanted()

    anchors.centerIn: parent
    spacing: Theme.room

    Label {
        anchors.horizontalCenter: parent.horizontalCenter
        text: Texts.of("Account/NotSignedIn")
        color: Theme.faint
    }
    ActionButton {
        objectName: "SignInNow"
        anchors.horizontalCenter: parent.horizontalCenter
        text: Texts.of("Account/SignIn")
        onClicked: root.wanted()
    }
}
