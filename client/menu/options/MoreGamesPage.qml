import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Menu

MenuPage {
    id: root
    required property MoreGamesManager manager

    tweener: manager.tweener
    title: Texts.of("Menu/More games")
    contentHeight: list.contentHeight

    ListView {
        id: list
        anchors.fill: parent
        clip: true
        boundsBehavior: Flickable.StopAtBounds
        spacing: Theme.pad
        model: root.manager.games.length
        delegate: Panel {
            id: row
            required property int index
            readonly property var game: root.manager.games[index]

            width: list.width
            height: 144
            isGround: true
            color: Theme.raised

            CloudImage {
                id: icon
                anchors { left: parent.left; leftMargin: Theme.room; verticalCenter: parent.verticalCenter }
                width: 112
                height: width
                path: row.game.pictures + "/icon"
            }
            Label {
                anchors { left: icon.right; right: screenshots.left; margins: Theme.wide; verticalCenter: parent.verticalCenter }
                text: row.game.title
                wrapMode: Text.Wrap
                font { pixelSize: Theme.title; weight: Font.DemiBold }
            }
            Row {
                id: screenshots
                anchors { right: store.left; rightMargin: Theme.wide; verticalCenter: parent.verticalCenter }
                spacing: Theme.pad

                Repeater {
                    id: slots
                    model: Theme.compact ? 2 : 4
                    CloudImage {
                        required property int index
                        readonly property bool isThere: pictureSize.width > 0
                        width: 199
                        height: 112
                        path: `${row.game.pictures}/screenshot${index}pc`
                        jpg: true

                        TapHandler {
                            enabled: parent.isThere
                            onTapped: {
                                const there = [];
                                for (let i = 0; i < slots.count; i++) {
                                    if (slots.itemAt(i).isThere)
                                        there.push(slots.itemAt(i).path);
                                }
                                viewer.show(there, there.indexOf(parent.path));
                            }
                        }
                    }
                }
            }
            ActionButton {
                id: store
                anchors { right: parent.right; rightMargin: Theme.room; verticalCenter: parent.verticalCenter }
                text: Texts.of("Menu/StorePage")
                onClicked: root.manager.openStore(row.index)
            }
        }
    }
    ImageViewer {
        id: viewer
        parent: root

        CloudImage {
            anchors.fill: parent
            path: viewer.current
            jpg: true
        }
    }
}
