import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Publisher

/// The dialog that leads the user to an account of the publisher. It shows one step after the other.
DialogBox {
    id: root
    required property AccountFlow manager
    /// The step that is shown. It stays the same while the dialog fades out.
    property int step: AccountFlow.Closed
    property string problem
    readonly property bool isSeen: manager.dialog.shown

    readonly property var words: ({
        [AccountFlow.DoYouHaveAnAccount]: "AskAccount",
        [AccountFlow.SearchLoginOrEmail]: "AskLogin",
        [AccountFlow.EnterPassword]: "AskPassword",
        [AccountFlow.PasswordReset]: "PasswordReset",
        [AccountFlow.AccountCreation]: "NewAccount",
        [AccountFlow.ChooseLoginName]: "ChooseLoginName",
        [AccountFlow.SignedUp]: "SignedUp",
        [AccountFlow.Logged]: "SignedIn"
    })
    readonly property bool asks: [AccountFlow.SearchLoginOrEmail, AccountFlow.EnterPassword, AccountFlow.AccountCreation,
                                  AccountFlow.ChooseLoginName].includes(step)

    function enter(): void {
        if (manager.step === AccountFlow.Closed || manager.step === step)
            return;
        step = manager.step;
        password.clear();
        if (step === AccountFlow.DoYouHaveAnAccount)
            email.clear();
        if (step === AccountFlow.AccountCreation)
            loginName.clear();
        userName.text = manager.typedName;
        const field = [userName, email, loginName, password].find(field => field.visible);
        (field ?? next).forceActiveFocus();
        field?.selectAll();
    }
    function submit(): void {
        if (!next.enabled)
            return;
        switch (step) {
        case AccountFlow.DoYouHaveAnAccount: return manager.answer(true);
        case AccountFlow.SearchLoginOrEmail: return manager.search(userName.text);
        case AccountFlow.EnterPassword: return manager.enterPassword(password.text);
        case AccountFlow.AccountCreation: return manager.enterEmail(email.text);
        case AccountFlow.ChooseLoginName: return manager.signUp(loginName.text, password.text, newsletter.checked);
        default: return manager.back();
        }
    }

    tweener: manager.dialog
    boxWidth: Theme.compact ? 420 : 354
    text: {
        const words = Texts.of("Publisher/" + (root.words[step] ?? "AskAccount"));
        return words.includes("%1") ? words.arg(manager.person) : words;
    }
    // Selects the text that has caused the problem, so that the user can type it anew. A login name is checked while
    // the user types, so it isn't selected.
    onProblemChanged: {
        if (problem && step !== AccountFlow.ChooseLoginName)
            [userName, email, password].find(field => field.visible)?.selectAll();
    }
    hasContent: asks
    onCancelled: manager.back()
    onScreenLeft: manager.close()
    onIsSeenChanged: if (!isSeen) step = AccountFlow.Closed

    buttons: [
        ActionButton {
            objectName: "ForgotPassword"
            visible: root.step === AccountFlow.EnterPassword
            enabled: !root.manager.busy
            text: Texts.of("Publisher/ForgotPassword")
            kind: ActionButton.Aside
            onClicked: root.manager.resetPassword()
        },
        ActionButton {
            objectName: "CancelStep"
            visible: root.asks || root.step === AccountFlow.DoYouHaveAnAccount
            text: Texts.of("Generic/Cancel")
            onClicked: root.manager.back()
        },
        ActionButton {
            objectName: "NoAccount"
            visible: root.step === AccountFlow.DoYouHaveAnAccount
            text: Texts.of("Actions/No")
            onClicked: root.manager.answer(false)
        },
        ActionButton {
            objectName: "SignOutHere"
            visible: root.step === AccountFlow.Logged && Theme.compact
            text: Texts.of("Publisher/SignOut")
            onClicked: {
                root.manager.logout();
                root.manager.back();
            }
        },
        ActionButton {
            id: next
            objectName: "NextStep"
            enabled: !root.manager.busy && (root.step !== AccountFlow.ChooseLoginName || root.manager.nameIsFree && password.text)
            text: {
                switch (root.step) {
                case AccountFlow.DoYouHaveAnAccount: return Texts.of("Actions/Yes");
                case AccountFlow.SearchLoginOrEmail:
                case AccountFlow.AccountCreation: return Texts.of("Publisher/Next");
                case AccountFlow.EnterPassword: return Texts.of("Account/SignIn");
                case AccountFlow.ChooseLoginName: return Texts.of("Publisher/SignUp");
                default: return Texts.of("Generic/Ok");
                }
            }
            kind: ActionButton.Commit
            onClicked: root.submit()
        }
    ]

    Connections {
        target: root.manager
        function onChanged(): void {
            root.enter();
            root.problem = root.manager.problem;
        }
    }

    component Field: InputField {
        width: parent.width
        inputMethodHints: Qt.ImhNoPredictiveText | Qt.ImhNoAutoUppercase
        // While an answer is awaited, the user can't type, because the text might be a password for the next step. A
        // login name is checked while the user types.
        readOnly: root.manager.busy && !root.manager.checking
        onTextEdited: root.manager.forgetProblem()
        onAccepted: root.submit()

        WaitingOrbit {
            anchors { right: parent.right; rightMargin: Theme.pad; verticalCenter: parent.verticalCenter }
            width: Theme.signLarge
            height: width
            opacity: root.manager.busy ? 1 : 0

            // The sign appears late, because most answers come before it is needed.
            Behavior on opacity {
                SequentialAnimation {
                    PauseAnimation { duration: root.manager.busy ? Theme.slow : 0 }
                    NumberAnimation { duration: Theme.quick }
                }
            }
        }
    }
    component Problem: Label {
        width: parent.width
        visible: text
        text: root.problem
        color: Theme.cannot
        wrapMode: Text.Wrap
        font.pixelSize: Theme.label
    }
    Column {
        width: parent.width
        spacing: Theme.pad

        Field {
            id: userName
            objectName: "LoginOrEmail"
            visible: root.step === AccountFlow.SearchLoginOrEmail
            wrong: root.problem
            placeholderText: Texts.of("Publisher/LoginOrEmail")
        }
        Field {
            id: email
            objectName: "NewEmail"
            visible: root.step === AccountFlow.AccountCreation
            wrong: root.problem
            placeholderText: Texts.of("Publisher/Email")
            inputMethodHints: Qt.ImhEmailCharactersOnly | Qt.ImhNoPredictiveText
        }
        Field {
            id: loginName
            objectName: "NewLoginName"
            visible: root.step === AccountFlow.ChooseLoginName
            wrong: root.problem
            placeholderText: Texts.of("Publisher/LoginName")
            onTextEdited: root.manager.checkName(text)
        }
        Problem {
            objectName: "AccountProblem"
            visible: text && root.step !== AccountFlow.EnterPassword
        }
        Field {
            id: password
            objectName: "PublisherPassword"
            visible: root.step === AccountFlow.EnterPassword || root.step === AccountFlow.ChooseLoginName
            wrong: root.problem && root.step === AccountFlow.EnterPassword
            placeholderText: Texts.of("Account/Password")
            echoMode: TextInput.Password
        }
        Problem {
            objectName: "PasswordProblem"
            visible: text && root.step === AccountFlow.EnterPassword
        }
        CheckBox {
            id: newsletter
            visible: root.step === AccountFlow.AccountCreation
            checked: true
            text: Texts.of("Publisher/Newsletter")
        }
    }
}
