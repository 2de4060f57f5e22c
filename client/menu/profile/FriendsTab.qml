import QtQuick
import QtQuick.Templates as T
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Menu

/// Somebody's friends. Those who want to be the user's get their answer here.
Item {
    id: root
    required property FriendsManager manager
    required property bool own

    Label {
        id: heading
        text: Texts.of("Profile/FriendCount").replace("%1", root.manager.count)
        color: Theme.soft
        font { pixelSize: Theme.label; weight: Font.DemiBold }
    }
    ListView {
        id: list
        anchors { left: parent.left; top: heading.bottom; bottom: parent.bottom; topMargin: Theme.gap }
        width: Theme.compact ? parent.width : 560
        clip: true
        boundsBehavior: Flickable.StopAtBounds
        reuseItems: true
        model: root.manager.friends
        T.ScrollBar.vertical: ScrollBar {}
        delegate: PersonRow {
            id: row
            required property var modelData

            objectName: "Friend" + person.id
            width: ListView.view.width
            person: modelData
            onClicked: root.manager.open(person.id)

            ActionButton {
                objectName: "Decline" + row.person.id
                visible: row.person.asks
                text: Texts.of("Profile/Decline")
                kind: ActionButton.Aside
                onClicked: root.manager.answer(row.person.id, false)
            }
            ActionButton {
                objectName: "Accept" + row.person.id
                visible: row.person.asks
                text: Texts.of("Profile/Accept")
                sign: "check"
                kind: ActionButton.Commit
                onClicked: root.manager.answer(row.person.id, true)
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
    Label {
        anchors.centerIn: list
        visible: list.count === 0
        text: Texts.of("Profile/NoFriends")
        color: Theme.faint
    }
}
