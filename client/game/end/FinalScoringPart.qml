import QtQuick
import QtQuick.Templates as T
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements
import Ulvar.Game

/// The final scorings beside the board. A tap opens the ranking.
Panel {
    id: root
    required property RoundInfoPanelManager manager
    required property ScoringBoardPanelManager ranking
    required property GameTabsManager tabs

    objectName: "FinalScoring"
    implicitHeight: Theme.compact ? 122 : 192
    border.color: ranking.highlight ? Theme.can : Theme.line

    T.AbstractButton {
        id: all
        anchors.fill: parent
        // On phones the whole panel takes the focus, on large screens its cards do.
        focusPolicy: Theme.compact ? Qt.StrongFocus : Qt.NoFocus
        onClicked: root.tabs.scoring()

        FocusRing { anchors.margins: 0; radius: root.radius; shown: all.visualFocus }
    }
    Heading {
        x: Theme.pad
        y: Theme.gap
        visible: !Theme.compact
        text: Texts.of("Scoring/Title")
    }
    Label {
        anchors { right: parent.right; rightMargin: Theme.pad }
        y: Theme.gap + 1
        visible: !Theme.compact
        text: root.manager.finalsNote
        color: Theme.faint
        font.pixelSize: Theme.caption
    }
    Row {
        x: Theme.pad
        y: 36
        visible: !Theme.compact
        spacing: Theme.gap

        Repeater {
            model: Theme.compact ? 0 : 2
            FinalScoringCard {
                required property int index
                width: (root.width - 2 * Theme.pad - Theme.gap) / 2
                entry: root.manager.finals[index] ?? null
                onClicked: root.tabs.scoring()
            }
        }
    }
    Repeater {
        model: Theme.compact ? 2 : 0

        Item {
            id: line
            required property int index
            readonly property var entry: root.manager.finals[index] ?? null
            y: 8 + index * 42
            width: root.width
            height: 36

            Sign {
                x: 9
                anchors.verticalCenter: parent.verticalCenter
                name: line.entry?.sign ?? ""
                tint: Theme.soft
                size: 18
            }
            Label {
                x: 36
                height: parent.height
                visible: line.entry?.places.length === 0
                text: line.entry?.name ?? ""
                color: Theme.soft
            }
            Repeater {
                model: line.entry?.places.length ?? 0
                Row {
                    id: place
                    required property int index
                    readonly property var content: line.entry?.places[index] ?? null
                    x: 36 + index * 61
                    height: parent.height
                    spacing: 5

                    Planet {
                        anchors.verticalCenter: parent.verticalCenter
                        visible: known
                        kind: place.content?.kind ?? -1
                        size: 24
                    }
                    RivalDisc {
                        anchors.verticalCenter: parent.verticalCenter
                        visible: place.content !== null && place.content.kind < 0
                        size: 24
                    }
                    Label {
                        anchors.verticalCenter: parent.verticalCenter
                        text: place.content?.value ?? ""
                        font { pixelSize: Theme.readable(18); weight: Font.Bold }
                    }
                }
            }
        }
    }
}
