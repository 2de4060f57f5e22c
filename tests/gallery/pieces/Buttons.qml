import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Pieces

Page {
    id: piece
    readonly property var kinds: [
        { name: "commit", word: "Build", sign: "check", kind: ActionButton.Commit },
        { name: "choice", word: "Research", sign: "research", kind: ActionButton.Choice },
        { name: "aside", word: "Undo", sign: "undo", kind: ActionButton.Aside },
        { name: "final", word: "Surrender", sign: "warning", kind: ActionButton.Final }
    ]

    Section {
        title: "Buttons"
        note: "Point at one, or walk through them with Tab."

        Column {
            spacing: Theme.pad

            Repeater {
                model: piece.kinds
                Row {
                    id: row
                    required property var modelData
                    required property int index
                    spacing: Theme.room

                    Label {
                        anchors.bottom: parent.bottom
                        width: 80
                        height: Theme.touch
                        text: row.modelData.name
                        color: Theme.soft
                        font.pixelSize: Theme.label
                    }
                    Repeater {
                        model: ["normal", "pressed", "current", "off", "sign alone"]
                        Sample {
                            id: state
                            required property string modelData
                            width: 128
                            caption: row.index === 0 ? modelData : ""

                            ActionButton {
                                text: state.modelData === "sign alone" ? "" : row.modelData.word
                                sign: row.modelData.sign
                                kind: row.modelData.kind
                                down: state.modelData === "pressed" || pressed
                                current: state.modelData === "current"
                                enabled: state.modelData !== "off"
                            }
                        }
                    }
                }
            }
        }
    }
    Section {
        title: "Tall buttons"
        note: "The bar at the foot marks what can be done now."

        Row {
            spacing: Theme.gap - 1

            TallButton { text: "Open"; sign: "upgrade"; open: true }
            TallButton { text: "Current"; sign: "upgrade"; open: true; current: true }
            TallButton { text: "Off"; sign: "upgrade"; enabled: false }
            TallButton { text: "Vessa project"; sign: "vessaformer"; open: true }
            TallButton { text: "Build"; sign: "check"; kind: ActionButton.Commit }
        }
    }
    Section {
        title: "Round buttons"

        Row {
            spacing: Theme.pad

            RoundButton { sign: "menu" }
            RoundButton { sign: "messages"; count: 7 }
            RoundButton { sign: "history"; current: true }
            RoundButton { sign: "info"; enabled: false }
        }
    }
    Section {
        title: "Too little room"
        note: "Words that don't fit end in dots."

        ActionButton { width: 120; text: "Change the settings"; sign: "options" }
        ActionButton { width: 120; text: "Federation of planets" }
        TallButton { text: "Federations of planets"; sign: "federation"; open: true }
    }
    Section {
        title: "Badges"
        note: "Each click counts one more."

        Repeater {
            model: [
                { caption: "nothing new", count: 0 },
                { caption: "some", count: 7 },
                { caption: "many", count: 12 },
                { caption: "too many", count: 150 },
                { caption: "without a number", count: 1, silent: true }
            ]
            Sample {
                id: counted
                required property var modelData
                width: 112
                caption: modelData.caption

                ActionButton {
                    id: button
                    property int count: counted.modelData.count
                    sign: "messages"
                    onClicked: count++

                    Badge {
                        anchors { horizontalCenter: parent.right; verticalCenter: parent.top }
                        count: button.count
                        showCounter: !counted.modelData.silent
                    }
                }
            }
        }
    }
}
