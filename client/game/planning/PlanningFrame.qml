import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements
import Ulvar.Game

/// Reminds people that what is on the board has not been played.
Item {
    id: root
    required property PlanningModeManager manager
    required property HistoryPanelManager history
    readonly property rect area: GameAreas.covered ? GameAreas.largePanel(width, height) : GameAreas.board(width, height)
    readonly property real line: area.y + (GameAreas.covered && Theme.compact ? 1 : Theme.pad)
    /// What lies long ago was no plan.
    readonly property bool isPast: history.open && history.stop !== history.now

    /// Large panels have their title at the left, and their cross at the right.
    function placeFor(width: real, end: real): real {
        return GameAreas.covered ? area.x + (area.width - width) / 2 : end - width - Theme.pad
    }

    anchors.fill: parent
    visible: manager.planning

    Plate {
        x: root.area.x + Theme.thin
        y: root.area.y + Theme.thin
        width: root.area.width - 2 * Theme.thin
        height: root.area.height - 2 * Theme.thin
        radius: Theme.corner
        color: "transparent"
        edge: Theme.text
        visible: !root.isPast
        line: Plate.Dashed
    }
    Rectangle {
        x: root.placeFor(width, root.area.x + root.area.width)
        y: root.line
        width: words.width + 2 * Theme.room
        height: Theme.touch - 8
        radius: height / 2
        color: Theme.text
        visible: !root.manager.ownTurn && !root.isPast

        Row {
            id: words
            anchors.centerIn: parent
            spacing: Theme.gap

            Sign { anchors.verticalCenter: parent.verticalCenter; name: "timer"; tint: Theme.ink; size: Theme.signSmall }
            Label {
                text: Texts.of("Plans/Label")
                color: Theme.ink
                font { pixelSize: Theme.label; weight: Font.DemiBold }
            }
        }
    }
    OwnTurnButton {
        // On phones the log, the chat and side panels cover the board's right end.
        readonly property real end: Theme.compact && !GameAreas.swapped ? GameAreas.sidePanel(root.width, root.height).x
                                                                        : root.area.x + root.area.width
        x: root.placeFor(width, end)
        y: root.line
        text: root.manager.ownTurn
        onClicked: root.manager.stop()
    }
}
