import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Pieces

Page {
    Section {
        title: "Type"

        Repeater {
            model: [
                { name: "display", weight: Font.Light },
                { name: "title", weight: Font.Medium },
                { name: "body", weight: Font.Medium },
                { name: "label", weight: Font.DemiBold },
                { name: "caption", weight: Font.Medium }
            ]
            Sample {
                id: size
                required property var modelData
                caption: `${modelData.name}, ${Theme[modelData.name]}`
                Label {
                    text: "Ulvar 42"
                    font { pixelSize: Theme[size.modelData.name]; weight: size.modelData.weight }
                }
            }
        }
    }
    Section {
        title: "Planets"

        Repeater {
            model: Theme.kinds
            Sample {
                id: planet
                required property string modelData
                caption: modelData
                Sign { name: `planet-${planet.modelData}`; size: 56 }
            }
        }
    }
    Section {
        title: "Buildings in seven colours, new and old style"
        wide: true

        Repeater {
            model: ["mine", "trading-station", "research-lab", "planetary-institute", "academy-knowledge", "vessaformer"]
            Column {
                id: building
                required property string modelData

                Repeater {
                    model: [false, true]
                    Row {
                        id: style
                        required property bool modelData
                        Repeater {
                            model: Theme.kindColors.slice(0, 7)
                            Sign {
                                required property color modelData
                                name: building.modelData
                                tint: modelData
                                flat: style.modelData
                                size: 32
                            }
                        }
                    }
                }
            }
        }
    }
    Section {
        title: "All signs"
        wide: true

        Repeater {
            model: PieceList.signs
            Column {
                id: sign
                required property string modelData
                width: 128
                spacing: Theme.hair

                Sign {
                    anchors.horizontalCenter: parent.horizontalCenter
                    name: sign.modelData
                    size: Theme.signLarge
                }
                Label {
                    width: parent.width
                    horizontalAlignment: Text.AlignHCenter
                    elide: Text.ElideRight
                    text: sign.modelData
                    color: Theme.faint
                    font.pixelSize: Theme.caption
                }
            }
        }
    }
}
