import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Menu

DialogBox {
    id: root
    required property ReportBugManager manager

    tweener: manager.tweener
    boxWidth: 520
    text: Texts.of("Menu/Feedback text")
    onCancelled: manager.cancel()
    // The user can go on with a report that was begun earlier.
    onOpenChanged: if (open) report.text = manager.text
    buttons: [
        ActionButton {
            text: Texts.of("Generic/Cancel")
            onClicked: root.manager.cancel()
        },
        ActionButton {
            objectName: "SendReport"
            text: Texts.of("Generic/Send")
            kind: ActionButton.Commit
            onClicked: root.manager.send(report.text)
        }
    ]

    TextBox {
        id: report
        objectName: "Report"
        width: parent.width
        height: 160
        placeholderText: Texts.of("Menu/Feedback hint")
        onTextChanged: {
            if (root.open)
                root.manager.keep(text);
        }
    }
}
