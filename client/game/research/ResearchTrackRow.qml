import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements
import Ulvar.Game

/// The levels of one research track, with the balls of all players. When a player advances, the ball slides.
Item {
    id: row
    required property ResearchBoardPanelManager manager
    required property int track
    property real cellWidth: 42
    property real spacing: 4
    property real ballSize: 16
    property real signSize: Theme.signTiny
    property color ink: Theme.soft
    property bool large: false
    /// Whether the levels leave out what they give. Phones have no room for it.
    property bool bare: false

    readonly property var content: manager.tracks[track] ?? null

    signal tapped(int level)

    function effectOf(level: int): var {
        if (bare || (content?.gone && level === 5 && track === 0))
            return [];
        const gone = content?.gone ?? false;
        return large ? Effects.research(track, level, gone) : Effects.researchInBrief(track, level, gone);
    }

    objectName: large ? `ResearchRow${track}` : ""
    width: 6 * cellWidth + 5 * spacing
    height: 40

    Repeater {
        model: 6

        ResearchStep {
            id: step
            required property int index
            readonly property bool next: (row.content?.open ?? false) && index === row.content.level + 1
            readonly property bool tokenLies: row.large && row.track === 0 && index === 5 && row.manager.token >= 0

            objectName: !row.large ? "" : next ? `Track${row.track}` : `Step${row.track}${index}`
            x: index * (row.cellWidth + row.spacing)
            z: visualFocus ? 1 : 0
            width: row.cellWidth
            height: row.height
            track: row.track
            level: index
            effect: tokenLies ? [] : row.effectOf(index)
            reachedBy: row.content && index <= row.content.level ? row.manager.focusKind : -1
            highlight: !next ? HighlightFrame.None : row.large ? HighlightFrame.Asked : HighlightFrame.Open
            chosen: row.large && index === row.content?.chosen
            signSize: row.signSize
            ink: row.ink
            radius: row.large ? Theme.corner : Theme.hair
            // Only the player's next level takes the focus, and the keys go from track to track.
            focusPolicy: activeFocus || index === Math.min((row.content?.level ?? 0) + 1, 5) ? Qt.StrongFocus : Qt.NoFocus
            ControllerSelectable.row: row
            onClicked: row.tapped(index)

            FederationToken {
                objectName: "token"
                anchors.centerIn: parent
                visible: step.tokenLies
                enabled: false
                token: row.manager.token
                edge: Theme.faint
                thickness: 1.5
                size: row.height * 0.87
            }
        }
    }
    Repeater {
        model: row.content?.balls.length ?? 0

        Planet {
            required property int index
            readonly property var ball: row.content?.balls[index] ?? null
            /// The distance from one ball to the next. Balls that share a level keep off the neighbouring levels.
            readonly property real overlap: Math.min(row.ballSize * 0.8, (row.cellWidth + row.spacing - row.ballSize)
                                                                         / Math.max(1, (ball?.count ?? 1) - 1))

            objectName: `Ball${index}`
            visible: known
            z: 1
            kind: ball?.kind ?? -1
            size: row.ballSize
            x: ball ? ball.level * (row.cellWidth + row.spacing) + (row.cellWidth - size - (ball.count - 1) * overlap) / 2
                      + ball.place * overlap : 0
            y: row.bare ? (row.height - 3 - size) / 2 : row.height * 0.255 - size / 2

            Behavior on x {
                enabled: Theme.motion > 0
                NumberAnimation { duration: Theme.slow; easing.type: Theme.easeMove }
            }
        }
    }
}
