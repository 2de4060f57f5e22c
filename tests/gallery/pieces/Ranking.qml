import QtQuick
import Ulvar.Stage
import Ulvar.Menu
import Ulvar.Pieces

Page {
    FixedRanking { id: champions; file: ":/samples/ranking.json" }

    Section {
        title: "A ranking that never changes"
        wide: true

        Column {
            Repeater {
                model: champions.people
                RankRow {
                    required property var modelData
                    width: 482
                    person: modelData
                }
            }
        }
    }
}
