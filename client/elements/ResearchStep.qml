import QtQuick
import Ulvar.Stage
import Ulvar.Elements

/// One level of a research track: who stands there, what it gives, and whether the player in focus has come that far.
Piece {
    id: root
    property int track: -1
    property int level: 0
    /// Home planets of those who stand here.
    property var players: []
    /// The home planet whose colour marks what has been reached, or -1.
    property int reachedBy: -1
    property bool brief: false
    property real planetSize: Theme.signSmall
    property real signSize: Theme.signTiny
    /// Shown instead of what the rules say, where a thing lies on the level.
    property var effect: Effects.research(track, level)

    implicitWidth: 72
    implicitHeight: 44
    edge: level === 5 ? Theme.edgeStrong : Theme.line

    Holders {
        anchors.horizontalCenter: parent.horizontalCenter
        y: root.height * 0.06
        kinds: root.players
        size: root.planetSize
    }
    EffectRow {
        anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: root.height * 0.14 }
        effect: root.effect
        size: root.signSize
        color: Theme.soft
    }
    Rectangle {
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom }
        visible: root.reachedBy >= 0
        height: 3
        color: root.reachedBy >= 0 ? Theme.kindColors[root.reachedBy] : "transparent"
    }
}
