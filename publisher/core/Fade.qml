import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Publisher

/// Covers the change from one scene to the next.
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
