import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Menu

MenuPage {
    id: root
    required property PlayPageManager manager
    readonly property var kinds: manager.kinds

    tweener: manager.tweener
    title: Texts.of("Menu/NewGame")
    contentHeight: 412

    Row {
        id: row
        // Without a platform there is only one card, which stands in the middle.
        anchors.horizontalCenter: parent.horizontalCenter
        spacing: Theme.compact ? Theme.pad : Theme.room
        height: parent.height

        Repeater {
            model: root.kinds.length

            Pressable {
                id: card
                required property int index
                readonly property var kind: root.kinds[index] ?? {}

                objectName: kind.name ?? ""
                width: Theme.compact ? (row.parent.width - 3 * row.spacing) / 4 : 332
                height: parent.height
                enabled: kind.enabled ?? false
                onClicked: root.manager.choose(kind.name)

                background: Rectangle {
                    radius: Theme.cornerLarge
                    color: !card.enabled || card.down ? Theme.panel : card.hovered ? Theme.hover : Theme.raised
                    border { width: Theme.thin; color: card.enabled ? Theme.edge : Theme.line }
                    FocusRing { shown: card.visualFocus }
                }
                contentItem: Item {
                    opacity: card.enabled ? 1 : 0.45

                    GameKindPicture {
                        id: picture
                        kind: card.kind.name ?? ""
                        transformOrigin: Item.TopLeft
                        scale: card.width / width
                    }
                    Column {
                        anchors { left: parent.left; right: parent.right; margins: Theme.compact ? Theme.room : 30 }
                        y: picture.height * picture.scale + 26
                        spacing: Theme.pad

                        Label {
                            width: parent.width
                            horizontalAlignment: Text.AlignHCenter
                            text: card.kind.title ?? ""
                            font { pixelSize: Theme.title; weight: Font.DemiBold }
                        }
                        Label {
                            width: parent.width
                            horizontalAlignment: Text.AlignHCenter
                            text: card.kind.text ?? ""
                            color: Theme.soft
                            wrapMode: Text.Wrap
                            font.pixelSize: Theme.label
                        }
                    }
                    Row {
                        anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: Theme.wide }
                        visible: card.kind.foot ?? false
                        spacing: Theme.gap

                        Sign {
                            anchors.verticalCenter: parent.verticalCenter
                            name: card.kind.name === "LocalGame" ? "scenarios" : "timer"
                            tint: Theme.soft
                            size: Theme.signSmall
                        }
                        Label {
                            anchors.verticalCenter: parent.verticalCenter
                            text: card.kind.foot ?? ""
                            color: Theme.soft
                            font.pixelSize: Theme.label
                        }
                    }
                }
            }
        }
    }
}
