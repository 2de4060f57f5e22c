import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Game

/// The time line above the action bar. While it stands at an earlier moment, that moment's name covers the bar, because
/// nothing can be changed there. On phones the panel also shows the whole log.
Modal {
    id: root
    required property HistoryPanelManager manager
    required property ActionBarManager actionBar
    readonly property rect bar: GameAreas.bar(width, height)
    readonly property rect side: GameAreas.sidePanel(width, height)
    readonly property bool past: manager.stop !== manager.now
    /// Whether a large panel lies in front and shows the same moment.
    readonly property bool covered: manager.aside
    readonly property bool hasLog: Theme.compact && !covered && !manager.logAway
    /// Whether arrows lead from the time line to the board above it rather than to the log, which belongs to this panel.
    readonly property bool surroundsBoard: hasLog

    anchors.fill: parent
    open: manager.tweener.open
    folded: covered
    // Of this panel and a large one, the one that was opened last lies in front.
    z: covered ? -1 : 0

    Tweened {
        tweener: root.manager.tweener
        PanelLayout { name: "Enter"; seconds: Theme.normal / 1000 }
        PanelLayout { name: "Exit"; seconds: Theme.quick / 1000; opacity: 0 }

        GameLog {
            x: root.side.x
            y: root.side.y
            width: root.side.width
            height: root.side.height
            visible: root.hasLog
            manager: root.manager
            detailed: true
            brief: false

            ActionButton {
                objectName: "close"
                anchors { right: parent.right; rightMargin: 4 }
                sign: "close"
                kind: ActionButton.Aside
                onClicked: root.manager.close()
            }
        }
        Panel {
            x: root.bar.x
            y: root.bar.y
            width: root.bar.width
            height: root.bar.height
            border.color: Theme.soft
            visible: root.past

            Column {
                id: words
                x: Theme.room + 4
                anchors.verticalCenter: parent.verticalCenter
                width: 190
                visible: !root.actionBar.describing
                spacing: 4

                Label {
                    text: root.manager.stop === 0 ? Texts.of("History/SetUp") : Texts.of("History/Round").arg(line.nameOf(root.manager.stop))
                    font { pixelSize: Theme.display; weight: Font.Light }
                }
                Label {
                    text: Texts.of(root.manager.stop === 0 ? "History/AsTheGameBegan" : "History/AsTheRoundBegan")
                    color: Theme.soft
                    font.pixelSize: Theme.label
                }
            }
            Description {
                anchors { left: words.left; right: ownTurn.visible ? ownTurn.left : parent.right; rightMargin: Theme.room }
                bar: root.actionBar
            }
            OwnTurnButton {
                id: ownTurn
                anchors { right: parent.right; rightMargin: Theme.room; verticalCenter: parent.verticalCenter }
                text: root.manager.ownTurn
                onClicked: root.manager.goTo(root.manager.now)
            }
        }
        Panel {
            readonly property real wordsEnd: words.x + words.width
            /// On phones, the width of what stands beside the time line and keeps its place.
            readonly property real beside: Theme.compact ? (root.hasLog ? root.side.width : GameAreas.rightWidth) + 8 : 0
            x: root.bar.x + (root.covered ? wordsEnd : GameAreas.swapped ? beside : 0)
            y: root.covered ? root.bar.y : root.bar.y - height - 8
            width: root.bar.width - (root.covered ? wordsEnd + (ownTurn.visible ? ownTurn.width + 2 * Theme.room : 0)
                                                  : beside)
            height: root.covered ? root.bar.height : GameAreas.timeLineHeight
            color: root.covered ? "transparent" : Theme.panel
            border { width: root.covered ? 0 : Theme.thin; color: Theme.soft }
            // In the bar there is no room for both the time line and a description.
            visible: !root.covered || (root.past && !root.actionBar.describing)

            ActionButton {
                id: earlier
                objectName: "Earlier"
                x: Theme.room
                y: line.y + 18 - height / 2
                width: 48
                height: 48
                sign: "left"
                enabled: root.manager.stop > 0
                onClicked: root.manager.goTo(root.manager.stop - 1)
            }
            TimeLine {
                id: line
                x: earlier.x + earlier.width
                y: (parent.height - height) / 2 + 5
                width: later.x - x
                manager: root.manager
            }
            ActionButton {
                id: later
                objectName: "Later"
                x: (logButton.visible ? logButton.x : parent.width) - width - Theme.room
                y: earlier.y
                width: 48
                height: 48
                sign: "right"
                enabled: root.manager.stop < root.manager.now
                onClicked: root.manager.goTo(root.manager.stop + 1)
            }
            ActionButton {
                id: logButton
                objectName: "ToggleLog"
                x: parent.width - width - Theme.pad
                y: earlier.y
                width: 48
                height: 48
                visible: Theme.compact && !root.covered
                sign: "history"
                kind: ActionButton.Aside
                current: root.hasLog
                onClicked: root.manager.toggleLog()
            }
        }
    }
}
