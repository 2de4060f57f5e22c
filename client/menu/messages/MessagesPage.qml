import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Menu

/// The page of messages: friends at the left, and the thread with one of them at the right.
ColumnPage {
    id: root
    required property MessagesManager manager

    tweener: manager.tweener
    title: Texts.of("Menu/Messages")
    mainHeight: 700

    column: RowList {
        id: list
        anchors.fill: parent
        model: root.manager.threads
        delegate: PersonRow {
            id: row
            required property var modelData

            objectName: "Thread" + person.id
            width: ListView.view.width
            implicitHeight: 72
            inset: root.margin
            person: modelData.person
            current: modelData.id === chat.thread
            onClicked: root.manager.choose(modelData.id)

            Rectangle {
                anchors.verticalCenter: parent.verticalCenter
                visible: row.modelData.unread
                implicitWidth: Theme.pad
                implicitHeight: width
                radius: width / 2
                color: Theme.text
                transform: Translate { x: Theme.pad }
            }
        }
    }
    ChatView {
        id: chat
        anchors { fill: parent; margins: root.margin; topMargin: Theme.wide; leftMargin: root.margin - 2; bottomMargin: Theme.wide }
        visible: thread
        manager: root.manager.chat
        personal: true
        writable: root.manager.canWrite
    }
    EmptyList {
        anchors.fill: parent
        visible: !chat.thread
        loading: root.manager.loading && list.model.count === 0
        text: Texts.of(list.model.count > 0 ? "Profile/ChooseThread" : "Profile/NobodyToWriteTo")
    }
}
