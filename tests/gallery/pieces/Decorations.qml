import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Pieces

Page {
    Section {
        title: "Decorations"
        note: "They rest while motion is switched off."
        wide: true

        Sample {
            caption: "breathes: the game waits for it"
            width: 240
            Rectangle {
                width: 160
                height: width
                radius: width / 2
                color: "transparent"
                border { width: 3; color: Theme.can }
                opacity: asked.value

                Pulse {
                    id: asked
                    running: Theme.motion > 0
                }
            }
        }
        Sample {
            caption: "blinks while something is wrong"
            width: 240
            Sign {
                name: "warning"
                size: 160
                tint: alarm.color

                Blink {
                    id: alarm
                    running: Theme.motion > 0
                }
            }
        }
        Sample {
            caption: "is alive"
            width: 240
            Breathing {
                width: 160
                height: 160
                Sign { name: "person"; size: 160 }
            }
        }
        Sample {
            caption: "turns"
            width: 240
            Sign {
                name: "planet-volcanic"
                size: 160
                Rotate on rotation { rotationsPerSecond: 0.1 }
            }
        }
        Sample {
            caption: "turns unless decoration is off"
            width: 240
            Sign {
                name: "planet-transdim"
                size: 160
                Rotate on rotation { rotationsPerSecond: -0.1; hdOnly: true }
            }
        }
        Sample {
            caption: "blinks"
            width: 240
            HALController { size: 160 }
        }
        Sample {
            caption: "goes on and on"
            width: 240
            WaitingOrbit {}
        }
        Sample {
            caption: "hops until it is seen"
            width: 240
            Item {
                width: 160
                height: 160
                ActionButton {
                    text: "Report"
                    Jumping on y { ground: 80 }
                }
            }
        }
        Sample {
            caption: "shines"
            width: 240
            Panel {
                width: 160
                height: 96
                clip: true
                Shine {}
            }
        }
        Sample {
            caption: "another one each time"
            width: 240
            RandomSign {
                names: Theme.kinds.map(kind => `planet-${kind}`)
                size: 160
            }
        }
        Sample {
            caption: "always the same for a number"
            width: 240
            Grid {
                columns: 4
                Repeater {
                    model: 16
                    RandomSign {
                        required property int index
                        names: ["mine", "academy", "right"]
                        numbers: [index]
                        turns: true
                        flips: true
                        size: 40
                    }
                }
            }
        }
        Sample {
            caption: "has no back"
            width: 240
            Flipable {
                width: 160
                height: 160
                front: Sign { name: "planet-volcanic"; size: 160 }
                transform: Rotation {
                    origin.x: 80
                    axis { x: 0; y: 1; z: 0 }
                    angle: turn.value
                }
            }
            ValueSlider { id: turn; to: 360; value: 40 }
        }
        Sample {
            caption: "slides along"
            TextureScroll {
                width: 480
                height: 160
                source: `image://signs/star/${Theme.line}`
                direction: Qt.point(1, 0)
            }
        }
    }
}
