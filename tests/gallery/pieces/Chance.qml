import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Pieces

Page {
    ChanceSample { id: sample }

    Section {
        title: "States"
        note: "Red until somebody presses, green for two seconds, yellow for one."

        Rectangle {
            width: 48
            height: width
            radius: width / 2
            color: sample.lamp
        }
        ActionButton {
            text: "Press"
            onClicked: sample.press()
        }
        Toggle {
            width: 160
            text: "Out of order"
            checked: sample.off
            onClicked: sample.off = checked
        }
    }
    Section {
        title: "Chance"
        note: "The same seed gives the same order."

        ValueSlider {
            id: seed
            width: 240
            from: 0
            to: 20
            stepSize: 1
        }
        Repeater {
            model: ["Congruential", "Standard library", "Shared source"]

            ActionButton {
                required property string modelData
                text: modelData
                onClicked: sample.shuffle(text, seed.value)
            }
        }
        Label { text: `${sample.cards.join("  ")}     drawn: ${sample.drawn}` }
    }
    Section {
        title: "Time in words"

        ValueSlider {
            id: hours
            width: 240
            from: 0
            to: 400
            stepSize: 0.25
            value: 361.5
        }
        Label { text: sample.inWords(hours.value * 3600) }
    }
}
