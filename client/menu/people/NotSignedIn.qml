import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// Asks the user to sign in, in the place of a page that needs an account: `NotSignedIn { onWanted:
/// root.manager.signIn() }`.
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
