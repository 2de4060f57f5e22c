import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Identity

DialogBox {
    id: root
    required property AccountMerger manager
    /// Copied keys often have spaces around them.
    readonly property string typedKey: otherKey.text.trim()

    tweener: manager.tweener
    boxWidth: 460
    text: Texts.of("Account/MergeTitle")
    onCancelled: manager.close()
    onOpenChanged: otherKey.clear()
    buttons: [
        ActionButton {
            text: Texts.of("Generic/Cancel")
            onClicked: root.manager.close()
        },
        ActionButton {
            objectName: "Merge"
            text: Texts.of("Account/MergeNow")
            kind: enabled ? ActionButton.Commit : ActionButton.Choice
            enabled: root.manager.key && root.manager.accepts(root.typedKey)
            onClicked: root.manager.merge(root.typedKey)
        }
    ]

    Column {
        width: parent.width
        topPadding: Theme.gap
        spacing: Theme.gap

        Heading { text: Texts.of("Account/OwnKey") }
        Row {
            width: parent.width
            spacing: Theme.pad

            Label {
                objectName: "OwnKey"
                anchors.verticalCenter: parent.verticalCenter
                width: parent.width - copy.width - explain.width - 2 * parent.spacing
                wrapMode: Text.WrapAnywhere
                text: root.manager.key
                font { pixelSize: Theme.label; weight: Font.DemiBold }
            }
            ActionButton {
                id: explain
                sign: "info"
                enabled: root.manager.key
                onClicked: root.manager.explainKey()
            }
            ActionButton {
                id: copy
                text: Texts.of("Account/Copy")
                enabled: root.manager.key
                onClicked: root.manager.copyKey()
            }
        }
        Item { width: 1; height: Theme.pad }
        Heading { text: Texts.of("Account/OtherKey") }
        InputField {
            id: otherKey
            objectName: "OtherKey"
            width: parent.width
            placeholderText: Texts.of("Account/KeyExample")
            onAccepted: root.manager.merge(root.typedKey)
        }
        Label {
            width: parent.width
            visible: root.manager.key && root.typedKey && !root.manager.accepts(root.typedKey)
            text: Texts.of("Account/NoKey")
            color: Theme.soft
            wrapMode: Text.Wrap
            font.pixelSize: Theme.label
        }
    }
}
