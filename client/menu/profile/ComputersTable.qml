import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Menu

/// A player's results against computers: a row for each level, a column for each number of computers.
Column {
    id: root
    required property StatisticsManager manager
    readonly property real firstColumn: Theme.compact ? 104 : 136
    readonly property int columns: 3
    readonly property real columnWidth: (width - firstColumn) / columns
    /// Where the numbers of won games begin, and behind the longest of them their shares.
    readonly property real wonX: Theme.compact ? 0 : 76
    readonly property real shareX: {
        // Reading the font here makes the place follow it, because FontMetrics doesn't say when its widths change.
        const font = type.font;
        const longest = Math.max(...manager.computers.map(results => type.advanceWidth(wonOf(results))));
        return Theme.compact ? 76 : Math.max(192, wonX + longest + Theme.pad);
    }
    function wonOf(results: var): string {
        return Texts.of("Profile/WonOf").replace("%1", results.won).replace("%2", results.games);
    }

    FontMetrics {
        id: type
        font { family: Theme.family; pixelSize: Theme.label }
    }

    component Word: Label {
        font { pixelSize: Theme.label; weight: Font.DemiBold }
    }
    component Cell: Item {
        id: cell
        /// `ComputerResults`
        property var results: ({})
        width: root.columnWidth
        height: parent.height

        Label {
            anchors.verticalCenter: parent.verticalCenter
            visible: !cell.results.games
            text: "–"
            color: Theme.faint
            font.pixelSize: Theme.label
        }
        Item {
            anchors.fill: parent
            visible: cell.results.games > 0

            Sign {
                anchors.verticalCenter: best.verticalCenter
                name: "points"
                tint: Theme.points
                size: Theme.signTiny
            }
            Word {
                id: best
                x: 20
                y: Theme.compact ? Theme.gap : (parent.height - height) / 2
                text: cell.results.bestScore
                font.weight: Font.Bold
            }
            Label {
                x: root.wonX
                y: Theme.compact ? parent.height - height - Theme.gap : (parent.height - height) / 2
                text: root.wonOf(cell.results)
                color: Theme.soft
                font.pixelSize: Theme.compact ? Theme.caption : Theme.label
            }
            Word {
                x: root.shareX
                anchors.verticalCenter: best.verticalCenter
                text: Texts.of("Profile/Percent").replace("%1", cell.results.share)
                font.weight: Font.Bold
            }
        }
    }

    Row {
        height: 31

        Word { width: root.firstColumn; height: parent.height; text: Texts.of("Profile/Against"); color: Theme.soft }
        Repeater {
            model: root.columns
            Word {
                required property int index
                width: root.columnWidth
                height: parent.height
                text: Texts.of("Profile/Computers" + (index + 1))
                color: Theme.soft
            }
        }
    }
    ThinLine { width: root.width }
    Repeater {
        model: root.manager.levels
        Column {
            id: level
            required property int index
            required property string modelData

            Row {
                height: (Theme.compact ? 2 * Theme.caption + 30 : 38) - Theme.thin

                Word { width: root.firstColumn; height: parent.height; text: level.modelData }
                Repeater {
                    model: root.columns
                    Cell {
                        required property int index
                        results: root.manager.computers[level.index * root.columns + index]
                    }
                }
            }
            ThinLine { width: root.width }
        }
    }
}
