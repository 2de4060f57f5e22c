import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Pieces

Item {
    id: piece
    anchors.fill: parent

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
                anchors { fill: parent; margins: Theme.wide; topMargin: 180; rightMargin: panel.index === 1 ? 80 : 220 }
                Label {
                    anchors.centerIn: parent
                    text: panel.modelData
                    font { pixelSize: Theme.display; weight: Font.Light }
                }
            }
            Component.onCompleted: menu.add(tweener, index === 1)
        }
    }
    Tweened {
        tweener: sideBar
        PanelLayout { name: "EnterOut"; seconds: Theme.slow / 1000; x: piece.width - 200; width: 200 }
        PanelLayout { name: "EnterHalf"; seconds: Theme.slow / 1000; x: piece.width - 60; width: 200 }
        PanelLayout { name: "Exit"; x: piece.width; width: 200 }

        Panel {
            anchors { fill: parent; topMargin: 180; bottomMargin: Theme.wide }
            color: Theme.raised
            Label {
                x: Theme.pad
                y: Theme.pad
                text: "Side bar"
                color: Theme.soft
                font.pixelSize: Theme.label
            }
        }
    }
    Page {
        interactive: false
        Section {
            title: "One panel at a time"
            note: "Click several in a row: each waits for its turn. The profile is wider, and the side bar makes room."
            wide: true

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
    }
    Component.onCompleted: {
        menu.addSideBar(sideBar);
        menu.show(panels.itemAt(0).tweener);
    }
}
