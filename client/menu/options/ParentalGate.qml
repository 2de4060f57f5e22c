import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Menu

/// A dialog with a question for grown-ups.
DialogBox {
    id: root
    required property GrownUpQuestion manager

    function confirm(): void {
        manager.confirm(answer.text);
        if (manager.wrong)
            answer.clear();
    }

    tweener: manager.tweener
    boxWidth: 354
    text: Texts.of("Legal/AskGrownUp")
    onCancelled: manager.cancel()
    onOpenChanged: answer.clear()
    buttons: [
        ActionButton {
            text: Texts.of("Generic/Cancel")
            onClicked: root.manager.cancel()
        },
        ActionButton {
            text: Texts.of("Actions/Confirm")
            kind: ActionButton.Commit
            onClicked: root.confirm()
        }
    ]

    Row {
        width: parent.width
        spacing: 18

        Label {
            id: question
            anchors.verticalCenter: parent.verticalCenter
            text: root.manager.question
            font { pixelSize: Theme.display; weight: Font.Light }
        }
        InputField {
            id: answer
            objectName: "Answer"
            width: parent.width - question.width - parent.spacing
            placeholderText: root.manager.wrong ? Texts.of("Legal/Wrong") : ""
            inputMethodHints: Qt.ImhDigitsOnly
            font { pixelSize: Theme.title; weight: Font.Bold }
            onAccepted: root.confirm()
        }
    }
}
