import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Menu

/// A player's friends, and a search for players. Phones show one of them at a time. Friend requests are answered here.
Item {
    id: root
    required property FriendsManager manager
    required property bool own
    property bool searches: false
    readonly property int waiting: own ? manager.waiting : 0

    onVisibleChanged: searches = false

    Heading {
        id: heading
        height: Theme.compact ? Theme.touch : Theme.sign
        visible: list.visible
        text: Texts.of("Profile/FriendCount").replace("%1", root.manager.count)
    }
    RowList {
        id: list
        objectName: "FriendList"
        anchors { left: parent.left; top: heading.bottom; bottom: parent.bottom; topMargin: Theme.gap }
        // The list is wider than its rows, because the scroll bar stands beside them.
        width: (Theme.compact ? parent.width : 560) + Theme.pad
        visible: !Theme.compact || !root.searches
        model: root.manager.friends
        delegate: PersonRow {
            id: row
            required property var modelData

            objectName: "Friend" + person.id
            width: ListView.view.width - Theme.pad
            person: modelData
            onClicked: root.manager.open(person.id)

            ActionButton {
                objectName: "Decline" + row.person.id
                visible: row.person.asks
                height: Theme.touch + Theme.hair
                ink: Theme.soft
                text: Texts.of("Profile/Decline")
                kind: ActionButton.Aside
                onClicked: root.manager.answer(row.person.id, false)
            }
            ActionButton {
                objectName: "Accept" + row.person.id
                visible: row.person.asks
                height: Theme.touch + Theme.hair
                leftPadding: Theme.sign
                text: Texts.of("Profile/Accept")
                sign: "check"
                kind: ActionButton.Commit
                onClicked: root.manager.answer(row.person.id, true)
            }
            GameBadges {
                anchors.verticalCenter: parent.verticalCenter
                games: row.person.asks ? [] : row.person.games
            }
            Sign {
                anchors.verticalCenter: parent.verticalCenter
                visible: !row.person.asks
                name: "right"
                tint: row.hovered ? Theme.text : Theme.soft
                size: Theme.signSmall
            }
        }
    }
    EmptyList {
        anchors.fill: list
        visible: list.visible && list.model.count === 0
        loading: root.manager.loading
        text: root.manager.line
    }
    PlayerSearch {
        id: search
        anchors { left: Theme.compact ? parent.left : list.right; leftMargin: Theme.compact ? 0 : 40 - Theme.pad; right: parent.right; top: parent.top; bottom: parent.bottom }
        visible: !Theme.compact || root.searches
        manager: root.manager.search
        onOpened: id => root.manager.open(id)
    }
    ActionButton {
        objectName: "TogglePlayerSearch"
        anchors { right: parent.right; verticalCenter: heading.verticalCenter }
        visible: Theme.compact
        text: root.searches ? Texts.of("Profile/Friends") : Texts.of("Profile/FindPlayers")
        sign: root.searches ? "friends" : "search"
        onClicked: {
            root.searches = !root.searches;
            if (root.searches)
                search.focusField();
        }

        Badge {
            anchors { horizontalCenter: parent.right; verticalCenter: parent.top }
            count: root.searches ? root.waiting : 0
        }
    }
}
