import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Pieces

Page {
    CatalogueSample {
        id: sample
        Component.onCompleted: show(0)
    }

    Section {
        title: "The publisher's catalogue"
        note: "Games as a file lists them. The analytics hear at once which ones people look at."
        wide: true

        Repeater {
            model: sample.groups

            RadioToggle {
                required property string modelData
                required property int index
                text: modelData
                checked: index === 0
                onClicked: sample.show(index)
            }
        }
        Label {
            height: Theme.touch
            verticalAlignment: Text.AlignVCenter
            text: sample.event
            color: Theme.faint
            font.pixelSize: Theme.label
        }
    }
    Repeater {
        model: sample.games

        Panel {
            id: game
            required property var modelData
            width: 560
            height: 176

            Image {
                id: tile
                x: Theme.pad
                y: Theme.pad
                width: height
                height: parent.height - 2 * y
                source: game.modelData.picture
                sourceSize: Qt.size(2 * width, 2 * height)
                fillMode: Image.PreserveAspectCrop
            }
            Column {
                anchors { left: tile.right; right: parent.right; top: tile.top; leftMargin: Theme.room; rightMargin: Theme.room }
                spacing: Theme.gap

                Label { text: game.modelData.name; font.pixelSize: Theme.title }
                Label {
                    width: parent.width
                    wrapMode: Text.Wrap
                    text: game.modelData.description
                    color: Theme.soft
                    font.pixelSize: Theme.label
                }
                Label { visible: game.modelData.soon; text: "Coming soon"; color: Theme.credits; font.pixelSize: Theme.label }
            }
            Row {
                anchors { left: tile.right; bottom: tile.bottom; leftMargin: Theme.room }
                spacing: Theme.gap

                Repeater {
                    model: game.modelData.awards
                    Image { required property string modelData; source: modelData; sourceSize: Qt.size(40, 40) }
                }
                Repeater {
                    model: game.modelData.media

                    Rectangle {
                        id: medium
                        required property var modelData
                        width: 71
                        height: 40
                        color: Theme.raised

                        Image { anchors.fill: parent; source: medium.modelData.picture ?? ""; fillMode: Image.PreserveAspectCrop }
                        Sign { anchors.centerIn: parent; visible: medium.modelData.video !== undefined; name: "play" }
                    }
                }
            }
        }
    }
}
