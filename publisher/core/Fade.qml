import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Publisher

/// Covers the screen while one scene replaces another.
Modal {
    id: root
    required property SceneTransitionManager manager

    anchors.fill: parent
    open: manager.transitioning
    visible: open

    Veil {
        anchors.fill: parent
        color: "black"
        opacity: root.manager.cover
    }
}
