import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Identity

DialogBox {
    id: root
    required property CredentialsPanelManager manager

    tweener: manager.tweener
    boxWidth: Theme.compact ? 520 : 440
    text: Texts.of("Account/SignIn")
    onCancelled: manager.cancel()
    onScreenLeft: manager.withdraw()
    buttons: [
        ActionButton {
            id: register
            text: Texts.of("Account/Register")
            kind: ActionButton.Aside
            onClicked: root.manager.registerAccount(userName.text)
        },
        ActionButton {
            text: Texts.of("Generic/Cancel")
            onClicked: root.manager.cancel()
        },
        ActionButton {
            objectName: "SignIn"
            text: Texts.of("Account/SignIn")
            kind: ActionButton.Commit
            onClicked: root.manager.login(userName.text, password.text)
        }
    ]

    Connections {
        target: root.manager
        function onRegistrationEnded(name: string): void {
            if (name) {
                userName.text = name;
                password.clear();
            }
            register.ControllerSelectable.moveFocus(name ? password : userName);
        }
        function onAnswered(): void {
            for (const field of [userName, password])
                field.clear();
        }
        function onAskedOnceMore(name: string, typed: string): void {
            userName.text = name;
            password.text = typed;
            // The user types the password anew.
            password.forceActiveFocus();
            password.selectAll();
        }
    }
    Column {
        width: parent.width
        spacing: Theme.pad

        InputField {
            id: userName
            objectName: "UserName"
            width: parent.width
            placeholderText: Texts.of("Account/Email")
            inputMethodHints: Qt.ImhEmailCharactersOnly | Qt.ImhNoPredictiveText
            onTextEdited: root.manager.forgetProblem()
            onAccepted: password.forceActiveFocus()
        }
        InputField {
            id: password
            objectName: "Password"
            width: parent.width
            placeholderText: Texts.of("Account/Password")
            echoMode: TextInput.Password
            onTextEdited: root.manager.forgetProblem()
            onAccepted: root.manager.login(userName.text, text)
        }
        Label {
            objectName: "SignInProblem"
            width: parent.width
            visible: text
            text: root.manager.problem
            color: Theme.cannot
            wrapMode: Text.Wrap
            font.pixelSize: Theme.label
        }
    }
}
