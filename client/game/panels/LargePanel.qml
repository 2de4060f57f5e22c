import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Game

/// The frame of a large panel, which covers the board:
///
///     LargePanel {
///         required property ResearchBoardPanelManager manager
///         panel: manager
///         title: Texts.of("Research/Title")
///         ... what lies in it, below the title ...
///     }
Modal {
    id: root
    required property GamePanelBase panel
    property string title
    /// What stands beside the cross
    property alias corner: corner.data
    property bool canClose: true
    default property alias content: content.data
    property rect area: GameAreas.largePanel(width, height)

    anchors.fill: parent
    open: panel.tweener.open
    commitFirst: true

    Tweened {
        tweener: root.panel.tweener
        PanelLayout { name: "Enter"; seconds: Theme.normal / 1000; easing: Theme.easeIn }
        PanelLayout { name: "Exit"; seconds: Theme.quick / 1000; easing: Theme.easeOut; y: Theme.pad; opacity: 0 }

        Panel {
            x: root.area.x
            y: root.area.y
            width: root.area.width
            height: root.area.height
            border.color: Theme.edge

            Label {
                id: heading
                x: content.anchors.leftMargin + 1
                // Phones have no room to spare, except for notices above the title.
                y: Theme.compact ? 5 : Theme.pad + 1
                height: Theme.touch - 8
                visible: text
                text: root.title
                font { pixelSize: Theme.title; weight: Font.DemiBold }
            }
            Row {
                id: corner
                // Scrolling content that begins at the top would otherwise take the clicks on these buttons.
                z: 1
                anchors { right: close.visible ? close.left : parent.right; rightMargin: Theme.gap; verticalCenter: heading.verticalCenter }
                spacing: Theme.gap
            }
            ActionButton {
                id: close
                objectName: "close"
                z: corner.z
                anchors { right: parent.right; rightMargin: Theme.compact ? 3 : Theme.gap; verticalCenter: heading.verticalCenter }
                visible: root.canClose
                sign: "close"
                signSize: Theme.signButton
                ink: hovered ? Theme.text : Theme.soft
                kind: ActionButton.Aside
                onClicked: root.panel.close()
            }
            Item {
                id: content
                anchors {
                    fill: parent
                    topMargin: !root.title ? Theme.room : Theme.compact ? 57 : 56
                    leftMargin: Theme.compact ? Theme.room - 1 : Theme.wide - 4
                    rightMargin: Theme.wide - 4
                    bottomMargin: Theme.room
                }
            }
        }
    }
}
