import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements
import Ulvar.Menu

/// The user's picture, large, and what it can be made of.
DialogBox {
    id: root
    required property AvatarEditorManager manager

    tweener: manager.tweener
    text: Texts.of("Profile/Avatar")
    onCancelled: manager.cancel()
    buttons: ActionButton {
        objectName: "CancelAvatar"
        text: Texts.of("Generic/Cancel")
        onClicked: root.manager.cancel()
    }

    Avatar {
        anchors.horizontalCenter: parent.horizontalCenter
        elements: root.manager.person.elements
        rank: root.manager.person.rank
        own: true
        size: 216
    }
}
