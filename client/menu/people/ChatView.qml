import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Menu

/// The lines of a chat, the newest at the foot, and a field to write another one:
///
///     ChatView { manager: root.manager.chat; hint: Texts.of("Lobby/WriteToAll") }
Item {
    id: root
    required property ChatManager manager
    property alias hint: words.placeholderText
    readonly property int count: lines.model?.count ?? 0
    /// Whether the thread is between two players. Then lines show no names.
    property bool personal: false
    property bool writable: true
    // The manager is null at the end of the program, when it is deleted before this item.
    readonly property string thread: manager?.thread ?? ""

    onThreadChanged: {
        words.text = thread ? manager.begun() : "";
        lines.follow();
        if (personal && thread && !InputTypeHelper.touches)
            words.forceActiveFocus();
    }

    ChatList {
        id: lines
        // The list is wider than its lines, because the scroll bar stands beside them.
        anchors { left: parent.left; right: parent.right; top: parent.top; bottom: row.top; bottomMargin: !row.visible ? -row.height : root.personal ? Theme.wide : Theme.room; rightMargin: -Theme.pad }
        verticalLayoutDirection: ListView.BottomToTop
        spacing: Theme.compact ? 10 : Theme.pad
        model: root.manager?.lines ?? null

        delegate: Item {
            id: line
            required property var modelData
            readonly property bool own: modelData.own

            objectName: modelData.words

            width: root.width
            height: bubble.height + time.height + Theme.hair

            Rectangle {
                id: bubble
                x: line.own ? parent.width - width : 0
                width: Math.ceil(text.width) + 2 * text.x
                height: text.height + (Theme.compact ? 18 : root.personal ? 22 : 17)
                radius: Theme.gap
                color: line.own ? Theme.text : Theme.raised
                border { width: line.own ? 0 : Theme.thin; color: line.modelData.ofFriend && !root.personal ? Theme.edgeStrong : Theme.line }

                // The corner at the author's side is not rounded.
                Item {
                    x: line.own ? parent.width - width : 0
                    y: parent.height - height
                    width: parent.radius
                    height: width
                    clip: true

                    Rectangle {
                        x: line.own ? -parent.width : 0
                        y: -parent.height
                        width: 2 * parent.width
                        height: width
                        color: bubble.color
                        border { width: bubble.border.width; color: bubble.border.color }
                    }
                }
                // This hidden label measures the text without line breaks. The visible label's width depends on them.
                Label {
                    id: whole
                    visible: false
                    textFormat: text.textFormat
                    text: text.text
                    font: text.font
                }
                Label {
                    id: text
                    x: Theme.compact ? 14 : root.personal ? 17 : 15
                    anchors.verticalCenter: parent.verticalCenter
                    width: Math.min(whole.implicitWidth, line.width * 0.8)
                    wrapMode: Text.Wrap
                    textFormat: Text.StyledText
                    text: (line.own || root.personal ? "" : `${Texts.colorTag(Theme.soft)}${line.modelData.author}</font>&nbsp; `)
                          + line.modelData.words
                    color: line.own ? Theme.ink : Theme.text
                    font.pixelSize: Theme.compact || root.personal ? Theme.body : Theme.label
                }
            }
            Label {
                id: time
                x: line.own ? parent.width - width : 0
                anchors.bottom: parent.bottom
                text: line.modelData.notSent ? Texts.of("Chat/NotSent") : line.modelData.time
                color: line.modelData.notSent ? Theme.cannot : Theme.faint
                font.pixelSize: Theme.caption
            }
        }
    }
    Label {
        anchors.centerIn: lines
        visible: root.thread && root.count === 0
        text: Texts.of("Chat/Empty")
        color: Theme.faint
    }
    Row {
        id: row
        anchors.bottom: parent.bottom
        visible: root.writable
        width: parent.width
        spacing: Theme.compact ? Theme.pad : 10

        InputField {
            id: words
            objectName: "ChatWords"
            width: parent.width - sendButton.width - parent.spacing
            enabled: root.thread
            ControllerSelectable.role: ControllerSelectable.Asked
            onTextChanged: if (root.thread) root.manager.keep(text)
            onAccepted: sendButton.clicked()
        }
        ActionButton {
            id: sendButton
            objectName: "ChatSend"
            leftPadding: Theme.wide - 3
            height: words.height
            enabled: root.thread
            text: Texts.of("Generic/Send")
            kind: root.personal && words.text ? ActionButton.Commit : ActionButton.Choice
            onClicked: {
                // The user goes on writing. On touch screens the keyboard would open again.
                if (!InputTypeHelper.touches)
                    words.forceActiveFocus();
                if (!root.manager.send(words.text))
                    return;
                words.clear();
                lines.follow();
            }
        }
    }
}
