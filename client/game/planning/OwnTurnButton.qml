import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// The way back for those who look elsewhere while the game waits for them.
ActionButton {
    objectName: "OwnTurn"
    kind: ActionButton.Commit
    sign: "play"
    visible: text
}
