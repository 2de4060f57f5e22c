import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements
import Ulvar.Game

/// The shared actions at the right of the board. A tap opens the panel with all actions, and chooses the tapped one.
Panel {
    id: root
    required property PQSActionsPanelManager manager
    readonly property var actions: [...manager.power, ...manager.qic]
    /// A scenario's own actions make six in a row.
    readonly property int perRow: actions.length > 10 ? 6 : 5
    readonly property real edgeSpace: Theme.compact ? 8 : 12

    implicitHeight: content.height + 2 * edgeSpace
    border.color: manager.tweener.open ? Theme.chosen : Theme.line

    MouseArea {
        objectName: "SharedActions"
        anchors.fill: parent
        onClicked: root.manager.open("")
    }
    Column {
        id: content
        x: root.edgeSpace
        y: root.edgeSpace
        width: parent.width - 2 * x
        spacing: Theme.gap

        Item {
            width: parent.width
            height: 16
            visible: !Theme.compact

            Heading {
                objectName: "SharedActionsHeading"
                anchors.verticalCenter: parent.verticalCenter
                text: Texts.of("Actions/SharedActions")
            }
            Label {
                anchors { right: parent.right; verticalCenter: parent.verticalCenter }
                text: Texts.of("Actions/OncePerRound")
                color: Theme.faint
                font.pixelSize: Theme.caption
            }
        }
        Grid {
            columns: root.perRow
            spacing: Theme.compact ? 6 : 8

            Repeater {
                model: root.actions.length

                SharedAction {
                    required property int index
                    readonly property var cell: root.actions[index] ?? null
                    objectName: cell ? "Shared" + cell.name : ""
                    width: (content.width - (root.perRow - 1) * parent.spacing) / root.perRow
                    height: 62
                    brief: true
                    effect: cell?.effect ?? []
                    usedBy: cell?.usedBy ?? -1
                    highlight: cell?.open ? HighlightFrame.Open : HighlightFrame.None
                    onClicked: root.manager.open(cell.name)
                }
            }
        }
    }
}
