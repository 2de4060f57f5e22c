import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Pieces

Page {
    SceneSample { id: sample }

    Section {
        title: "Changes of scene"
        note: "Two scenes take turns in the lower right corner. Nothing can be clicked meanwhile."
        wide: true

        Repeater {
            model: ["At once", "Fade out", "Fade in", "Fade out and in"]

            ActionButton {
                required property string modelData
                required property int index
                text: modelData
                onClicked: sample.change(index)
            }
        }
        ActionButton { text: "Make the next one ahead"; onClicked: sample.makeAhead() }
        ActionButton { text: "Load a guest, until it is clicked"; onClicked: sample.load() }
        Label { text: sample.announcements }
    }
}
