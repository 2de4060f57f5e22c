import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Pieces

Page {
    SignInSample { id: sample }

    Section {
        title: "Sign in"
        note: "At the platform that assets/options names. Without one it fails at once."
        wide: true

        ActionButton {
            text: "Log in"
            enabled: !sample.running
            onClicked: sample.startLogin()
        }
        ActionButton {
            text: "Cancel"
            enabled: sample.stoppable
            onClicked: sample.cancelLogin()
        }
        ActionButton {
            text: "Log out"
            onClicked: sample.startLogout()
        }
        ActionButton {
            text: "Test the account service"
            enabled: !sample.running
            onClicked: sample.testAccounts()
        }
        ActionButton {
            text: "Delete the stored token"
            onClicked: sample.deleteToken()
        }
        Label {
            width: 400
            wrapMode: Text.Wrap
            text: sample.text
        }
    }
    Section {
        title: "This device"
        note: "In statistics it has a name of its own, which stays."

        Label { text: sample.device }
    }
}
