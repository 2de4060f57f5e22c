import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements
import Ulvar.Game

/// The panel of the rounds: what each round rewards, all boosters, both final scorings, and what players have built.
LargePanel {
    id: root
    required property RoundInfoPanelManager manager
    readonly property real space: Theme.compact ? 8 : 10
    /// The free space between the parts. Phones have none to spare.
    readonly property real roomy: Theme.compact ? 0 : 14

    component Count: Label {
        property int number: 0
        width: root.countWidth
        horizontalAlignment: Text.AlignHCenter
        text: number || "–"
        color: number ? Theme.text : Theme.faint
        font { pixelSize: Theme.body; weight: Font.Bold }
    }
    readonly property real countWidth: Theme.compact ? 42 : 48

    objectName: "RoundsPanel"
    panel: manager
    title: manager.title

    ScrollArea {
        // The margins leave room for frames around things at the edges.
        anchors { fill: parent; margins: -Theme.hair; leftMargin: -Theme.pad; rightMargin: -Theme.hair - Theme.pad }
        contentHeight: rows.height + 2 * Theme.hair

        Column {
            id: rows
            x: Theme.pad
            y: Theme.hair
            width: parent.width - 2 * Theme.pad
            spacing: root.space

            Heading { text: Texts.of("Scoring/Rounds") }
            Row {
                spacing: root.space
                Repeater {
                    model: root.manager.rewards.length
                    RoundTile {
                        required property int index
                        objectName: `Round${index + 1}`
                        width: (rows.width - 5 * root.space) / 6
                        height: Theme.compact ? 64 : 80
                        effect: root.manager.rewards[index]?.effect ?? []
                        round: index + 1
                        past: index + 1 < root.manager.round
                        current: index + 1 === root.manager.round
                        highlight: root.manager.chosenRound === index ? HighlightFrame.Open : HighlightFrame.None
                        // The focus begins at the chosen round or, without one, at the current one.
                        ControllerSelectable.role: (root.manager.chosenRound < 0 ? current : highlight) ? ControllerSelectable.Offered : ControllerSelectable.Answer
                        onClicked: root.manager.chooseRound(index)
                    }
                }
            }
            Item { width: 1; height: root.roomy }
            Heading { text: Texts.of("RoundBoosters/All") }
            Row {
                ControllerSelectable.group: true
                spacing: root.space
                Repeater {
                    model: root.manager.boosters.length
                    Booster {
                        required property int index
                        readonly property var entry: root.manager.boosters[index] ?? null
                        objectName: `Booster${entry?.booster ?? ""}`
                        width: Math.min(150, (rows.width - (root.manager.boosters.length - 1) * root.space) / root.manager.boosters.length)
                        height: 64
                        booster: entry?.booster ?? -1
                        holders: entry?.holders ?? []
                        highlight: entry?.highlight ?? HighlightFrame.None
                        chosen: entry?.chosen ?? false
                        // A player who is free to pass begins at the chosen one, or else to read at the current round.
                        ControllerSelectable.role: highlight === HighlightFrame.Asked || chosen ? ControllerSelectable.Asked : ControllerSelectable.Answer
                        onClicked: root.manager.chooseBooster(entry.booster)
                    }
                }
            }
            Item { width: 1; height: root.roomy }
            Heading { text: Texts.of("Scoring/Title") }
            Row {
                spacing: root.space
                Repeater {
                    model: 2
                    FinalScoringCard {
                        required property int index
                        objectName: `FinalScoring${index + 1}`
                        width: (rows.width - root.space) / 2
                        height: Theme.compact ? 126 : implicitHeight
                        entry: root.manager.finals[index] ?? null
                        chosen: entry?.chosen ?? false
                        onClicked: root.manager.chooseFinal(index)
                    }
                }
            }
            Item { width: 1; height: root.roomy }
            Heading { text: Texts.of("Scoring/BuiltAndSettled") }
            Column {
                spacing: Theme.compact ? 0 : root.space

                Row {
                    x: names.width

                    Repeater {
                        model: ["mine", "trading-station", "research-lab", "planetary-institute", "academy", "vessaformer"]
                        Item {
                            required property string modelData
                            width: root.countWidth
                            height: 26
                            Building { anchors.centerIn: parent; name: parent.modelData; size: Theme.signLarge }
                        }
                    }
                    Item { width: root.space; height: 1 }
                    Repeater {
                        model: 10
                        Item {
                            required property int index
                            width: root.countWidth
                            height: 26
                            Planet { anchors.centerIn: parent; kind: parent.index; size: 22 }
                        }
                    }
                }
                Repeater {
                    model: root.manager.counts.length
                    Row {
                        id: line
                        required property int index
                        readonly property var counts: root.manager.counts[index] ?? null
                        height: 26

                        Row {
                            width: names.width
                            height: parent.height
                            spacing: Theme.gap
                            Planet { anchors.verticalCenter: parent.verticalCenter; kind: line.counts?.kind ?? -1; size: 22 }
                            Label {
                                anchors.verticalCenter: parent.verticalCenter
                                width: names.width - 34
                                elide: Text.ElideRight
                                text: line.counts?.name ?? ""
                                font.pixelSize: Theme.label
                            }
                        }
                        Repeater {
                            model: 6
                            Count { required property int index; number: line.counts?.buildings[index] ?? 0 }
                        }
                        Item { width: root.space; height: 1 }
                        Repeater {
                            model: 10
                            Count { required property int index; number: line.counts?.planets[index] ?? 0 }
                        }
                    }
                }
            }
            Item { id: names; width: rows.width - 16 * root.countWidth - root.space; height: 1 }
        }
    }
}
