import QtQuick
import Ulvar.Stage
import Ulvar.Elements

/// A level of a research track: its effect, and whether the player has reached it.
Piece {
    id: root
    property int track: -1
    property int level: 0
    /// The kind of the player's home planet, if the player has reached this level; otherwise -1.
    property int reachedBy: -1
    property real signSize: Theme.signTiny
    /// The colour of the signs. Small pictures use a darker one.
    property color ink: Theme.text
    property var effect: Effects.research(track, level)

    implicitWidth: 120
    implicitHeight: 84
    fill: highlight === HighlightFrame.Asked && !Theme.onlyReads ? Qt.tint(Theme.raised, Qt.alpha(Theme.can, Theme.choiceFloor)) : Theme.raised
    edge: level === 5 ? Theme.edgeStrong : Theme.line
    thickness: 1
    foot: reachedBy >= 0 ? Theme.kindColors[reachedBy] : "transparent"

    EffectRow {
        objectName: "effect"
        x: (root.width - width) / 2
        y: root.height * 0.7 - height / 2
        effect: root.effect
        size: root.signSize
        color: root.ink
    }
}
