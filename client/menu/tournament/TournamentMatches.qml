import QtQuick
import QtQuick.Templates as T
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Menu

/// The matches of a tournament, with a column for each round. Only matches in sight are drawn.
Item {
    id: root
    required property TournamentManager manager
    readonly property var rounds: manager.rounds
    // Bindings that use only these two numbers aren't evaluated when the matches are loaded anew.
    readonly property int roundCount: rounds.length
    readonly property int longest: rounds[0]?.count ?? 0
    readonly property var winner: manager.winner

    readonly property real boxWidth: 252
    readonly property real lineHeight: Theme.compact ? 42 : 36
    readonly property real rowHeight: 2 * lineHeight + 14
    readonly property real headHeight: 32
    readonly property real trophySize: 88
    readonly property real least: Theme.compact ? 300 : 328
    /// The fewer rounds there are, the more room is between them.
    readonly property real roundWidth: {
        const room = (width - boxWidth - 48 - trophySize) / Math.max(1, roundCount - 1);
        return Math.min(420, Math.max(least, Math.floor(room)));
    }
    readonly property real gap: roundWidth - boxWidth
    readonly property real wantedHeight: headHeight + rowHeight * Math.max(2, longest) - 13

    // When the page opens, it shows the user's own match.
    readonly property bool isThere: visible && roundCount > 0
    onIsThereChanged: {
        if (!isThere)
            return;
        const own = manager.ownMatch;
        const within = (place, size, all) => Math.max(0, Math.min(place - size / 2, all - size));
        view.contentX = within(own.x * roundWidth + boxWidth / 2, view.width, view.contentWidth);
        view.contentY = within(headHeight + (own.y + 0.5) * rowHeight, view.height, view.contentHeight);
    }

    Flickable {
        id: view
        objectName: "Bracket"
        readonly property real offset: Math.max(0, (width - contentWidth) / 2)
        readonly property int firstRound: Math.max(0, Math.floor(contentX / root.roundWidth))
        readonly property int columns: Math.ceil(width / root.roundWidth) + 2
        readonly property int rows: Math.ceil(height / root.rowHeight) + 2

        anchors { fill: parent; topMargin: -6 }
        // The winner's name below the trophy is wider than the trophy.
        contentWidth: root.roundWidth * root.roundCount - root.gap + 48 + root.trophySize + (root.roundWidth === root.least ? 28 : 0)
        contentHeight: Math.max(height, root.wantedHeight + 6)
        interactive: contentWidth > width || contentHeight > height
        boundsBehavior: Flickable.StopAtBounds
        clip: interactive
        T.ScrollBar.vertical: ScrollBar {}
        T.ScrollBar.horizontal: ScrollBar {}

        // A fixed number of columns and boxes is used again for the matches that come into sight.
        Repeater {
            model: Math.min(view.columns, root.roundCount)

            Item {
                id: column
                required property int index
                readonly property int pool: Math.min(view.columns, root.roundCount)
                readonly property int round: view.firstRound + ((index - view.firstRound) % pool + pool) % pool
                readonly property var about: root.rounds[round] ?? {}
                readonly property int firstBox: round < root.rounds.length
                    ? root.manager.firstBelow(round, (view.contentY - root.headHeight) / root.rowHeight - 0.5) : 0

                x: view.offset + round * root.roundWidth
                y: root.headHeight
                visible: round < root.roundCount

                Repeater {
                    model: Math.min(view.rows, root.longest)

                    TournamentMatch {
                        required property int index
                        readonly property int pool: Math.min(view.rows, root.longest)
                        readonly property int place: column.firstBox + ((index - column.firstBox) % pool + pool) % pool

                        objectName: `Match${column.round}-${place}`
                        match: root.rounds.length > column.round ? root.manager.match(column.round, place) : undefined
                        width: root.boxWidth
                        lineHeight: root.lineHeight
                        rowHeight: root.rowHeight
                        gap: root.gap
                        isFirst: column.round === 0
                        isFinal: column.round === root.roundCount - 1
                    }
                }
                // The round's name stays in sight while the matches scroll below it.
                Rectangle {
                    x: column.round > 0 ? -root.gap / 2 - 1 : 0
                    y: view.contentY - root.headHeight
                    width: root.roundWidth
                    height: root.headHeight
                    // The heading isn't quite opaque, because Qt leaves traces of what scrolls below an opaque one.
                    color: Qt.alpha(Theme.panel, 0.99)

                    Label {
                        x: -parent.x
                        y: 8 - height / 2
                        text: column.about.name ?? ""
                        color: column.about.current ? Theme.text : Theme.soft
                        font { pixelSize: Theme.label; weight: column.about.current ? Font.DemiBold : Font.Medium }
                    }
                }
            }
        }

        Rectangle {
            id: trophy
            readonly property var last: root.rounds.length > 0 ? root.manager.match(root.rounds.length - 1, 0) : undefined

            x: view.offset + root.roundWidth * root.roundCount - root.gap + 48
            y: root.headHeight + ((last?.place ?? 0) + 0.5) * root.rowHeight - height / 2
            width: root.trophySize
            height: width
            radius: width / 2
            visible: root.roundCount > 0
            color: Theme.raised
            border { width: root.winner.there ? 2 : Theme.thin; color: root.winner.there ? Theme.text : Theme.edge }

            Sign {
                anchors.centerIn: parent
                name: "trophy"
                tint: Theme.text
                size: 40
            }
            Column {
                anchors { horizontalCenter: parent.horizontalCenter; top: parent.bottom; topMargin: Theme.gap }
                visible: root.winner.there

                Label {
                    anchors.horizontalCenter: parent.horizontalCenter
                    text: Texts.of("Tournament/WonBy")
                    color: Theme.soft
                    font.pixelSize: Theme.label
                }
                Label {
                    objectName: "Winner"
                    anchors.horizontalCenter: parent.horizontalCenter
                    width: Math.min(implicitWidth, 140)
                    text: root.winner.person.name
                    elide: Text.ElideRight
                    maximumLineCount: 1
                    font { pixelSize: Theme.label; weight: Font.Bold }
                }
            }
        }
    }
    WaitingOrbit {
        anchors.centerIn: parent
        visible: root.visible && root.roundCount === 0
    }
}
