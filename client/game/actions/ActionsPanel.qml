import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements
import Ulvar.Game

/// All actions that can be taken once a round. A tap on an action explains it in the action bar, where it can be taken.
LargePanel {
    id: root
    required property PQSActionsPanelManager manager
    readonly property real space: 11
    /// Seven power actions fill a row. A scenario's own action makes eight.
    readonly property int perRow: Math.max(7, manager.power.length)
    readonly property real cellWidth: (area.width - 2 * (Theme.wide - 4) - (perRow - 1) * space) / perRow
    readonly property real cellHeight: Theme.compact ? 112 : 144
    readonly property real smallHeight: Theme.compact ? 88 : 104
    /// How many special actions fit beside the QIC actions. More make a second row, and all these rows lower.
    readonly property int besideQic: perRow - manager.qic.length
    readonly property real middleHeight: manager.special.length > besideQic ? smallHeight : cellHeight

    panel: manager
    // The focus begins at what the player has chosen beside the board.
    ControllerSelectable.group: true
    title: Texts.of("Actions/PanelTitle")
    corner: Label {
        height: Theme.touch
        visible: !Theme.compact
        text: Texts.of("Actions/OncePerRoundForAll")
        color: Theme.soft
        font.pixelSize: Theme.label
    }

    component Title: Heading { height: Theme.wide + 4 }
    /// A grid of actions, because some players have more special actions than fit in a row.
    component Cells: Grid {
        id: cells
        property var actions: []
        property real cellHeight: root.cellHeight
        property int perRow: root.perRow
        columns: Math.max(1, Math.min(perRow, actions.length))
        spacing: root.space

        Repeater {
            model: cells.actions.length

            SharedAction {
                required property int index
                readonly property var cell: cells.actions[index] ?? null
                objectName: cell?.name ?? ""
                width: root.cellWidth
                height: cells.cellHeight
                effect: cell?.effect ?? []
                source: cell?.source ?? ""
                usedBy: cell?.usedBy ?? -1
                chosen: cell?.chosen ?? false
                highlight: cell?.open ? HighlightFrame.Asked : HighlightFrame.None
                ControllerSelectable.role: !cell?.open ? ControllerSelectable.Answer
                                           : root.manager.beginsAtSpecial && source === "" ? ControllerSelectable.Offered
                                           : ControllerSelectable.Asked
                onClicked: root.manager.choose(cell.name)
            }
        }
    }

    ScrollArea {
        // The margins leave room for the frames around actions at the edges.
        anchors { fill: parent; margins: -Theme.hair; leftMargin: -Theme.pad; rightMargin: -Theme.hair - Theme.pad }
        contentHeight: rows.height + 2 * Theme.hair

        Column {
            id: rows
            x: Theme.pad
            y: Theme.hair
            width: parent.width - 2 * Theme.pad
            spacing: Theme.gap

            Title { text: Texts.of("Actions/Power") }
            Cells { actions: root.manager.power }
            Item { width: 1; height: Theme.hair }
            Row {
                spacing: root.space

                Column {
                    spacing: Theme.gap
                    Title { text: Texts.of("Actions/Qic") }
                    Cells { actions: root.manager.qic; cellHeight: root.middleHeight }
                }
                Column {
                    spacing: Theme.gap
                    visible: root.manager.special.length > 0
                    Title { text: root.manager.owner || Texts.of("Actions/YourSpecialActions") }
                    Cells { actions: root.manager.special; perRow: root.besideQic; cellHeight: root.middleHeight }
                }
            }
            Item { width: 1; height: Theme.compact ? Theme.gap : Theme.room; visible: others.visible }
            ThinLine { width: parent.width; visible: others.visible }
            Heading { text: Texts.of("Actions/SpecialActionsOfOthers"); visible: others.visible; height: Theme.compact ? 28 : 40 }
            Row {
                id: others
                visible: root.manager.others.length > 0

                Repeater {
                    model: root.manager.others.length

                    Column {
                        id: other
                        required property int index
                        readonly property var player: root.manager.others[index] ?? null
                        width: rows.width / 3
                        spacing: Theme.compact ? Theme.gap : Theme.room

                        Row {
                            spacing: Theme.pad
                            Planet { kind: other.player?.planet ?? -1; seat: other.player?.seat ?? -1; size: 40 }
                            Label {
                                anchors.verticalCenter: parent.verticalCenter
                                text: other.player?.name ?? ""
                                font.weight: Font.DemiBold
                            }
                        }
                        Cells { actions: other.player?.actions ?? []; cellHeight: root.smallHeight; perRow: 2 }
                    }
                }
            }
        }
    }
}
