import QtQuick
import Ulvar.Foundation

/// Lets the button, switch or list in which it lies be heard whenever somebody uses it: `ClickSound {}`.
Item {
    id: root
    property string sound: "Click"

    Connections {
        target: root.parent
        ignoreUnknownSignals: true
        function onClicked() { Sounds.play(root.sound) }
        function onActivated() { Sounds.play(root.sound) }
    }
}
