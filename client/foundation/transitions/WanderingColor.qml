import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// A colour that changes from one of `colors` to the next without end, for decoration: `color: wandering.color`.
Item {
    id: wandering
    required property list<color> colors
    /// The time from one colour to the next, in milliseconds.
    property int duration: 1000

    property real way: 0
    readonly property color color: {
        const from = colors[Math.floor(way) % colors.length];
        const to = colors[Math.ceil(way) % colors.length];
        const between = (a, b) => a + (b - a) * (way % 1);
        return Qt.rgba(between(from.r, to.r), between(from.g, to.g), between(from.b, to.b), between(from.a, to.a));
    }

    Drift on way {
        running: Theme.motion > 0
        to: wandering.colors.length
        seconds: wandering.colors.length * wandering.duration / 1000
    }
}
