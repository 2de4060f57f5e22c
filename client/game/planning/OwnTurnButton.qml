import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// The button that leads the player back to the game's question, after looking elsewhere.
ActionButton {
    objectName: "OwnTurn"
    kind: ActionButton.Commit
    sign: "play"
    visible: text
}
