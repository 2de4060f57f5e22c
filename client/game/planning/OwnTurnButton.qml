import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// Over the board's upper corner: the way back for those who look elsewhere while the game waits for them.
ActionButton {
    required property rect board

    objectName: "OwnTurn"
    x: board.x + board.width - width - Theme.pad
    y: board.y + Theme.pad
    kind: ActionButton.Commit
    sign: "play"
    text: Texts.of("Notifications/YourTurn")
}
