import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Identity

DialogBox {
    id: root
    required property InfoPanelManager manager

    tweener: manager.tweener
    boxWidth: 354
    text: manager.text
    onCancelled: manager.confirm()
    buttons: ActionButton {
        objectName: "InfoOk"
        text: Texts.of("Generic/Ok")
        kind: ActionButton.Commit
        onClicked: root.manager.confirm()
    }
}
