import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Tutorial
import Ulvar.Pieces

Page {
    GuideSample {
        id: guide
        Component.onCompleted: read(0)
    }

    Section {
        title: "The tutorial's guide"
        note: "How long a text stays before it can be clicked away depends on its length. It can also go on without a click."
        wide: true

        Repeater {
            model: 6

            ActionButton {
                required property int index
                text: `Chapter ${index + 1}`
                onClicked: guide.read(100 * index)
            }
        }
        Toggle { text: "Goes on alone"; width: 240; onToggled: guide.goOnAlone(checked) }
        Toggle { text: "Reads four times as fast"; width: 320; onToggled: guide.setSpeed(checked ? 4 : 1) }
    }
    GuidePanel {
        dialog: guide.dialog
        width: 316
    }
}
