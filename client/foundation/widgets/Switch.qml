import QtQuick
import Ulvar.Foundation

/// A toggle for a value that can also change by itself. It always shows `on`, whatever the user has pressed:
///
///     Switch { on: root.manager.music; onSwitched: on => root.manager.switchMusic(on) }
Toggle {
    id: toggle
    property bool on
    signal switched(bool on)

    checked: on
    onToggled: {
        switched(checked);
        // A click ends the binding to `on`, so it is made again.
        checked = Qt.binding(() => toggle.on);
    }
}
