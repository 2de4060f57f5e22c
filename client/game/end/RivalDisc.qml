import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// The sign of the neutral rival, who never moves but counts in the final scorings of two players.
Rectangle {
    property real size: 28

    width: size - 2
    height: width
    radius: width / 2
    color: Theme.kindColors[7]

    Tip { text: Texts.of("Scoring/Rival") }
}
