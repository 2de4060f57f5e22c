import QtQuick
import Ulvar.Stage

/// Turns a decoration round and round: `Rotate on rotation { rotationsPerSecond: 0.1 }`.
RotationAnimation {
    /// Below 0 to the left.
    property real rotationsPerSecond: 1
    /// Rests where the user saves power.
    property bool hdOnly: false

    running: Theme.motion > 0 && (Theme.hd || !hdOnly)
    loops: Animation.Infinite
    from: 0
    to: rotationsPerSecond < 0 ? -360 : 360
    duration: 1000 / Math.abs(rotationsPerSecond)
}
