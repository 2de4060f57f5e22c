import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements
import Ulvar.Game

/// The research board over the main board. Here the player chooses a track or a tile.
LargePanel {
    id: root
    required property ResearchBoardPanelManager manager
    // Measures for large screens and for phones
    readonly property real tileSize: Theme.compact ? 70 : 84
    readonly property real pitch: Theme.compact ? 75 : 98
    readonly property real firstY: Theme.compact ? 17 : 33
    readonly property real levelsX: Theme.compact ? 120 : 209
    readonly property real cellWidth: Theme.compact ? 128 : 120
    readonly property real gap: Theme.compact ? 6 : 7
    readonly property real advancedX: Theme.compact ? 942 : 989

    function frameOf(tile: var): int {
        return tile?.open ? HighlightFrame.Asked : HighlightFrame.None;
    }

    objectName: "ResearchBoard"
    panel: manager
    // The focus begins at what the player has chosen beside the board.
    ControllerSelectable.group: true
    title: manager.asked === ResearchBoardPanelManager.Tile ? Texts.of("CallToAction/GainTechTile") : Texts.of("Research/Title")
    corner: SignText {
        objectName: "StepPrice"
        text: root.manager.stepPrice
        color: Theme.soft
        font.pixelSize: Theme.label
    }

    Repeater {
        model: 6

        Row {
            required property int index
            x: root.levelsX + index * (root.cellWidth + root.gap) + (root.cellWidth - width) / 2
            y: 0
            height: 20
            spacing: Theme.hair

            Label {
                anchors.verticalCenter: parent.verticalCenter
                text: Texts.of("Research/Level").replace("%1", parent.index)
                color: Theme.faint
                font.pixelSize: Theme.readable(Theme.label - 1)
            }
            Amount {
                objectName: "PowerOfLevel3"
                anchors.verticalCenter: parent.verticalCenter
                visible: parent.index === 3
                sign: "power-gain"
                number: 3
                size: Theme.signSmall
                color: Theme.soft
            }
            Amount {
                objectName: "TokenForLevel5"
                anchors.verticalCenter: parent.verticalCenter
                visible: parent.index === 5
                sign: "federation-token"
                number: "−"
                numberFirst: true
                size: Theme.signSmall
                color: Theme.soft
            }
        }
    }
    Repeater {
        model: 6

        Item {
            id: line
            required property int index
            readonly property var track: root.manager.tracks[index] ?? null
            readonly property var tile: root.manager.trackTiles[index] ?? null
            readonly property var advanced: root.manager.advancedTiles[index] ?? null

            y: root.firstY + index * root.pitch
            width: parent.width
            height: root.tileSize

            TechTile {
                objectName: `Tile${line.index}`
                visible: tile >= 0
                size: root.tileSize
                content: line.tile
                highlight: root.frameOf(line.tile)
                chosen: line.tile?.chosen ?? false
                onClicked: root.manager.chooseTile(ResearchBoardPanelManager.TrackTile, line.index)
            }
            MouseArea {
                objectName: `TrackHead${line.index}`
                anchors { left: parent.left; leftMargin: root.tileSize }
                width: root.levelsX - root.tileSize
                height: parent.height
                onClicked: root.manager.chooseTrack(line.index)
            }
            Sign {
                x: Theme.compact ? 82 : 102
                y: Theme.compact ? (root.tileSize - size) / 2 : 17
                name: line.track?.sign ?? ""
                tint: Theme.soft
                size: Theme.compact ? 27 : 26
            }
            Label {
                x: 100
                y: 48
                visible: !Theme.compact
                text: line.track?.name ?? ""
                color: Theme.soft
                font.pixelSize: Theme.label
            }
            ResearchTrackRow {
                x: root.levelsX
                height: root.tileSize
                manager: root.manager
                track: line.index
                large: true
                cellWidth: root.cellWidth
                spacing: root.gap
                ballSize: Theme.compact ? 25 : 27
                signSize: 19
                ink: Theme.text
                onTapped: level => root.manager.chooseLevel(line.index, level)
            }
            TechTile {
                objectName: `AdvancedTile${line.index}`
                x: root.advancedX
                visible: tile >= 0
                size: root.tileSize
                advanced: true
                content: line.advanced
                highlight: root.frameOf(line.advanced)
                chosen: line.advanced?.chosen ?? false
                onClicked: root.manager.chooseTile(ResearchBoardPanelManager.AdvancedTile, line.index)
            }
        }
    }
    Repeater {
        model: root.manager.freeTiles.length

        TechTile {
            required property int index
            content: root.manager.freeTiles[index] ?? null
            objectName: `FreeTile${index}`
            visible: tile >= 0
            x: index * (root.tileSize + (Theme.compact ? 12 : 14))
            y: root.firstY + 6 * root.pitch
            size: root.tileSize
            highlight: root.frameOf(content)
            chosen: content?.chosen ?? false
            onClicked: root.manager.chooseTile(ResearchBoardPanelManager.FreeTile, index)
        }
    }
    Label {
        x: 3 * (root.tileSize + 14) + Theme.room
        y: root.firstY + 6 * root.pitch
        height: root.tileSize
        text: Texts.of("Research/FreeTiles")
        color: Theme.soft
        font.pixelSize: Theme.label
    }
}
