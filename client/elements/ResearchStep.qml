import QtQuick
import Ulvar.Stage
import Ulvar.Elements

/// One level of a research track: what it gives, and whether the player in focus has come that far.
Piece {
    id: root
    property int track: -1
    property int level: 0
    /// The home planet whose colour marks what has been reached, or -1.
    property int reachedBy: -1
    property real signSize: Theme.signTiny
    /// Small cells dim it.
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
