import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// A dialog over the whole screen, which its tweener shows. Escape and a click beside it cancel it.
///
///     DialogBox {
///         tweener: root.manager.tweener
///         text: "Ask a grown-up\nWhat is the answer?"
///         onCancelled: root.manager.cancel()
///         buttons: [ActionButton { ... }, ActionButton { kind: ActionButton.Commit; ... }]
///
///         InputField { ... }
///     }
Modal {
    id: dialog
    required property Tweener tweener
    /// The first line is the title.
    property alias text: box.text
    default property alias content: box.content
    property alias hasContent: box.hasContent
    property alias buttons: box.buttons
    property alias boxWidth: box.width
    /// A cross in its corner cancels it too.
    property bool closable: false

    anchors.fill: parent
    open: tweener?.shown ?? false

    Tweened {
        tweener: dialog.tweener
        PanelLayout { name: "Enter"; seconds: Theme.normal / 1000; easing: Theme.easeIn }
        PanelLayout { name: "Exit"; seconds: Theme.quick / 1000; easing: Theme.easeOut; opacity: 0 }

        Veil {
            anchors.fill: parent
            onClicked: dialog.cancelled()
        }
        // Clicks between its buttons are not beside it.
        MouseArea {
            anchors.fill: box
        }
        MessageBox {
            id: box
            anchors.centerIn: parent
            border.color: Theme.edgeStrong
            corner: ActionButton {
                objectName: "CloseDialog"
                visible: dialog.closable
                sign: "close"
                kind: ActionButton.Aside
                onClicked: dialog.cancelled()
            }
        }
    }
}
