import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Menu

/// The best players, and the players around the shown one.
Item {
    id: root
    required property RankingManager manager
    required property bool own
    required property string name

    component Ranking: Column {
        id: list
        property alias title: heading.text
        property var people: []

        width: (root.width - (Theme.compact ? Theme.wide : 40)) / 2
        visible: people.length > 0

        Heading {
            id: heading
            x: 14
            width: parent.width - 2 * x
            bottomPadding: Theme.pad
            elide: Text.ElideRight
            maximumLineCount: 1
        }
        Repeater {
            model: list.people
            RankRow {
                required property var modelData
                objectName: "Ranked" + person.id
                width: list.width
                person: modelData
                onClicked: root.manager.open(person.id)
            }
        }
    }

    Ranking {
        id: best
        objectName: "Best"
        title: Texts.of("Profile/FirstTen")
        people: root.manager.best
    }
    Ranking {
        objectName: "Neighbours"
        anchors.right: parent.right
        title: root.own ? Texts.of("Profile/AroundYou") : Texts.of("Profile/AroundPerson").replace("%1", () => root.name)
        people: root.manager.neighbours
    }
    EmptyList {
        anchors.fill: parent
        visible: !best.visible
        loading: root.manager.loading
        text: Texts.of("Profile/NoRanking")
    }
}
