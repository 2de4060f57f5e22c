import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// The badges of a person's games: `GameBadges { games: person.games }`. Games without a picture are left out.
Row {
    property var games: []
    spacing: Theme.gap

    Repeater {
        model: games
        CloudImage {
            required property string modelData
            objectName: "Badge-" + modelData
            visible: pictureSize.width > 0
            width: Theme.sign
            height: width
            path: `products/${modelData}/badge`
        }
    }
}
