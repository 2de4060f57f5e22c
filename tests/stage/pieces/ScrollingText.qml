import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

Row {
    padding: Theme.wide
    spacing: Theme.wide

    Column {
        width: 240
        spacing: Theme.room

        InputField {
            id: name
            width: parent.width
            text: "A name that is longer than its place"
        }
        Repeater {
            model: [overflowing, running]
            Panel {
                required property Component modelData
                width: parent.width
                height: Theme.touch
                Loader {
                    anchors { fill: parent; margins: Theme.gap }
                    sourceComponent: modelData
                }
            }
        }
        Panel {
            width: parent.width
            height: 100
            TextOverflowScroll {
                anchors { fill: parent; margins: Theme.gap }
                wrapMode: Text.Wrap
                text: name.text + ". " + credits.lines
            }
        }
    }
    Panel {
        width: 320
        height: 240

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
        text: "Scroll the credits"
        onClicked: credits.startScrolling()
    }

    Component {
        id: overflowing
        TextOverflowScroll { text: name.text }
    }
    Component {
        id: running
        ScrollText { text: name.text }
    }
    Component.onCompleted: credits.startScrolling()
}
