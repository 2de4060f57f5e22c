import QtQuick
import Ulvar.Foundation

/// Plays a sound whenever the user uses the button, switch or list in which this item lies: `ClickSound {}`.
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
