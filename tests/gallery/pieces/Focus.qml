import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Pieces

Page {
    id: piece
    property string chosen

    StickSample { id: stick }

    Section {
        title: "A list"
        note: "Click one, or come with Tab. From there arrow keys lead on, and so does a controller's stick; Enter, the space bar and A choose."

        ListView {
            id: list
            width: 240
            height: 8 * (Theme.touch + Theme.hair)
            clip: true
            spacing: Theme.hair
            model: 24
            delegate: ActionButton {
                required property int index
                width: list.width
                text: "Game " + (index + 1)
                ControllerSelectable.right: middle
                onClicked: {
                    list.currentIndex = index;
                    piece.chosen = text;
                }
            }
            Component.onCompleted: ControllerSelectable.requestFocus()
        }
        Toggle {
            width: 240
            text: "A controller begins there"
            checked: true
            onToggled: checked ? list.ControllerSelectable.requestFocus() : list.ControllerSelectable.revokeFocus()
        }
        Toggle {
            width: 240
            text: "Names as on a Switch"
            onToggled: InputTypeHelper.controllerType = checked ? InputTypeHelper.Switch : InputTypeHelper.Xbox
        }
    }
    Section {
        title: "Neighbours all around"

        Item {
            id: ring
            width: 320
            height: width

            ActionButton {
                id: middle
                anchors.centerIn: parent
                sign: "planetary-institute"
                onClicked: piece.chosen = "Middle"
                ControllerSelectable.onXPressed: piece.chosen = "Middle, with X"
                ControllerSelectable.onYPressed: piece.chosen = "Middle, with Y"
            }
            Repeater {
                id: around
                model: ["mine", "trading-station", "research-lab", "academy", "satellite", "space-station"]
                ActionButton {
                    required property int index
                    required property string modelData
                    readonly property real angle: index * Math.PI / 3
                    x: (ring.width - width) / 2 + 110 * Math.sin(angle)
                    y: (ring.height - height) / 2 - 110 * Math.cos(angle)
                    sign: modelData
                    onClicked: piece.chosen = modelData
                }
            }
            Component.onCompleted: {
                const items = [0, 1, 2, 3, 4, 5].map(i => around.itemAt(i));
                middle.ControllerSelectable.setRing(items);
                for (let i = 0; i < 6; i++) {
                    const near = Array(6).fill(i > 3 ? list : input);
                    near[(i + 2) % 6] = items[(i + 1) % 6];
                    near[(i + 3) % 6] = middle;
                    near[(i + 4) % 6] = items[(i + 5) % 6];
                    items[i].ControllerSelectable.setRing(near);
                }
            }
        }
    }
    Section {
        title: "Directions"
        note: "Point at the ring, or use a controller's stick."

        Rectangle {
            width: 160
            height: width
            radius: width / 2
            color: Theme.panel
            border.color: Theme.line

            Rectangle {
                x: parent.width / 2 - 1
                width: 2
                height: parent.height / 2
                transformOrigin: Item.Bottom
                rotation: stick.angle
                color: Theme.text
            }
            HoverHandler {
                onPointChanged: if (hovered) stick.point(Qt.point(point.position.x - 80, 80 - point.position.y))
            }
        }
        Label {
            text: stick.parts.join("\n")
            color: Theme.soft
            font.pixelSize: Theme.label
        }
    }
    Section {
        title: "Text"
        note: "Enter and Escape lead out of the field. The stick scrolls the story."

        Column {
            spacing: Theme.room

            InputField {
                id: input
                width: 240
                text: "Good game"
                ControllerSelectable.left: middle
                ControllerSelectable.down: story
                ControllerSelectable.onCancelled: ControllerSelectable.moveFocus(list)
                onAccepted: ControllerSelectable.moveFocus(list)
            }
            Panel {
                width: 320
                height: 160
                border { width: story.activeFocus ? 2 : Theme.thin; color: story.activeFocus ? Theme.text : Theme.line }

                Flickable {
                    id: story
                    objectName: "story"
                    anchors { fill: parent; margins: Theme.pad }
                    clip: true
                    contentHeight: text.height
                    ControllerSelectable.scrollSpeed: 600
                    ControllerSelectable.left: middle
                    ControllerSelectable.up: input

                    Label {
                        id: text
                        width: parent.width
                        wrapMode: Text.Wrap
                        color: Theme.soft
                        font.pixelSize: Theme.label
                        text: "Every round begins with income. Then you take turns until all have passed. ".repeat(12)
                    }
                }
            }
            Label { text: piece.chosen || "Nothing chosen yet" }
            Repeater {
                model: [["A", "Choose"], ["B", "Back"], ["LB", "People"], ["RT", "Play"]]
                Row {
                    required property var modelData
                    spacing: Theme.gap
                    ControllerHint { button: modelData[0] }
                    Label {
                        anchors.verticalCenter: parent.verticalCenter
                        visible: Theme.usesPad
                        text: modelData[1]
                        color: Theme.soft
                        font.pixelSize: Theme.label
                    }
                }
            }
        }
    }
}
