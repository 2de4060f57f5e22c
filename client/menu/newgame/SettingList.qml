import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// A list of settings that the user can change:
///
///     SettingList { rows: settings.rows; onChanged: (name, value) => settings.change(name, value) }
Column {
    id: list
    property var rows: []
    signal changed(string name, int value)
    signal typed(string name, string text)
    /// The user wants to know what a setting does. The buttons for that are there only if `explains`.
    signal asked(string name)
    property bool explains: false

    Repeater {
        model: list.rows.length

        Item {
            id: line
            required property int index
            readonly property var row: list.rows[index] ?? {}
            readonly property string kind: row.kind ?? ""
            readonly property bool free: !row.locked
            readonly property bool followsSwitches: kind !== "switch" && list.rows[index - 1]?.kind === "switch"

            width: list.width
            height: Theme.touch + (kind === "switch" ? 0 : Theme.gap) + (followsSwitches ? Theme.gap : 0) + (note.visible ? note.height - Theme.hair : 0)

            Switch {
                objectName: line.row.name ?? ""
                width: parent.width
                rightPadding: info.visible ? info.width : 0
                enabled: line.free
                visible: line.kind === "switch"
                text: line.row.text ?? ""
                on: line.row.value === 1
                onSwitched: on => list.changed(line.row.name, on ? 1 : 0)
            }
            Label {
                id: note
                y: Theme.touch - Theme.gap - Theme.hair
                width: parent.width
                visible: text
                text: line.row.note ?? ""
                wrapMode: Text.Wrap
                color: Theme.soft
                font.pixelSize: Theme.caption
            }
            HoverHandler { id: pointer }
            ActionButton {
                id: info
                anchors { right: parent.right; rightMargin: (line.kind === "switch" ? 52 : choice.width) + Theme.hair; bottom: parent.bottom; bottomMargin: line.kind === "switch" ? line.height - Theme.touch : Theme.gap / 2 }
                objectName: "Explain" + line.row.name
                width: Theme.compact ? Theme.touch : 28
                visible: list.explains && (Theme.compact || Theme.led || pointer.hovered)
                kind: ActionButton.Aside
                sign: "info"
                signSize: Theme.signSmall
                ink: Theme.soft
                onClicked: list.asked(line.row.name)
            }
            ThinLine {
                anchors.bottom: parent.bottom
                width: parent.width
                visible: line.kind === "switch"
            }
            Label {
                anchors.bottom: parent.bottom
                height: Theme.touch + Theme.gap
                visible: line.kind !== "switch"
                opacity: line.free ? 1 : 0.45
                text: line.row.text ?? ""
                font.pixelSize: Theme.label
            }
            Selector {
                id: choice
                objectName: line.row.name ?? ""
                anchors { right: parent.right; bottom: parent.bottom; bottomMargin: Theme.gap / 2 }
                width: Theme.compact ? 200 : 144
                visible: line.kind === "choice"
                enabled: line.free
                model: line.row.options ?? []
                chosen: line.row.value ?? 0
                onPicked: index => list.changed(line.row.name, index)
            }
            InputField {
                objectName: line.row.name ?? ""
                anchors { right: parent.right; bottom: parent.bottom; bottomMargin: Theme.gap / 2 }
                width: Theme.compact ? 200 : 144
                height: Theme.touch
                visible: line.kind === "input"
                enabled: line.free
                text: line.row.input ?? ""
                placeholderText: Texts.of("Settings/Random")
                onTextEdited: list.typed(line.row.name, text)
            }
        }
    }
}
