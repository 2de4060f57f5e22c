import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Menu

/// The buttons below a player's picture: add, remove, or accept and decline.
Column {
    id: root
    required property FriendButtonsManager manager

    // The manager is null at the end of the program, when it is deleted before these buttons.
    enabled: !(manager?.busy ?? false)
    spacing: Theme.pad

    component Entry: ActionButton {
        width: root.width
        height: Theme.touch + Theme.hair
        radius: Theme.corner
        ControllerSelectable.subject: visible ? text : ""
    }
    Entry {
        objectName: "AddFriend"
        visible: (root.manager?.canAdd || root.manager?.asked) ?? false
        enabled: !(root.manager?.asked ?? false)
        text: Texts.of("Profile/AddFriend")
        sign: "plus"
        onClicked: root.manager.add()
    }
    Entry {
        objectName: "RemoveFriend"
        ControllerSelectable.role: ControllerSelectable.Elsewhere
        visible: root.manager?.canRemove ?? false
        text: Texts.of(root.manager?.unanswered ? "Profile/TakeBack" : "Profile/RemoveFriend")
        onClicked: root.manager.remove()
    }
    Entry {
        objectName: "AcceptFriend"
        visible: root.manager?.canAnswer ?? false
        text: Texts.of("Profile/Accept")
        sign: "check"
        kind: ActionButton.Commit
        onClicked: root.manager.accept()
    }
    Entry {
        objectName: "DeclineFriend"
        ControllerSelectable.role: ControllerSelectable.Elsewhere
        visible: root.manager?.canAnswer ?? false
        text: Texts.of("Profile/Decline")
        onClicked: root.manager.decline()
    }
}
