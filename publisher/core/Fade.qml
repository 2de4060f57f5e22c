import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Publisher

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
