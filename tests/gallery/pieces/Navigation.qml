import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Pieces

Page {
    id: piece
    readonly property var places: [
        { text: "Play", sign: "play" },
        { text: "Running games", sign: "running", count: 3 },
        { text: "Messages", sign: "messages", count: 120 },
        { text: "Options", sign: "options" }
    ]
    property int place: 1

    Section {
        title: "Places of a menu"
        wide: true

        Row {
            spacing: 20

            Repeater {
                model: piece.places
                MenuTab {
                    required property var modelData
                    required property int index
                    text: modelData.text
                    sign: modelData.sign
                    count: modelData.count ?? 0
                    current: piece.place === index
                    onClicked: piece.place = index
                }
            }
        }
        Column {
            spacing: Theme.wide

            Repeater {
                model: piece.places
                MenuTab {
                    required property var modelData
                    required property int index
                    text: modelData.text
                    sign: modelData.sign
                    count: modelData.count ?? 0
                    inRail: true
                    current: piece.place === index
                    onClicked: piece.place = index
                }
            }
        }
    }
    Section {
        title: "Tabs of a page"
        wide: true

        PageTabs {
            width: 900
            tabs: [
                { text: "Ranked", count: 2 },
                { text: "Casual", count: 6, waiting: 3 },
                { text: "Local", count: 4 },
                { text: "Events" }
            ]
            current: 1
            onChosen: index => current = index
        }
    }
}
