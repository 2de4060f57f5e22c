import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Publisher

Modal {
    id: root
    required property CrossPromoView manager

    anchors.fill: parent
    open: manager.details.open
    onCancelled: manager.back()

    Tweened {
        tweener: root.manager.details
        PanelLayout { name: "Enter"; seconds: Theme.normal / 1000; easing: Theme.easeIn }
        PanelLayout { name: "Exit"; seconds: Theme.quick / 1000; easing: Theme.easeOut; opacity: 0 }

        Veil {
            anchors.fill: parent
            onClicked: root.manager.close()
        }
        Panel {
            anchors.centerIn: parent
            width: 1066
            height: Math.min(860, parent.height - 2 * Theme.room)
            border.color: Theme.edgeStrong

            ProductView {
                anchors { fill: parent; margins: Theme.thin }
                view: root.manager
                inset: 30
            }
            ActionButton {
                objectName: "CloseProduct"
                anchors { right: parent.right; top: parent.top; margins: Theme.pad }
                sign: "close"
                kind: ActionButton.Aside
                onClicked: root.manager.close()
            }
        }
    }
}
