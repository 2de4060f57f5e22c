import QtQuick
import QtQuick.Templates as T
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Menu

/// Friends to write to at the left, and what has been written to one of them.
ColumnPage {
    id: root
    required property MessagesManager manager

    tweener: manager.tweener
    title: Texts.of("Menu/Messages")
    mainHeight: 700

    column: ListView {
        id: list
        anchors.fill: parent
        clip: true
        boundsBehavior: Flickable.StopAtBounds
        reuseItems: true
        model: root.manager.threads
        T.ScrollBar.vertical: ScrollBar {}
        delegate: PersonRow {
            id: row
            required property var modelData

            objectName: "Thread" + person.id
            width: ListView.view.width
            implicitHeight: 72
            inset: root.margin
            person: modelData.person

            Badge {
                anchors.verticalCenter: parent.verticalCenter
                visible: row.modelData.unread
                showCounter: false
            }
        }
    }
    Label {
        anchors.centerIn: parent
        visible: !root.manager.loading && (root.manager.failed || list.count === 0)
        text: Texts.of(root.manager.failed ? "Profile/NotReached" : "Profile/NobodyToWriteTo")
        color: Theme.faint
    }
    WaitingOrbit {
        anchors.centerIn: parent
        visible: root.manager.loading && list.count === 0
    }
}
