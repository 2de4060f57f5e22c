import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements
import Ulvar.Board
import Ulvar.Game

/// The parts that are always on the game screen. Large panels open above them.
Item {
    id: root
    required property Tweener frame
    required property MapViewController board
    required property ActionBarManager bar
    required property GameTabsManager tabs
    required property PlayerInfoManager players
    required property HistoryPanelManager history
    required property TurnTimer timer
    required property PQSActionsPanelManager actions
    required property ResearchBoardPanelManager research
    required property RoundInfoPanelManager rounds
    required property PlanetDetailPanelManager planet
    required property var largePanels

    anchors.fill: parent

    Binding { target: GameAreas; property: "shown"; value: root.frame.shown }
    Binding { target: GameAreas; property: "covered"; value: root.largePanels.some(panel => panel.tweener.shown) }
    Binding { target: GameAreas; property: "timeLine"; value: root.history.open && !root.history.aside ? GameAreas.timeLineHeight + 8 : 0 }
    Binding {
        target: GameAreas
        property: "logOverBoard"
        // How far the open log reaches over the board on phones, where it is wider than the column below it.
        value: Theme.compact && root.history.open && !root.history.aside && !root.history.logAway
               ? GameAreas.sidePanel(root.width, root.height).width - screen.rightArea.width : 0
    }

    Tweened {
        id: screen
        tweener: root.frame
        PanelLayout { name: "Enter"; seconds: Theme.normal / 1000 }
        PanelLayout { name: "Exit"; seconds: Theme.quick / 1000; opacity: 0 }

        readonly property rect leftArea: GameAreas.left(root.width, root.height)
        readonly property rect rightArea: GameAreas.right(root.width, root.height)
        readonly property rect boardArea: GameAreas.boardBesideLog(root.width, root.height)

        StarrySky { anchors.fill: parent }
        // The board reaches up to the panels around it.
        Board {
            id: view
            x: screen.boardArea.x - margin
            y: screen.boardArea.y - margin
            width: screen.boardArea.width + 2 * margin
            height: screen.boardArea.height + 2 * margin
            margin: GameAreas.space
            manager: root.board
        }
        // Covers the board while a large panel is open, because such a panel leaves a narrow line of the board free.
        Rectangle {
            anchors.fill: view
            color: Theme.space
            opacity: GameAreas.covered ? 1 : 0

            Behavior on opacity { NumberAnimation { duration: Theme.normal } }
        }

        // The action bar follows the board, so that the Tab key leads from the hexes to the bar.
        ActionBar {
            manager: root.bar
            timeLine: GameAreas.timeLine
            corner: Component {
                TurnTime { timer: root.timer }
            }
        }

        // The players' strips, and below them the log
        Column {
            id: left
            x: screen.leftArea.x
            y: screen.leftArea.y
            width: screen.leftArea.width
            height: screen.leftArea.height
            spacing: strips.spacing

            PlayerStrips {
                id: strips
                width: left.width
                manager: root.players
            }
            Binding { target: GameAreas; property: "strips"; value: strips.height + left.spacing }
            GameLog {
                width: left.width
                // On phones the time line also covers the foot of the column. The height doesn't depend on the log's
                // own place, because a Column gives no place to an item without height.
                height: Math.max(0, left.height - GameAreas.strips - GameAreas.guide
                                    - (Theme.compact ? GameAreas.timeLine : 0))
                // The log is hidden when it has no room for a line.
                visible: height >= 78
                manager: root.history
            }
        }
        // Research, shared actions, free boosters, final scoring
        Column {
            id: right
            x: screen.rightArea.x
            y: screen.rightArea.y
            width: screen.rightArea.width
            height: screen.rightArea.height
            spacing: 8

            ResearchPart { width: right.width; manager: root.research; tabs: root.tabs }
            SharedActions { width: right.width; manager: root.actions }
            FreeBoosters { width: right.width; manager: root.rounds; tabs: root.tabs }
            FinalScoringPart {
                id: finals
                width: right.width
                height: Math.min(implicitHeight, right.height - y)
                enabled: !root.planet.tweener.shown || !closeUp.visible
                manager: root.rounds
                tabs: root.tabs
            }
        }
        PlanetDetail {
            id: closeUp
            x: right.x
            y: right.y + finals.y
            width: finals.width
            height: finals.height
            manager: root.planet
        }
        RoundBar {
            readonly property rect area: GameAreas.rounds(root.width, root.height)
            x: area.x
            y: area.y
            width: area.width
            height: area.height
            manager: root.rounds
            tabs: root.tabs
        }
    }
}
