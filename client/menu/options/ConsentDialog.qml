import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Menu

/// The dialog with the legal texts to which the user agrees. A text that the user wants to read opens over it.
Item {
    id: root
    required property PrivacySignerManager manager
    readonly property var texts: ["Licence", "Privacy", "Terms"]

    anchors.fill: parent

    DialogBox {
        tweener: root.manager.tweener
        boxWidth: Theme.compact ? 510 : 400
        text: root.manager.asks ? Texts.of("Legal/Question") : Texts.of("Legal/Notice")
        closable: !root.manager.asks
        onCancelled: root.manager.close()
        onScreenLeft: root.manager.putOff()
        buttons: [
            ActionButton {
                visible: root.manager.asks
                text: Texts.of("Actions/Reject")
                onClicked: root.manager.decline()
            },
            ActionButton {
                visible: root.manager.asks
                text: Texts.of("Actions/Accept")
                kind: ActionButton.Commit
                onClicked: root.manager.accept()
            }
        ]

        Repeater {
            model: root.texts
            CheckBox {
                id: consent
                required property string modelData
                required property int index
                objectName: "Accept" + modelData
                visible: root.manager.shown[index]
                enabled: true
                text: Texts.of("Legal/Accept" + modelData)
                checked: root.manager.ticked[index]
                wrong: root.manager.missing[index]
                onToggled: {
                    if (root.manager.asks)
                        root.manager.tick(index, checked);
                    checked = Qt.binding(() => root.manager.ticked[consent.index]);
                }
                onLinkActivated: root.manager.read("Legal/" + modelData)
            }
        }
    }
    DialogBox {
        tweener: root.manager.readingTweener
        boxWidth: Math.min(768, parent.width - 2 * Theme.wide)
        text: root.manager.reading ? Texts.of(root.manager.reading + "Title") : ""
        closable: true
        onCancelled: root.manager.stopReading()

        Item {
            width: parent.width
            height: Math.min(words.height, root.height - 240)

            ScrollArea {
                id: area
                width: parent.width + Theme.pad
                height: parent.height

                Label {
                    id: words
                    width: area.contentWidth
                    text: root.manager.reading ? Texts.of(root.manager.reading) : ""
                    color: Theme.soft
                    wrapMode: Text.Wrap
                    lineHeight: 1.25
                    font.pixelSize: Theme.label
                }
            }
        }
    }
}
