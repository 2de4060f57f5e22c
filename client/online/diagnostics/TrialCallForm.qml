import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Online

/// A form with which developers make the platform's calls that no screen makes, and read the answers.
Column {
    id: root
    required property DebugViewManager manager
    spacing: Theme.hair

    Dropdown {
        id: call
        objectName: "TrialCall"
        width: root.width
        model: root.manager.calls.names
    }
    Row {
        spacing: Theme.hair

        InputField {
            id: sent
            objectName: "TrialSent"
            width: root.width - make.width - parent.spacing
            placeholderText: Texts.of("Developer/Sent")
            onAccepted: make.clicked()
        }
        ActionButton {
            id: make
            objectName: "MakeTrialCall"
            height: sent.height
            text: Texts.of("Developer/Call")
            onClicked: root.manager.calls.make(call.currentText, sent.text)
        }
    }
    TextBox {
        objectName: "TrialAnswer"
        width: root.width
        height: 220
        visible: text
        readOnly: true
        text: root.manager.calls.answer
    }
}
