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
        // Large panels have their title at the left, and their cross at the right.
        x: root.area.x + (GameAreas.covered ? (root.area.width - width) / 2 : root.area.width - width - Theme.pad)
        y: root.line
        width: words.width + 2 * Theme.room
        height: Theme.touch - 8
        radius: height / 2
        color: Theme.text
        visible: !root.isPast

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
}
