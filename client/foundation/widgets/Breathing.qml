import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// Lets the items in it breathe, in faster than out: `Breathing { width: 90; height: 160; Sign { … } }`.
Item {
    id: body
    readonly property real inhaling: 2.5
    readonly property real exhaling: 4.5
    readonly property real breath: time.value < inhaling ? time.value / inhaling
                                                         : 1 - (time.value - inhaling) / exhaling

    transform: Scale {
        origin.y: body.height
        yScale: 1 + 0.02 * (1 - Math.cos(Math.PI * body.breath)) / 2
    }

    Drift {
        id: time
        running: Theme.motion > 0
        to: body.inhaling + body.exhaling
    }
}
