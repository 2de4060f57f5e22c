import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Identity

DialogBox {
    id: root
    required property RegisterPanelManager manager

    function clear(): void {
        for (const field of [email, email2, password, password2])
            field.clear();
    }
    function submit(): void {
        manager.submit(email.text, email2.text, password.text, password2.text);
        // The user types the wrong field anew.
        const wrong = [email2, password2].find(field => field.wrong);
        wrong?.forceActiveFocus();
        wrong?.selectAll();
    }

    tweener: manager.tweener
    boxWidth: Theme.compact ? 420 : 354
    text: Texts.of("Account/NewAccount")
    onCancelled: manager.cancel()
    onScreenLeft: manager.withdraw()
    onOpenChanged: {
        if (!open || !manager.email || manager.email === email.text)
            return;
        clear();
        email.text = manager.email;
        email2.forceActiveFocus();
    }
    buttons: [
        ActionButton {
            objectName: "CancelRegistration"
            text: Texts.of("Generic/Cancel")
            onClicked: root.manager.cancel()
        },
        ActionButton {
            objectName: "SubmitRegistration"
            text: Texts.of("Account/Register")
            kind: ActionButton.Commit
            visible: !root.manager.busy
            onClicked: root.submit()
        }
    ]

    Connections {
        target: root.manager
        function onAnswered(): void {
            root.clear();
        }
    }

    component Field: InputField {
        property Item next
        width: parent.width
        enabled: !root.manager.busy
        onTextEdited: root.manager.forgetProblem()
        onAccepted: next === email ? root.submit() : next.forceActiveFocus()
    }
    Column {
        width: parent.width
        spacing: Theme.pad

        Field {
            id: email
            objectName: "Email"
            placeholderText: Texts.of("Account/Email")
            inputMethodHints: Qt.ImhEmailCharactersOnly | Qt.ImhNoPredictiveText
            next: email2
        }
        Field {
            id: email2
            objectName: "Email2"
            wrong: root.manager.emailsDiffer
            placeholderText: Texts.of("Account/EmailAgain")
            inputMethodHints: Qt.ImhEmailCharactersOnly | Qt.ImhNoPredictiveText
            next: password
        }
        Field {
            id: password
            objectName: "NewPassword"
            placeholderText: Texts.of("Account/Password")
            echoMode: TextInput.Password
            next: password2
        }
        Field {
            id: password2
            objectName: "NewPassword2"
            wrong: root.manager.passwordsDiffer
            placeholderText: Texts.of("Account/PasswordAgain")
            echoMode: TextInput.Password
            next: email
        }
        Label {
            width: parent.width
            visible: root.manager.emailsDiffer || root.manager.passwordsDiffer
            text: Texts.of(root.manager.emailsDiffer ? "Account/EmailsDiffer" : "Account/PasswordsDiffer")
            color: Theme.cannot
            wrapMode: Text.Wrap
            font.pixelSize: Theme.label
        }
    }
}
