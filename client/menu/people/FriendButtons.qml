import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Menu

/// The buttons below somebody's picture: add, remove, or accept and decline.
Column {
    id: root
    required property FriendButtonsManager manager

    enabled: !manager.busy
    spacing: Theme.pad

    component Entry: ActionButton {
        width: root.width
        height: Theme.touch + Theme.hair
        radius: Theme.corner
    }
    Entry {
        objectName: "AddFriend"
        visible: root.manager.canAdd
        text: Texts.of("Profile/AddFriend")
        sign: "plus"
        onClicked: root.manager.add()
    }
    Entry {
        objectName: "RemoveFriend"
        visible: root.manager.canRemove
        text: Texts.of("Profile/RemoveFriend")
        onClicked: root.manager.remove()
    }
    Entry {
        objectName: "AcceptFriend"
        visible: root.manager.canAnswer
        text: Texts.of("Profile/Accept")
        sign: "check"
        kind: ActionButton.Commit
        onClicked: root.manager.accept()
    }
    Entry {
        objectName: "DeclineFriend"
        visible: root.manager.canAnswer
        text: Texts.of("Profile/Decline")
        onClicked: root.manager.decline()
    }
}
