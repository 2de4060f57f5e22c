import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements
import Ulvar.Game

/// The chat of an online game
Modal {
    id: root
    required property GameChatManager manager
    readonly property string game: manager.game

    anchors.fill: parent
    // On phones, questions open in the same place. They stay behind the chat while the user writes.
    z: words.activeFocus ? 1 : 0
    visible: manager.shown
    open: manager.shown
    // A text is meant for the players of its game, so it waits until the user is back there.
    onGameChanged: words.text = manager.begun()

    LogPlace {
        subject: "Chat"
        onClosed: root.manager.close()

        Row {
            id: people
            readonly property real place: width / Math.max(1, root.manager.people.length)
            anchors { left: parent.left; right: parent.right; top: parent.top; leftMargin: Theme.gap; rightMargin: Theme.gap; topMargin: Theme.touch }

            Repeater {
                model: root.manager.people.length

                Pressable {
                    id: person
                    required property int index
                    readonly property var shown: root.manager.people[index] ?? {}
                    objectName: "Person" + index
                    width: people.place
                    height: picture.height + name.height + Theme.hair
                    Accessible.name: name.text
                    onClicked: root.manager.openProfile(index)

                    Avatar {
                        id: picture
                        anchors.horizontalCenter: parent.horizontalCenter
                        elements: person.shown.elements ?? []
                        rank: person.shown.rank ?? 0
                        own: person.shown.own ?? false
                        size: Theme.touch - Theme.hair
                    }
                    TextOverflowScroll {
                        id: name
                        anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom }
                        width: Math.min(implicitWidth, parent.width - Theme.hair)
                        text: person.shown.name ?? ""
                        color: Theme.soft
                        font.pixelSize: Theme.caption
                    }
                    FocusRing { anchors.margins: 0; shown: person.visualFocus }
                }
            }
        }
        ChatList {
            id: lines
            anchors { left: parent.left; right: parent.right; top: people.bottom; bottom: words.top; margins: Theme.pad; rightMargin: 0; topMargin: Theme.gap }
            spacing: Theme.gap
            model: root.manager.lines
            onCountChanged: Qt.callLater(follow)

            delegate: Row {
                id: line
                required property var modelData
                width: lines.width - Theme.pad
                spacing: Theme.gap

                Planet { kind: line.modelData.kind; size: Theme.sign }
                Column {
                    width: parent.width - Theme.sign - parent.spacing

                    Row {
                        id: head
                        width: parent.width
                        spacing: Theme.gap

                        Label {
                            objectName: "Author" + line.modelData.seat
                            width: Math.min(implicitWidth, head.width - notSent.width - head.spacing)
                            text: line.modelData.name
                            elide: Text.ElideRight
                            maximumLineCount: 1
                            font { pixelSize: Theme.label; weight: Font.DemiBold }

                            TapHandler { onTapped: root.manager.openProfile(line.modelData.seat) }
                        }
                        Label {
                            id: notSent
                            anchors.baseline: parent.children[0].baseline
                            text: line.modelData.notSent ? Texts.of("Chat/NotSent") : ""
                            color: Theme.cannot
                            font.pixelSize: Theme.caption
                        }
                    }
                    Label {
                        width: parent.width
                        wrapMode: Text.Wrap
                        text: line.modelData.text
                        color: Theme.soft
                        font.pixelSize: Theme.label
                    }
                }
            }
        }
        Label {
            anchors.centerIn: lines
            visible: lines.model.count === 0
            text: Texts.of("Chat/Empty")
            color: Theme.faint
            font.pixelSize: Theme.label
        }
        InputField {
            id: words
            objectName: "chatText"
            anchors { left: parent.left; right: parent.right; bottom: parent.bottom; margins: Theme.pad }
            placeholderText: Texts.of("Chat/Write")
            maximumLength: 500
            onAccepted: if (root.manager.send(text)) clear()
            onTextChanged: root.manager.keep(text)
            // The field is disabled while it is hidden, because it would keep the focus.
            enabled: root.manager.shown
            // The user can write at once, also where a line was begun earlier.
            ControllerSelectable.role: ControllerSelectable.Asked
        }
    }
}
