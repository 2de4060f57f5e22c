import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// A colour that alternates between two for a while, as a warning:
/// `Sign { tint: late.color; Blink { id: late; running: isLate } }`.
Pulse {
    property color rest: Theme.text
    property color warning: Theme.cannot
    readonly property color color: Qt.rgba(mix(rest.r, warning.r), mix(rest.g, warning.g), mix(rest.b, warning.b), mix(rest.a, warning.a))

    function mix(atRest: real, atWarning: real): real { return atWarning + (atRest - atWarning) * value }

    amplitude: 1
}
