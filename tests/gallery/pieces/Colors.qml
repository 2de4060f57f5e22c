import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Pieces

Page {
    component Swatch: Sample {
        property alias color: plate.color

        Rectangle {
            id: plate
            width: 88
            height: 40
            radius: Theme.corner
            border { width: Theme.thin; color: Theme.line }
        }
    }
    component Swatches: Section {
        property alias colors: swatches.model

        Repeater {
            id: swatches
            Swatch {
                required property string modelData
                caption: modelData
                color: Theme[modelData]
            }
        }
    }

    Swatches {
        title: "Surfaces and text"
        colors: ["space", "floor", "panel", "raised", "hover", "line", "edge", "edgeStrong", "ink", "faint", "soft", "text"]
    }
    Swatches {
        title: "What can be done, and resources"
        colors: ["can", "canHover", "canPressed", "canExchange", "cannot", "credits", "ore", "knowledge", "qic", "power", "points"]
    }
    Section {
        title: "Planets and players"

        Repeater {
            model: Theme.kinds
            Swatch {
                required property string modelData
                required property int index
                caption: modelData
                color: Theme.kindColors[index]
            }
        }
    }
    Section {
        title: "A set of colours, fitted to a widget"

        Repeater {
            model: ["basic", "button", "panel", "positive", "negative", "text"]
            Swatch {
                id: fitted
                required property string modelData
                required property int index
                caption: modelData
                color: shade.color

                UIColorPicker {
                    id: shade
                    type: fitted.index
                    hueOffset: hue.value
                    saturationMultiplier: saturation.value
                    valueMultiplier: brightness.value
                }
            }
        }
        Sample { caption: "hue"; ValueSlider { id: hue; from: -180; to: 180 } }
        Sample { caption: "saturation"; ValueSlider { id: saturation; to: 2; value: 1 } }
        Sample { caption: "brightness"; ValueSlider { id: brightness; to: 2; value: 1 } }
    }
    Section {
        title: "A colour that wanders"

        WanderingColor {
            id: wandering
            colors: [Theme.floor, Theme.hover, Theme.raised]
            duration: 3000
        }
        Panel {
            width: parent.width
            height: 88
            color: wandering.color
        }
    }
}
