import QtQuick
import Ulvar.Foundation

/// A toggle for what others can change too. It stands as that does, whatever people press:
///
///     Switch { on: root.manager.music; onSwitched: on => root.manager.switchMusic(on) }
Toggle {
    id: toggle
    property bool on
    signal switched(bool on)

    checked: on
    onToggled: {
        switched(checked);
        // A click takes the place of what it was bound to.
        checked = Qt.binding(() => toggle.on);
    }
}
