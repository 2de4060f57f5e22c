import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// A cover that hides one screen while another takes its place.
Modal {
    id: root
    required property Tweener tweener

    anchors.fill: parent
    open: tweener.open
    onlyWaits: true

    Tweened {
        tweener: root.tweener
        PanelLayout { name: "Enter"; seconds: Theme.normal / 1000 }
        PanelLayout { name: "Exit"; seconds: Theme.normal / 1000; opacity: 0 }

        Veil {
            anchors.fill: parent
            opacity: 1
        }
        WaitingOrbit { anchors.centerIn: parent }
    }
}
