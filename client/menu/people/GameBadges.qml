import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// What somebody plays on the platform: `GameBadges { games: person.games }`. A game without a picture has none here.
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
