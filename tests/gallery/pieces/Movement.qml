import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Pieces

Page {
    MovementSample { id: sample }

    component Ball: Rectangle {
        width: 24
        height: width
        radius: width / 2
        color: Theme.text
    }

    Section {
        title: "Curves"
        note: "A click sends the ball to the other side."

        Repeater {
            model: ["Linear", "Quad in", "Quad out", "Quad in and out", "Cube in", "Cube out", "Cube in and out",
                "Back in", "Back out", "Back in and out", "Expo in", "Expo out", "Expo in and out", "Sine in", "Sine out",
                "Sine in and out", "Elastic in", "Elastic out", "Elastic in and out"]

            Sample {
                id: curve
                required property string modelData
                required property int index
                caption: modelData

                Rectangle {
                    width: 200
                    height: 32
                    radius: height / 2
                    color: Theme.panel

                    Ball {
                        id: ball
                        y: 4
                    }
                    MouseArea {
                        anchors.fill: parent
                        onClicked: sample.move(ball, curve.index, 176)
                    }
                }
            }
        }
    }
    Section {
        title: "Movements"

        Repeater {
            model: ["Fly in", "Grow", "Turn", "Bend", "Swell", "Tip over", "Shake", "Bounce", "Resize"]

            Item {
                id: movement
                required property string modelData
                width: 140
                height: 160

                Rectangle {
                    id: card
                    width: 60
                    height: 80
                    radius: Theme.corner
                    color: Theme.hover
                    border.color: Theme.text

                    Ball { x: 8; y: 8; width: 12 }
                }
                ActionButton {
                    y: 112
                    text: movement.modelData
                    onClicked: sample.play(card, text)
                }
            }
        }
        Sample {
            caption: "Again and again, to and fro"

            Item {
                width: 320
                height: 64

                Ball { x: sample.loop * 296 }
                Ball { x: sample.wave * 296; y: 32 }
                Ball { x: 296; opacity: sample.climb }
            }
        }
        Sample {
            caption: "Round and round"

            Item {
                width: 104
                height: 64

                Ball { x: sample.circle.x * 40; y: sample.circle.y * 40 }
            }
        }
        Sample {
            caption: "A click sends the lower one after the other"

            Item {
                width: 320
                height: 64

                Ball { id: goal; x: 148 + sample.wave * 148 }
                Ball { id: hunter; y: 24 }
                MouseArea {
                    anchors.fill: parent
                    onClicked: sample.chase(hunter, goal)
                }
            }
        }
    }
}
