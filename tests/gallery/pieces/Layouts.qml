import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Pieces

Item {
    id: piece
    anchors.fill: parent

    TransitionSample { id: sample }
    readonly property Tweener mover: sample.panel

    Page {
        Section {
            title: "Named layouts"
            note: "A panel moves from one to the next, also when it is on its way."
            wide: true

            Repeater {
                model: ["Enter", "Small", "Pale", "Exit"]
                ActionButton {
                    required property string modelData
                    text: modelData
                    current: modelData === piece.mover.current
                    onClicked: piece.mover.start(modelData)
                }
            }
            ActionButton { text: "Stop"; onClicked: piece.mover.stop() }
        }
        Section {
            title: "Changes of the whole screen"
            note: "One plays after the other."
            wide: true

            Repeater {
                model: ["Enter", "Small", "Pale", "Exit"]
                ActionButton {
                    required property string modelData
                    text: modelData
                    onClicked: sample.play(modelData)
                }
            }
            Toggle {
                width: 200
                text: "They wait"
                onToggled: sample.hold(checked)
            }
        }
    }
    Tweened {
        tweener: piece.mover
        PanelLayout { name: "Enter"; x: piece.width / 4; y: piece.height / 3; width: piece.width / 2; height: piece.height / 2 }
        PanelLayout { name: "Exit"; seconds: 1; easing: Easing.InBack; x: piece.width; width: 200; height: 200; rotation: 90 }
        PanelLayout { name: "Small"; seconds: 1; easing: Easing.OutBounce; x: Theme.wide; y: piece.height - 200; width: 160; height: 160 }
        PanelLayout { name: "Pale"; seconds: 0.3; x: piece.width - 400; y: 240; width: 300; height: 200; scale: 0.8; opacity: 0.4 }

        Panel { anchors.fill: parent }
        Label {
            anchors.centerIn: parent
            text: piece.mover.current
        }
    }
    Component.onCompleted: mover.start("Enter")
}
