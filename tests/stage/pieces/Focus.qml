import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// Arrow keys and a controller's stick lead from one to the next; A, space bar and Enter choose.
Item {
    id: piece

    Row {
        padding: Theme.wide
        spacing: Theme.wide * 2

        // Neighbours in a column; the view follows.
        ListView {
            id: list
            width: 240
            height: 8 * (Theme.touch + Theme.hair)
            clip: true
            spacing: Theme.hair
            cacheBuffer: 2000
            model: 24
            delegate: ActionButton {
                required property int index
                width: list.width
                text: "Game " + (index + 1)
                onClicked: chosen.text = text
                ControllerSelectable.up: list.itemAtIndex(index - 1)
                ControllerSelectable.right: ring.first
                Component.onCompleted: {
                    if (index > 0)
                        list.itemAtIndex(index - 1).ControllerSelectable.down = this;
                    else
                        ControllerSelectable.requestFocus();
                }
            }
        }

        // Neighbours all around.
        Item {
            id: ring
            readonly property Item first: middle
            width: 320
            height: width

            ActionButton {
                id: middle
                anchors.centerIn: parent
                sign: "planetary-institute"
                ControllerSelectable.left: list.itemAtIndex(0)
                onClicked: chosen.text = "Middle"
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
                    onClicked: chosen.text = modelData
                }
            }
            Component.onCompleted: {
                const items = [0, 1, 2, 3, 4, 5].map(i => around.itemAt(i));
                middle.ControllerSelectable.setRing(items);
                for (let i = 0; i < 6; i++) {
                    const near = Array(6).fill(null);
                    near[(i + 2) % 6] = items[(i + 1) % 6];
                    near[(i + 3) % 6] = middle;
                    near[(i + 4) % 6] = items[(i + 5) % 6];
                    items[i].ControllerSelectable.setRing(near);
                }
            }
        }

        Column {
            spacing: Theme.room

            Label {
                id: chosen
                text: "Nothing chosen yet"
            }
            Row {
                spacing: Theme.gap
                ControllerHint { button: "A" }
                ControllerHint { button: "LB" }
                ControllerHint { button: "RT" }
            }
        }
    }
}
