import QtQuick
import QtQuick.Templates as T
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements

/// A piece of the game, such as a tile or a token: its floor, its edge, and a frame that shows what the player can do
/// with it. It can be clicked even when the player can't have it, so that the screen can explain why.
T.AbstractButton {
    id: piece
    property int form: Plate.Box
    property int highlight: HighlightFrame.None
    property bool chosen: false
    /// Whether the action bar speaks of this piece.
    property bool closeUp: chosen
    /// Whether the player can't have the piece at the moment. It is faint then and has no floor.
    property bool off: false
    /// The home planet of the player who has used the piece in this round, or -1.
    property int usedBy: -1
    property color fill: Theme.raised
    property color edge: Theme.edge
    property color innerEdge: "transparent"
    property color foot: "transparent"
    property real thickness: 1.5
    property real radius: Theme.corner
    default property alias parts: content.data

    readonly property bool used: usedBy >= 0

    hoverEnabled: true
    focusPolicy: Qt.StrongFocus
    ControllerSelectable.role: highlight === HighlightFrame.Asked ? ControllerSelectable.Asked
                               : highlight !== HighlightFrame.None ? ControllerSelectable.Offered
                               : off ? ControllerSelectable.Beside : ControllerSelectable.Answer
    ControllerSelectable.chosen: closeUp

    contentItem: Item {
        id: content
        opacity: piece.used || piece.off ? 0.4 : 1
        // What stands beside the edge of a wide piece must not reach below its frame.
        scale: piece.closeUp ? 1 + Math.min(0.08, 8 / width) : 1
        Behavior on scale { NumberAnimation { duration: Theme.quick } }
    }
    background: Plate {
        form: piece.form
        radius: piece.radius
        thickness: piece.thickness
        color: piece.off ? "transparent" : piece.hovered && !piece.used ? Theme.hover : piece.fill
        edge: piece.off ? Theme.line : piece.edge
        innerEdge: piece.innerEdge
        foot: piece.foot
        opacity: piece.used ? 0.6 : 1
    }

    HighlightFrame {
        z: 1
        kind: piece.highlight
        chosen: piece.chosen
        focused: piece.visualFocus
        form: piece.form
        radius: piece.radius
    }
    Planet {
        z: 1
        anchors { right: parent.right; top: parent.top; margins: 5 }
        visible: piece.used
        kind: piece.usedBy
        size: piece.height < 80 ? Theme.signSmall : Theme.signLarge
    }
}
