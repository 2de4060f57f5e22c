import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// Says why a page that needs an account is empty, and offers to sign in or to try again: `NotSignedIn { reason:
/// root.manager.problem; onWanted: root.manager.signIn() }`.
Column {
    id: root
    property alias reason: label.text
    signal wanted()

    anchors.centerIn: parent
    spacing: Theme.room

    Label {
        id: label
        anchors.horizontalCenter: parent.horizontalCenter
        color: Theme.faint
    }
    ActionButton {
        objectName: "SignInNow"
        anchors.horizontalCenter: parent.horizontalCenter
        text: Texts.of(root.reason === Texts.of("Account/NotSignedIn") ? "Account/SignIn" : "Generic/TryAgain")
        onClicked: root.wanted()
    }
}
