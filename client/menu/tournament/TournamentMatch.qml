import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements
import Ulvar.Menu

/// A match of a tournament, with the lines from the round before and the line to the next round.
Item {
    id: box
    property var match
    required property real lineHeight
    required property real rowHeight
    /// The distance to the next round.
    required property real gap
    /// Whether the match belongs to the first round, or to the last one.
    property bool isFirst: false
    property bool isFinal: false

    readonly property real middle: height / 2
    readonly property color line: Theme.edge

    /// The vertical distance from this match's middle to a place in the round before.
    function wayTo(place: real): real {
        return (place - match.place) * rowHeight;
    }

    y: ((match?.place ?? 0) + 0.5) * rowHeight - height / 2
    height: 2 * lineHeight
    visible: match !== undefined

    // The line between the matches whose winners meet here
    Rectangle {
        readonly property bool shown: (box.match?.last ?? 0) > (box.match?.first ?? 0)
        x: -box.gap / 2
        y: shown ? box.middle + box.wayTo(box.match.first) : 0
        width: Theme.thin
        height: shown ? (box.match.last - box.match.first) * box.rowHeight : 0
        color: box.line
    }
    // The part of that line on which the user has come here
    Rectangle {
        readonly property bool shown: (box.match?.ownFrom ?? -1) >= 0
        readonly property real way: shown ? box.wayTo(box.match.ownFrom) : 0
        x: -box.gap / 2 - 0.5
        y: box.middle + Math.min(0, way)
        width: 2
        height: Math.abs(way)
        visible: shown
        color: Theme.edgeStrong
    }
    Rectangle {
        readonly property bool own: (box.match?.ownFrom ?? -1) >= 0
        x: -box.gap / 2
        y: box.middle - height / 2
        width: box.gap / 2
        height: own ? 2 : Theme.thin
        visible: !box.isFirst
        color: own ? Theme.edgeStrong : box.line
    }
    // The line to the next match
    Rectangle {
        readonly property bool own: (box.match?.own ?? false) && box.match.players.some(player => player.won && player.person.role === "own")
        x: box.width
        y: box.middle - height / 2
        width: box.isFinal ? 48 : box.gap / 2
        height: own ? 2 : Theme.thin
        color: own ? Theme.edgeStrong : box.line
    }

    Rectangle {
        anchors.fill: parent
        radius: Theme.corner
        color: Theme.raised
        border {
            width: box.match?.current ? 2 : Theme.thin
            color: box.match?.current ? Theme.chosen : box.match?.own ? Theme.edgeStrong : Theme.line
        }
        Rectangle {
            x: parent.border.width
            anchors.verticalCenter: parent.verticalCenter
            width: parent.width - 2 * x
            height: Theme.thin
            color: Theme.line
        }
    }
    Repeater {
        model: 2

        Item {
            id: seat
            required property int index
            readonly property var player: box.match?.players[index]
            readonly property var person: player?.person ?? {}
            readonly property bool there: player?.there ?? false

            y: index * box.lineHeight
            width: box.width
            height: box.lineHeight

            Plate {
                x: 9
                anchors.verticalCenter: parent.verticalCenter
                width: 24
                height: width
                visible: !seat.there && seat.player !== undefined
                radius: width / 2
                line: Plate.Dashed
                edge: Theme.edge
                thickness: Theme.thin
            }
            PersonDisc {
                x: 8
                anchors.verticalCenter: parent.verticalCenter
                visible: seat.there
                opacity: seat.player?.lost ? 0.5 : 1
                person: seat.person
                ground: Theme.raised
                size: 26
            }
            TextOverflowScroll {
                x: 42
                width: parent.width - x - 36
                anchors.verticalCenter: parent.verticalCenter
                text: seat.there ? seat.person.name ?? "" : seat.player ? Texts.of("Tournament/Nobody") : Texts.of("Tournament/NoOpponent")
                color: !seat.there || seat.player?.lost ? Theme.faint : Theme.text
                font { pixelSize: Theme.label; weight: seat.player?.won ? Font.Bold : Font.Medium }
            }
            Sign {
                anchors { right: parent.right; rightMargin: Theme.pad; verticalCenter: parent.verticalCenter }
                visible: seat.player?.won ?? false
                name: "check"
                tint: Theme.text
                size: Theme.signSmall
            }
        }
    }
}
