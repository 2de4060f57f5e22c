import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Pieces

Page {
    Section {
        title: "As many beside each other as there is room for"
        wide: true

        ValueSlider {
            id: room
            from: 100
            to: 600
            value: 300
            width: parent.width
        }
        Panel {
            width: room.value
            height: rows.height

            Flow {
                id: rows
                objectName: "rows"
                width: parent.width
                spacing: 10

                Repeater {
                    model: 5
                    Panel {
                        required property int index
                        width: 100
                        height: 60
                        color: Theme.raised

                        Label {
                            anchors.centerIn: parent
                            text: parent.index + 1
                        }
                    }
                }
            }
        }
    }
    Section {
        title: "One page at a time"
        note: "Swipe to the next."

        PagedList {
            id: pages
            objectName: "pages"
            width: 400
            height: 160
            model: 5
            delegate: Panel {
                required property int index
                width: ListView.view.width
                height: ListView.view.height
                color: Theme.raised

                Label {
                    anchors.centerIn: parent
                    text: `${parent.index + 1} of ${pages.count}`
                }
            }
        }
    }
}
