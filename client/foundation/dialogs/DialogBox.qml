import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// A dialog over the whole screen. Its tweener shows and hides it. Escape and a click beside the box emit `cancelled`.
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
    /// The text of the dialog. Its first line is the title.
    property alias text: box.text
    default property alias content: box.content
    property alias hasContent: box.hasContent
    property alias buttons: box.buttons
    property alias boxWidth: box.width
    /// Whether the box has a cross in its corner, which cancels the dialog.
    property bool closable: false

    anchors.fill: parent
    open: tweener?.open ?? false

    Tweened {
        tweener: dialog.tweener
        PanelLayout { name: "Enter"; seconds: Theme.normal / 1000; easing: Theme.easeIn }
        PanelLayout { name: "Exit"; seconds: Theme.quick / 1000; easing: Theme.easeOut; opacity: 0 }

        Veil {
            anchors.fill: parent
            onClicked: dialog.cancelled()
        }
        // Keeps clicks between the buttons from cancelling the dialog.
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
