import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// Appears when the program has been calculating for two seconds. One click is enough, and the button disappears.
ActionButton {
    id: skip
    property bool calculating: false
    property bool offered: false

    visible: offered
    text: Texts.of("Game/Skip")
    onClicked: offered = false
    onCalculatingChanged: offered = false

    PauseAnimation {
        running: skip.calculating
        duration: 2000
        onFinished: skip.offered = true
    }
}
