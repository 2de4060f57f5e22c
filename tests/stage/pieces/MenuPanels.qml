import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

Item {
    id: piece

    MenuPanelManager { id: menu }
    Tweener { id: sideBar }

    Repeater {
        id: panels
        model: ["Play", "Profile", "Options"]
        Tweened {
            id: panel
            required property string modelData
            required property int index
            tweener: Tweener {}
            PanelLayout { name: "Exit"; seconds: Theme.slow / 1000; x: piece.width }

            Panel {
                anchors { fill: parent; margins: 120 }
                Label {
                    anchors.centerIn: parent
                    text: panel.modelData
                }
            }
            Component.onCompleted: menu.add(tweener, index === 1)
        }
    }
    Tweened {
        tweener: sideBar
        PanelLayout { name: "EnterOut"; seconds: Theme.slow / 1000; x: piece.width - 100; width: 200 }
        PanelLayout { name: "EnterHalf"; seconds: Theme.slow / 1000; x: piece.width - 50; width: 200 }
        PanelLayout { name: "Exit"; x: piece.width; width: 200 }

        Panel { anchors.fill: parent }
    }
    Row {
        padding: Theme.wide
        spacing: Theme.gap

        Repeater {
            model: panels.model
            ActionButton {
                required property string modelData
                required property int index
                text: modelData
                onClicked: menu.show(panels.itemAt(index).tweener)
            }
        }
    }
    Component.onCompleted: {
        menu.addSideBar(sideBar);
        menu.show(panels.itemAt(0).tweener);
    }
}
