import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// A light that moves over its parent every few seconds: `Panel { clip: true; Shine {} }`.
Rectangle {
    id: shine
    property int seconds: 3

    width: parent?.width ?? 0
    height: parent?.height ?? 0
    // The light takes one second to cross the parent.
    x: width * (2 * Math.min(1, sweep.value) - 1)
    gradient: Gradient {
        orientation: Gradient.Horizontal
        GradientStop { position: 0.35; color: "transparent" }
        GradientStop { position: 0.5; color: Qt.alpha(Theme.text, 0.3) }
        GradientStop { position: 0.65; color: "transparent" }
    }

    Drift {
        id: sweep
        running: Theme.motion > 0
        to: shine.seconds
    }
}
