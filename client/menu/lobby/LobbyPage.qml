import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Menu

MenuPage {
    id: root
    required property LobbyPageManager manager
    readonly property int tab: manager.tab
    readonly property bool hasColumn: tab < 2 && !manager.problem

    onTabChanged: showsColumn = false
    tweener: manager.tweener
    contentHeight: tabs.height + [606, 693, 346, 693][tab]

    PageTabs {
        id: tabs
        x: -root.margin
        width: root.panel.width
        inset: root.margin - 18
        tabs: root.manager.tabs
        current: root.tab
        onChosen: index => {
            root.showsColumn = false;
            root.manager.chooseTab(index);
        }
    }
    ActionButton {
        objectName: "ShowColumn"
        anchors { right: parent.right; verticalCenter: tabs.verticalCenter }
        visible: Theme.compact && root.hasColumn
        sign: root.tab === 0 ? "friends" : "options"
        current: root.showsColumn
        onClicked: root.showsColumn = !root.showsColumn
    }
    Item {
        id: main
        anchors { top: tabs.bottom; topMargin: Theme.pad + 2; bottom: parent.bottom }
        width: root.hasColumn && !Theme.compact ? 980 : parent.width
        visible: !root.showsColumn && !root.manager.problem

        Label {
            height: Theme.touch + Theme.hair
            visible: root.tab === 0
            text: Texts.of("Lobby/EverybodyOnline")
            font.weight: Font.DemiBold
        }
        Switch {
            objectName: "LookingForGame"
            anchors.right: parent.right
            width: implicitContentWidth
            height: Theme.touch + Theme.hair
            visible: root.tab === 0
            text: Texts.of("Lobby/LookingForGame")
            on: root.manager.looking
            onSwitched: on => root.manager.lookForGame(on)
        }
        ChatView {
            anchors { fill: parent; topMargin: Theme.touch + Theme.room }
            visible: root.tab === 0
            manager: root.manager.chat
            hint: Texts.of("Lobby/WriteToAll")
        }
        LobbyList {
            anchors.fill: parent
            visible: root.tab === 1 || root.tab === 3
            manager: root.manager.list
        }
        NewLobbyForm {
            anchors.fill: parent
            visible: root.tab === 2
            manager: root.manager.newLobby
        }
    }
    Label {
        anchors.centerIn: parent
        visible: text
        text: root.manager.problem
        color: Theme.faint
    }
    ThinLine {
        x: 1011
        y: tabs.height
        height: root.panel.height - y
        visible: root.hasColumn && !Theme.compact
    }
    Item {
        anchors { top: main.top; bottom: parent.bottom; right: parent.right }
        width: Theme.compact ? parent.width : 334
        visible: root.hasColumn && (!Theme.compact || root.showsColumn)

        PlayersList {
            anchors.fill: parent
            visible: root.tab === 0
            manager: root.manager.players
        }
        LobbyFilters {
            anchors { fill: parent; bottomMargin: fastJoin.height + (Theme.compact ? Theme.gap : 45) }
            visible: root.tab === 1
            manager: root.manager.filters
        }
        ThinLine {
            anchors { bottom: fastJoin.top; bottomMargin: Theme.pad + 2; left: parent.left; right: parent.right; leftMargin: Theme.compact ? 0 : -30; rightMargin: Theme.compact ? 0 : -root.margin }
            visible: fastJoin.visible && !Theme.compact
        }
        FastJoin {
            id: fastJoin
            anchors { bottom: parent.bottom; bottomMargin: -5; left: parent.left; right: parent.right }
            visible: root.tab === 1
            manager: root.manager.fastJoin
        }
    }
}
