import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements
import Ulvar.Game

/// The research tracks and tiles beside the board. A tap opens the large research board and marks what was tapped.
/// Phones only show the tracks here.
Panel {
    id: root
    required property ResearchBoardPanelManager manager
    required property GameTabsManager tabs
    readonly property bool waits: manager.highlight === 2 && !manager.tweener.open

    function open() {
        if (!manager.tweener.open)
            tabs.research();
    }

    objectName: "ResearchPart"
    implicitHeight: Theme.compact ? 252 : 538
    border.color: manager.tweener.open ? Theme.chosen : Theme.line

    MouseArea {
        anchors.fill: parent
        onClicked: root.open()
    }
    Heading {
        objectName: "ResearchHeading"
        x: Theme.pad
        y: Theme.gap
        visible: !Theme.compact
        text: Texts.of("Research/Title")
    }
    SignText {
        anchors { right: parent.right; rightMargin: Theme.pad }
        y: Theme.gap + 2
        visible: !Theme.compact
        text: root.manager.stepPriceInWords
        color: Theme.faint
        font.pixelSize: Theme.caption
    }

    Repeater {
        model: 6

        Item {
            id: line
            required property int index
            readonly property var track: root.manager.tracks[index] ?? null
            readonly property var tile: root.manager.trackTiles[index] ?? null
            readonly property var advanced: root.manager.advancedTiles[index] ?? null

            y: Theme.compact ? 7 + index * 39 : 36 + index * 70
            width: root.width
            height: Theme.compact ? 39 : 70

            TechTile {
                x: Theme.pad
                size: 60
                visible: !Theme.compact && tile >= 0
                content: line.tile
                highlight: line.tile?.open ? HighlightFrame.Open : HighlightFrame.None
                onClicked: {
                    root.open();
                    root.manager.chooseTile(ResearchBoardPanelManager.TrackTile, line.index, true);
                }
            }
            Row {
                x: 83
                y: 0
                height: 18
                visible: !Theme.compact
                spacing: Theme.gap - 2

                Sign {
                    anchors.verticalCenter: parent.verticalCenter
                    name: line.track?.sign ?? ""
                    tint: Theme.soft
                    size: Theme.signTiny
                }
                Label {
                    anchors.verticalCenter: parent.verticalCenter
                    text: line.track?.name ?? ""
                    color: Theme.soft
                    font.pixelSize: Theme.caption + 1
                }
            }
            Sign {
                x: 18 - size / 2
                y: 19 - size / 2
                visible: Theme.compact
                name: line.track?.sign ?? ""
                tint: Theme.soft
            }
            ResearchTrackRow {
                x: Theme.compact ? 38 : 82
                y: Theme.compact ? 0 : 20
                height: Theme.compact ? 36 : 40
                manager: root.manager
                track: line.index
                cellWidth: Theme.compact ? 36 : 42
                spacing: Theme.compact ? 3 : 4
                ballSize: Theme.compact ? 21 : 16
                bare: Theme.compact
                onTapped: {
                    root.open();
                    root.manager.chooseBesideBoard(line.index);
                }
            }
            TechTile {
                x: 364
                size: 60
                visible: !Theme.compact && tile >= 0
                advanced: true
                content: line.advanced
                highlight: line.advanced?.open ? HighlightFrame.Open : HighlightFrame.None
                onClicked: {
                    root.open();
                    root.manager.chooseTile(ResearchBoardPanelManager.AdvancedTile, line.index, true);
                }
            }
        }
    }
    Repeater {
        model: Theme.compact ? 0 : root.manager.freeTiles.length

        TechTile {
            required property int index
            content: root.manager.freeTiles[index] ?? null
            x: Theme.pad + index * 68
            y: 456
            visible: tile >= 0
            size: 60
            highlight: content?.open ? HighlightFrame.Open : HighlightFrame.None
            onClicked: {
                root.open();
                root.manager.chooseTile(ResearchBoardPanelManager.FreeTile, index, true);
            }
        }
    }
    Label {
        x: 224
        y: 456
        width: parent.width - x - Theme.pad
        height: 60
        wrapMode: Text.Wrap
        visible: !Theme.compact && (root.manager.freeTiles[0]?.tile ?? -1) >= 0
        text: Texts.of("Research/FreeTiles")
        color: Theme.faint
        font.pixelSize: Theme.caption
    }
    HighlightFrame {
        kind: root.waits ? HighlightFrame.Asked : HighlightFrame.None
        radius: root.radius
    }
}
