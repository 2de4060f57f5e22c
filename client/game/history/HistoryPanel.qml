import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Game

/// The time line. At an earlier moment it takes the place of the bar, because nothing can be changed there; at the
/// present it lies above the bar. Phones show the whole log beside it.
Item {
    id: root
    required property HistoryPanelManager manager
    readonly property rect bar: GameAreas.bar(width, height)
    readonly property rect side: GameAreas.sidePanel(width, height)
    readonly property bool past: manager.stop !== manager.now

    anchors.fill: parent
    // Of this and a large panel, the one that was opened last lies in front.
    z: manager.aside ? -1 : 0

    Tweened {
        tweener: root.manager.tweener
        PanelLayout { name: "Enter"; seconds: Theme.normal / 1000 }
        PanelLayout { name: "Exit"; seconds: Theme.quick / 1000; opacity: 0 }

        Panel {
            x: root.bar.x
            y: root.past ? root.bar.y : root.bar.y - GameAreas.timeLineHeight - 8
            width: root.bar.width - (Theme.compact && !root.past ? root.side.width + 8 : 0)
            height: root.past ? root.bar.height : GameAreas.timeLineHeight
            border.color: Theme.soft
            // Its corners would stick out from under a large panel.
            visible: root.past || !root.manager.aside

            Column {
                id: words
                x: Theme.room + 4
                anchors.verticalCenter: parent.verticalCenter
                width: root.past ? 190 : 0
                visible: root.past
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
            ActionButton {
                id: earlier
                objectName: "Earlier"
                x: words.x + words.width + (root.past ? Theme.wide : 0)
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
                x: parent.width - width - (root.past ? 30 : Theme.room)
                y: earlier.y
                width: 48
                height: 48
                sign: "right"
                enabled: root.manager.stop < root.manager.stops - 1
                onClicked: root.manager.goTo(root.manager.stop + 1)
            }
        }
        OwnTurnButton {
            board: GameAreas.board(root.width, root.height)
            visible: root.manager.ownTurn
            onClicked: root.manager.goTo(root.manager.now)
        }
        GameLog {
            x: root.side.x
            y: root.side.y
            width: root.side.width
            height: root.side.height
            visible: Theme.compact && !root.manager.aside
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
    }
}
