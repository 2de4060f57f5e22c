import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// Turns a decoration round and round: `Rotate on rotation { rotationsPerSecond: 0.1 }`.
Drift {
    /// Below 0 to the left.
    property real rotationsPerSecond: 1
    /// Rests where the user saves power.
    property bool hdOnly: false

    running: Theme.motion > 0 && (Theme.hd || !hdOnly)
    to: rotationsPerSecond < 0 ? -360 : 360
    seconds: 1 / Math.abs(rotationsPerSecond)
}
