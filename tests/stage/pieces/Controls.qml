import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

Column {
    padding: Theme.wide
    spacing: Theme.wide

    Row {
        spacing: Theme.room

        Toggle {}
        Toggle { checked: true }
        Toggle { checked: true; enabled: false }
        Row {
            spacing: Theme.room
            RadioToggle { text: "Local" }
            RadioToggle { text: "Online"; checked: true }
        }
        CounterBox {
            sign: "ore"
            editable: true
            counter: Counter { value: 3; maxValue: 12 }
        }
        CounterBox {
            sign: "ore"
            counter: Counter { value: 5; maxValue: 5 }
        }
    }
    Row {
        spacing: Theme.room

        Dropdown { model: factions }
        Dropdown { model: factions; currentIndex: 2; wrong: true }
        Dropdown { model: ["Off"]; enabled: false; width: 120 }
    }
    Column {
        Row {
            spacing: Theme.room
            Label { text: "Music"; width: 48; height: parent.height; color: Theme.soft; font.pixelSize: Theme.label }
            ValueSlider { value: 0.62; width: 236 }
        }
        Row {
            spacing: Theme.room
            Label { text: "Sound"; width: 48; height: parent.height; color: Theme.soft; font.pixelSize: Theme.label }
            ValueSlider { width: 236 }
        }
    }
    Row {
        spacing: Theme.room

        InputField { width: 300; text: "Good game"; focus: true }
        InputField { placeholderText: "Your message" }
        InputField { text: "?"; wrong: true }
    }
    Toggle { text: "Shuffle seats"; width: 200; checked: true }

    readonly property var factions: [
        { text: "Revorov", sign: "planet-terra" },
        { text: "Derarid", sign: "planet-terra" },
        { text: "Rurud", sign: "planet-oxide" }
    ]
}
