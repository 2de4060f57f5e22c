import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Menu

Item {
    id: root
    required property NewLobbyManager manager
    readonly property real columnWidth: (width - 56) / 2
    readonly property real fieldWidth: Theme.compact ? 264 : 360

    component Line: FormLine { width: root.columnWidth }
    component Setting: Selector {
        required property string name
        objectName: name
        width: root.fieldWidth
        height: Theme.touch + Theme.hair
        chosen: root.manager.choices[name]
        onPicked: index => root.manager.choose(name, index)
    }
    component Rule: Switch {
        required property string name
        objectName: name
        on: root.manager.choices[name] === 1
        onSwitched: on => root.manager.choose(name, on ? 1 : 0)
    }

    Column {
        Line {
            text: Texts.of("NewLobby/Name")
            InputField {
                objectName: "LobbyName"
                width: root.fieldWidth
                maximumLength: 60
                text: root.manager.name
                onTextEdited: root.manager.rename(text)
            }
        }
        Line {
            text: Texts.of("NewLobby/Kind")
            Setting {
                name: "GameType"
                model: root.manager.kinds
            }
        }
        Line {
            text: Texts.of("NewLobby/Seats")
            CounterBox { counter: root.manager.seats }
        }
        Line {
            text: Texts.of("NewLobby/Rating")
            note: root.manager.ratingLine
            Setting {
                name: "RankingRange"
                model: root.manager.ranges
            }
        }
    }
    Column {
        anchors.right: parent.right

        Line {
            text: Texts.of("NewLobby/Fast")
            note: Texts.of("NewLobby/FastNote")
            Rule { name: "FastMode" }
        }
        Line {
            text: Texts.of("NewLobby/Autostart")
            note: Texts.of("NewLobby/AutostartNote")
            Rule { name: "Autostart" }
        }
        Line {
            text: Texts.of("NewLobby/Open")
            note: Texts.of("NewLobby/OpenNote")
            Rule { name: "OpenForPublic" }
        }
    }
    Label {
        anchors { verticalCenter: button.verticalCenter; left: parent.left; right: button.left; rightMargin: Theme.wide }
        text: root.manager.note
        color: Theme.soft
        wrapMode: Text.Wrap
        font.pixelSize: Theme.label
    }
    ActionButton {
        id: button
        objectName: "OpenLobby"
        anchors { right: parent.right; bottom: parent.bottom; bottomMargin: -Theme.gap }
        width: 264
        height: 64
        kind: ActionButton.Commit
        enabled: root.manager.canOpen
        text: Texts.of("NewLobby/Create")
        font.pixelSize: Theme.body
        onClicked: root.manager.open()
    }
}
