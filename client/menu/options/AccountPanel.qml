import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Menu

DialogBox {
    id: root
    required property AccountManagementManager manager

    component Choice: Pressable {
        id: choice
        property string sign
        property color ink: Theme.text
        property bool last: false

        width: parent.width
        height: Theme.touch + Theme.gap

        Sign {
            anchors.verticalCenter: parent.verticalCenter
            name: choice.sign
            tint: choice.last ? choice.ink : Theme.soft
            size: Theme.signButton
        }
        Label {
            anchors { left: parent.left; leftMargin: 32; verticalCenter: parent.verticalCenter }
            text: choice.text
            color: choice.ink
            font { pixelSize: Theme.label + 1; weight: Font.DemiBold }
        }
        Sign {
            anchors { right: parent.right; verticalCenter: parent.verticalCenter }
            visible: !choice.last
            name: "right"
            tint: choice.hovered ? Theme.text : Theme.soft
            size: Theme.signTiny
        }
        ThinLine {
            anchors.bottom: parent.bottom
            visible: !choice.last
            width: parent.width
        }
        FocusRing { shown: choice.visualFocus }
    }

    tweener: manager.tweener
    boxWidth: 354
    text: Texts.of("Account/Title")
    closable: true
    onCancelled: manager.close()

    Choice {
        // A second press on the button that opens the panel signs nobody out.
        ControllerSelectable.role: ControllerSelectable.Elsewhere
        text: Texts.of("Account/LogOut")
        sign: "quit"
        onClicked: root.manager.logOut()
    }
    Choice { text: Texts.of("Account/Merge"); sign: "friends"; onClicked: root.manager.mergeAccounts() }
    Choice { text: Texts.of("Account/PrivacyNotice"); sign: "info"; onClicked: root.manager.showPrivacyNotice() }
    Choice {
        visible: root.manager.canRevoke
        text: Texts.of("Account/Revoke")
        sign: "person"
        onClicked: root.manager.revokePermission()
    }
    Choice {
        text: Texts.of("Account/Delete")
        sign: "warning"
        ink: Theme.cannot
        last: true
        onClicked: root.manager.deleteAccount()
    }
}
