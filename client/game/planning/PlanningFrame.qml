import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements
import Ulvar.Game

/// The frame around the board while moves are planned. It reminds the player that these moves haven't been played.
Item {
    id: root
    required property PlanningModeManager manager
    required property HistoryPanelManager history
    readonly property rect area: GameAreas.covered ? GameAreas.largePanel(width, height) : GameAreas.board(width, height)
    /// Whether the screen shows an earlier moment, which is no plan.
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
        objectName: "PlanningLabel"
        // Large panels are full up to their edges, so the label lies on their lower edge, above the time line.
        x: root.area.x + (GameAreas.covered ? (root.area.width - width) / 2 : root.area.width - width - Theme.pad)
        y: GameAreas.covered ? root.area.y + root.area.height - GameAreas.timeLine - height / 2 : root.area.y + Theme.pad
        width: words.width + 2 * Theme.room
        height: GameAreas.covered ? words.height + Theme.hair : Theme.touch - 8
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
                font { pixelSize: GameAreas.covered ? Theme.caption : Theme.label; weight: Font.DemiBold }
            }
        }
    }
}
