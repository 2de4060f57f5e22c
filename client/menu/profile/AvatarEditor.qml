import QtQuick
import QtQuick.Templates as T
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements
import Ulvar.Menu

/// The editor for the user's picture: the picture itself, and the parts from which the user can choose.
Modal {
    id: root
    required property AvatarEditorManager manager
    readonly property int columnWidth: 320

    anchors.fill: parent
    open: manager?.tweener.open ?? false
    onCancelled: manager.cancel()

    Tweened {
        tweener: root.manager.tweener
        PanelLayout { name: "Enter"; seconds: Theme.normal / 1000; easing: Theme.easeIn }
        PanelLayout { name: "Exit"; seconds: Theme.quick / 1000; easing: Theme.easeOut; opacity: 0 }

        Veil {
            anchors.fill: parent
            onClicked: root.manager.cancel()
        }
        Panel {
            anchors.centerIn: parent
            width: 1040
            height: Theme.compact ? 640 : 556
            border.color: Theme.edgeStrong

            Avatar {
                id: avatar
                x: (root.columnWidth - width) / 2
                anchors { verticalCenter: parent.verticalCenter; verticalCenterOffset: -30 }
                elements: root.manager.person.elements
                rank: root.manager.person.rank
                own: true
                size: 216
            }
            Label {
                anchors { top: avatar.bottom; topMargin: Theme.wide + Theme.hair }
                x: Theme.wide
                width: root.columnWidth - 2 * x
                horizontalAlignment: Text.AlignHCenter
                text: root.manager.person.name
                elide: Text.ElideRight
                maximumLineCount: 1
                font { pixelSize: Theme.title; weight: Font.DemiBold }
            }
            ThinLine {
                x: root.columnWidth
                height: parent.height
            }
            PageTabs {
                id: tabs
                anchors { left: parent.left; leftMargin: root.columnWidth; right: parent.right }
                y: Theme.room + 2
                inset: Theme.pad
                tabs: [1, 2, 3, 4].map(part => ({ text: Texts.of(`Profile/AvatarPart${part}`) }))
                current: root.manager.part
                onChosen: part => root.manager.choosePart(part)
            }
            GridView {
                id: grid
                objectName: "AvatarChoices"
                anchors { left: tabs.left; leftMargin: Theme.wide - 1; right: parent.right; rightMargin: Theme.gap; top: tabs.bottom; topMargin: Theme.wide; bottom: buttons.top; bottomMargin: Theme.pad }
                clip: true
                boundsBehavior: Flickable.StopAtBounds
                cellWidth: 114
                cellHeight: 128
                model: root.manager.choices
                T.ScrollBar.vertical: ScrollBar {}
                delegate: AvatarTile {
                    required property var modelData
                    choice: modelData
                    portrait: AvatarKeys.first(root.manager.person.elements, "avatar")
                    onClicked: root.manager.press(modelData.key)
                }
            }
            EmptyList {
                anchors.fill: grid
                visible: grid.model.count === 0
                loading: root.manager.loading
                text: root.manager.failed ? Texts.of("Profile/ChoicesNotReached") : ""
            }
            Row {
                id: buttons
                anchors { right: parent.right; bottom: parent.bottom; margins: Theme.wide }
                spacing: Theme.pad

                ActionButton {
                    objectName: "CancelAvatar"
                    height: Theme.touch + Theme.hair
                    leftPadding: Theme.wide - Theme.hair
                    text: Texts.of("Generic/Cancel")
                    onClicked: root.manager.cancel()
                }
                ActionButton {
                    objectName: "UseAvatar"
                    height: Theme.touch + Theme.hair
                    leftPadding: Theme.wide - Theme.hair
                    sign: "check"
                    text: Texts.of("Profile/UseAvatar")
                    kind: ActionButton.Commit
                    onClicked: root.manager.save()
                }
            }
        }
    }
}
