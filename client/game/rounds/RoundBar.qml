import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements
import Ulvar.Game

/// The round, the order of turns, and what each round rewards. A tap opens the panel of the rounds.
Panel {
    id: root
    required property RoundInfoPanelManager manager
    required property GameTabsManager tabs
    readonly property bool running: manager.round > 0 && manager.round < 7
    readonly property real ballSize: Theme.compact ? 27 : 28
    /// Phones have room for each player once, so players who still play in this round stand only in its order.
    readonly property var next: Theme.compact ? manager.next.filter(place => place.passed) : manager.next

    function open() {
        if (!manager.tweener.open)
            tabs.rounds();
    }

    objectName: "RoundBar"
    border.color: manager.tweener.open ? Theme.chosen : Theme.line

    /// A player in the order of turns, as the home planet, or as a person before a faction has been chosen. An awaited
    /// player has a white ring. In the order of the next round, players who still play in this one are faint.
    component Turn: Item {
        id: turn
        property var place: null
        property bool next: false
        readonly property bool over: next && (place?.passed ?? false)

        width: root.ballSize
        height: root.ballSize

        Rectangle {
            objectName: `Awaited${turn.place?.seat}`
            anchors { fill: parent; margins: -3 }
            visible: (turn.place?.awaited ?? false) && (turn.over || !turn.next)
            radius: width / 2
            color: "transparent"
            border { width: 2; color: Theme.chosen }

            // The ring is open at the sign of a player who has passed.
            Rectangle {
                anchors { right: parent.right; bottom: parent.bottom }
                width: Theme.signTiny
                height: width
                visible: turn.over
                color: root.color
            }
        }
        Planet {
            visible: known
            kind: turn.place?.kind ?? -1
            size: root.ballSize
            opacity: turn.over ? 0.62 : turn.next ? 0.25 : 1
        }
        Rectangle {
            visible: turn.place !== null && turn.place.kind < 0
            width: root.ballSize - 3
            height: width
            radius: width / 2
            color: Theme.hover
            border { width: 1.5; color: Theme.edge }

            Sign {
                anchors.centerIn: parent
                name: "person"
                tint: Theme.text
                size: parent.width / 2
            }
        }
        Sign {
            x: root.ballSize - size * 0.6
            y: root.ballSize - size * 0.8
            visible: turn.over
            name: "pass"
            tint: Theme.soft
            size: Theme.signTiny
        }
    }

    MouseArea {
        anchors.fill: parent
        onClicked: root.open()
    }
    Row {
        id: heading
        x: Theme.pad
        y: Theme.compact ? (parent.height - height) / 2 : 10
        spacing: Theme.gap

        Label {
            id: title
            objectName: "round"
            text: Theme.compact && root.running ? root.manager.round : root.manager.title
            // During the set-up the title shares the room with up to four players.
            font { pixelSize: !Theme.compact ? 30 : root.manager.round > 0 ? 28 : 22; weight: Font.Light }
        }
        Label {
            y: title.baselineOffset - baselineOffset
            visible: root.running
            text: Theme.compact ? "/ 6" : Texts.of("Specific/OfRounds")
            color: Theme.faint
            font.pixelSize: Theme.label
        }
    }
    Row {
        x: Theme.compact ? Math.max(heading.x + heading.width + Theme.room, 72) : Theme.pad
        y: Theme.compact ? (parent.height - height) / 2 : 56
        spacing: 7
        // After the last round the words take all the room on phones.
        visible: !Theme.compact || root.manager.round < 7

        Repeater {
            model: root.manager.order.length
            Turn {
                required property int index
                place: root.manager.order[index] ?? null
            }
        }
        Sign {
            anchors.verticalCenter: parent.verticalCenter
            visible: root.next.length > 0
            name: "right"
            tint: Theme.soft
            size: Theme.signSmall
        }
        Repeater {
            model: root.next.length
            Turn {
                required property int index
                place: root.next[index] ?? null
                next: true
            }
        }
    }
    Row {
        anchors { right: parent.right; rightMargin: Theme.compact ? 8 : 12 }
        y: Theme.compact ? 7 : 12
        spacing: Theme.compact ? 5 : 8

        Repeater {
            model: root.manager.rewards.length

            RoundTile {
                required property int index
                width: Theme.compact ? 80 : 128
                height: Theme.compact ? 48 : 80
                effect: root.manager.rewards[index]?.effect ?? []
                round: Theme.compact ? 0 : index + 1
                past: index + 1 < root.manager.round
                current: index + 1 === root.manager.round
                onClicked: {
                    root.open();
                    root.manager.chooseRound(index);
                }
            }
        }
    }
}
