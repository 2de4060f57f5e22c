import QtQuick
import Ulvar.Stage

/// A light that sweeps over its parent every few seconds: `Panel { clip: true; Shine {} }`.
Rectangle {
    id: shine
    property int seconds: 3

    width: parent?.width ?? 0
    height: parent?.height ?? 0
    x: -width
    gradient: Gradient {
        orientation: Gradient.Horizontal
        GradientStop { position: 0.35; color: "transparent" }
        GradientStop { position: 0.5; color: Qt.alpha(Theme.text, 0.3) }
        GradientStop { position: 0.65; color: "transparent" }
    }

    SequentialAnimation on x {
        running: Theme.motion > 0
        loops: Animation.Infinite
        NumberAnimation { from: -shine.width; to: shine.width; duration: 1000 }
        PauseAnimation { duration: 1000 * (shine.seconds - 1) }
    }
}
