import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Menu

/// A player's results in one game: the rating, ranked games and casual games.
Row {
    id: root
    /// `GameResults`
    required property var results

    spacing: Theme.room

    component Card: Rectangle {
        id: card
        property alias title: title.text
        property int number
        property alias unit: unit.text
        /// The texts at the left and the right end of the card's foot
        property alias first: first.text
        property alias last: last.text
        /// Whether the right text is the brighter one.
        property bool lastCounts: false
        default property alias more: moreItem.data

        width: (root.width - 2 * root.spacing) / 3
        height: Theme.compact ? 144 : 132
        radius: Theme.cornerLarge
        color: Theme.raised
        border { width: Theme.thin; color: Theme.line }

        Heading {
            id: title
            x: Theme.sign
            y: Theme.sign - 1
        }
        Label {
            id: number
            anchors { left: title.left; baseline: parent.top; baselineOffset: Theme.compact ? 86 : 79 }
            // A dash until the platform has told the results
            text: root.results.known ? card.number : "–"
            font { pixelSize: Theme.display + Theme.gap; weight: Font.Light }
        }
        Label {
            id: unit
            anchors { left: number.right; leftMargin: 10; baseline: number.baseline }
            color: Theme.soft
            font.pixelSize: Theme.label
        }
        Item {
            id: moreItem
            anchors { left: parent.left; right: parent.right; bottom: parent.bottom; leftMargin: title.x; rightMargin: title.x; bottomMargin: Theme.compact ? 40 : 31 }
            height: 6
        }
        Label {
            id: first
            anchors { left: title.left; verticalCenter: parent.bottom; verticalCenterOffset: Theme.compact ? -22 : -18 }
            visible: root.results.known
            color: card.lastCounts ? Theme.soft : Theme.text
            font { pixelSize: Theme.caption; weight: Font.DemiBold }
        }
        Label {
            id: last
            anchors { right: parent.right; rightMargin: title.x; verticalCenter: first.verticalCenter }
            visible: root.results.known
            color: card.lastCounts ? Theme.text : Theme.soft
            font { pixelSize: Theme.caption; weight: Font.DemiBold }
        }
    }
    component GamesCard: Card {
        id: games
        /// The numbers of played, won and lost games.
        property var counts: [0, 0, 0]

        number: counts[0]
        unit: Texts.of("Profile/GamesPlayed")
        // Phones have no room for words in each language; the numbers stand below their parts of the bar.
        first: Theme.compact ? counts[1] : Texts.of("Profile/Won").arg(counts[1])
        last: Theme.compact ? counts[2] : Texts.of("Profile/Lost").arg(counts[2])

        WonBar {
            width: parent.width
            won: games.counts[1]
            lost: games.counts[2]
        }
    }

    Card {
        title: Texts.of("Profile/RatingCard")
        number: root.results.rating
        unit: Texts.of("Profile/Now")
        first: Texts.of("Profile/BestSoFar")
        last: root.results.bestRating
        lastCounts: true
    }
    GamesCard { title: Texts.of("Profile/Ranked"); counts: root.results.ranked }
    GamesCard { title: Texts.of("Profile/Casual"); counts: root.results.casual }
}
