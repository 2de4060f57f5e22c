import QtQuick
import Ulvar.Stage

Column {
    padding: Theme.wide
    spacing: Theme.gap

    Repeater {
        model: [
            { word: "Build", sign: "check", kind: ActionButton.Commit },
            { word: "Research", sign: "research", kind: ActionButton.Choice },
            { word: "Undo", sign: "undo", kind: ActionButton.Aside },
            { word: "Surrender", sign: "warning", kind: ActionButton.Final }
        ]
        Row {
            required property var modelData
            spacing: Theme.wide

            ActionButton {
                text: modelData.word
                sign: modelData.sign
                kind: modelData.kind
            }
            ActionButton {
                text: modelData.word
                sign: modelData.sign
                kind: modelData.kind
                enabled: false
            }
            ActionButton {
                sign: modelData.sign
                kind: modelData.kind
            }
            ActionButton {
                text: modelData.word
                kind: modelData.kind
            }
        }
    }
}
