import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Pieces

Page {
    component Place: Panel {
        default property alias content: inside.data
        width: 240
        height: Theme.touch

        Item {
            id: inside
            anchors { fill: parent; margins: Theme.gap }
        }
    }

    Section {
        title: "Text that doesn't fit"
        note: "Type a shorter or a longer name."

        Sample { caption: "the name"; InputField { id: name; width: 240; text: "A name that is longer than its place" } }
        Sample {
            caption: "to its end and back"
            Place { TextOverflowScroll { anchors.fill: parent; text: name.text } }
        }
        Sample {
            caption: "round and round"
            Place { ScrollText { anchors.fill: parent; text: name.text } }
        }
        Sample {
            caption: "several lines"
            Place {
                height: 100
                TextOverflowScroll { anchors.fill: parent; wrapMode: Text.Wrap; text: name.text + ". " + credits.lines }
            }
        }
    }
    Section {
        title: "Credits"
        note: "They scroll until somebody takes over."

        Panel {
            width: 360
            height: 320

            AutoScroll {
                id: credits
                readonly property string lines: "Rules\nBoard\nComputer players\nSigns\nSounds\nTranslations\nTests\nThanks to everyone who has played along the way"
                anchors { fill: parent; margins: Theme.room }
                contentHeight: text.height
                cycleTime: 5

                Label {
                    id: text
                    width: parent.width
                    lineHeight: 2
                    wrapMode: Text.Wrap
                    text: credits.lines
                }
            }
        }
        ActionButton {
            text: "From the top"
            onClicked: credits.startScrolling()
        }
    }
    Component.onCompleted: credits.startScrolling()
}
