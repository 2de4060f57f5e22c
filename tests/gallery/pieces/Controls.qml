import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Pieces

Page {
    id: piece
    readonly property var factions: [
        { text: "Revorov", sign: "planet-terra" },
        { text: "Derarid", sign: "planet-terra" },
        { text: "Rurud", sign: "planet-oxide" }
    ]

    Section {
        title: "Switches"

        Sample { caption: "off"; Toggle {} }
        Sample { caption: "on"; Toggle { checked: true } }
        Sample { caption: "fixed"; Toggle { checked: true; enabled: false } }
        Sample { caption: "with a text"; Toggle { text: "Shuffle seats"; width: 200; checked: true } }
    }
    Section {
        title: "One of several"

        Sample {
            caption: "the second is chosen"
            Row {
                spacing: Theme.room
                RadioToggle { text: "Local" }
                RadioToggle { text: "Online"; checked: true }
                RadioToggle { text: "Tournament"; enabled: false }
            }
        }
    }
    Section {
        title: "To agree to"

        CheckBox { text: "I accept the <a href='licence'>licence agreement</a>"; checked: true }
        CheckBox { text: "I accept the <a href='privacy'>privacy policy</a>"; wrong: true }
    }
    Section {
        title: "Drop-downs"

        Sample { caption: "a choice"; Dropdown { model: piece.factions; currentIndex: 1 } }
        Sample { caption: "can't be used"; Dropdown { model: piece.factions; currentIndex: 2; wrong: true } }
        Sample { caption: "fixed"; Dropdown { model: ["Off"]; enabled: false; width: 120 } }
    }
    Section {
        title: "Counters"

        Sample {
            caption: "0 to 12, can be typed"
            CounterBox {
                sign: "ore"
                editable: true
                counter: Counter { value: 3; maxValue: 12 }
            }
        }
        Sample {
            caption: "at its end"
            CounterBox {
                sign: "ore"
                counter: Counter { value: 5; maxValue: 5 }
            }
        }
        Sample {
            caption: "fixed"
            CounterBox {
                enabled: false
                counter: Counter { value: 2 }
            }
        }
    }
    Section {
        title: "Sliders"

        Repeater {
            model: [{ caption: "Music", value: 0.62 }, { caption: "Sound", value: 0 }, { caption: "fixed", value: 0.3, fixed: true }]
            Sample {
                id: slider
                required property var modelData
                caption: modelData.caption
                ValueSlider { width: 236; value: slider.modelData.value; enabled: !slider.modelData.fixed }
            }
        }
    }
    Section {
        title: "Steps"

        ValueSlider { width: 280; to: 4; stepSize: 1; value: 1; showsSteps: true }
    }
    Section {
        title: "Text"

        Sample { caption: "typed"; InputField { width: 240; text: "Good game"; focus: true } }
        Sample { caption: "empty"; InputField { placeholderText: "Your message" } }
        Sample { caption: "can't be used"; InputField { width: 160; text: "?"; wrong: true } }
        Sample { caption: "fixed"; InputField { width: 160; text: "Mira"; enabled: false } }
    }
}
