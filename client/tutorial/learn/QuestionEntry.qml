import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// A question. A click opens the answer below it.
Pressable {
    id: root
    property var entry: ({})
    property bool open: false
    signal play()

    text: entry.title ?? ""
    implicitHeight: content.height
    onClicked: open = !open
    onVisibleChanged: open = false

    background: Rectangle {
        radius: Theme.corner
        color: root.hovered ? Theme.hover : Theme.raised
        border { width: Theme.thin; color: Theme.line }
        FocusRing { anchors.margins: 0; shown: root.visualFocus }
    }
    contentItem: Item {
        Column {
            id: content
            width: parent.width
            bottomPadding: root.open ? Theme.room : 0

            Item {
                width: parent.width
                height: Theme.touch + Theme.pad

                Label {
                    x: 20
                    anchors.verticalCenter: parent.verticalCenter
                    width: sign.x - x - Theme.pad
                    elide: Text.ElideRight
                    text: root.text
                    font.weight: Font.DemiBold
                }
                Sign {
                    id: sign
                    anchors { right: parent.right; rightMargin: 20; verticalCenter: parent.verticalCenter }
                    name: root.open ? "up" : "down"
                    tint: Theme.soft
                    size: Theme.signSmall
                }
            }
            Label {
                x: 20
                width: Math.min(parent.width - 40, 920)
                visible: root.open
                wrapMode: Text.Wrap
                lineHeight: 1.3
                text: root.entry.text ?? ""
                color: Theme.soft
            }
            ActionButton {
                x: 20
                visible: root.open && (root.entry.url ?? "") !== ""
                text: Texts.of("Tutorial/Play")
                sign: "play"
                onClicked: root.play()
            }
        }
    }
}
