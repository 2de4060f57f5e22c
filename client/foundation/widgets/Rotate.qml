import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// Turns an item without end, for decoration: `Rotate on rotation { rotationsPerSecond: 0.1 }`.
Drift {
    /// The speed. Below 0 the item turns to the left.
    property real rotationsPerSecond: 1
    /// Whether the item stands still when the user has switched off animations that only decorate.
    property bool hdOnly: false

    running: Theme.motion > 0 && (Theme.hd || !hdOnly)
    to: rotationsPerSecond < 0 ? -360 : 360
    seconds: 1 / Math.abs(rotationsPerSecond)
}
