import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements
import Ulvar.Menu

Item {
    id: seat
    required property int index
    property var sitter: ({})
    property bool choosesFaction: false
    property var factions: []
    readonly property bool taken: sitter.id >= 0
    signal vacated()
    signal droppedOn(Draggable item)
    signal factionChosen(int faction)

    /// Moves the player's picture to this seat from a place on the page.
    function arriveFrom(page: Item, place: point): void {
        const start = mapFromItem(page, place);
        arrival.from = Qt.point(start.x - disc.x, start.y - person.y - disc.y);
        arrival.restart();
    }

    z: arrival.running ? 1 : 0

    Plate {
        anchors.fill: parent
        radius: Theme.cornerLarge
        line: seat.taken ? Plate.Solid : Plate.Dashed
        color: seat.taken ? Theme.raised : "transparent"
        edge: target.hovered ? Theme.text : seat.sitter.clash ? Theme.cannot : Theme.edge
        thickness: target.hovered || !seat.taken ? 2 : Theme.thin
    }
    DropTarget {
        id: target
        anchors.fill: parent
        onDropped: item => seat.droppedOn(item)
    }
    Label {
        x: Theme.room
        y: Theme.compact ? 14 : 12
        text: Texts.of("Matchmaking/Player %1").arg(seat.index + 1)
        color: Theme.faint
        font.pixelSize: Theme.compact ? Theme.caption : Theme.readable(13)
    }

    Column {
        anchors.centerIn: parent
        visible: !seat.taken
        spacing: Theme.pad

        Sign {
            anchors.horizontalCenter: parent.horizontalCenter
            name: "plus"
            tint: Theme.faint
            size: 32
        }
        Label {
            horizontalAlignment: Text.AlignHCenter
            text: Texts.of("Matchmaking/ChooseAPlayer")
            color: Theme.soft
            font.pixelSize: Theme.label
        }
    }

    Item {
        anchors.fill: parent
        visible: seat.taken

        Draggable {
            id: person
            readonly property int seat: seat.index
            width: parent.width
            height: Theme.compact ? 140 : 148
            y: Theme.compact ? 46 : 44

            MouseArea {
                anchors.fill: parent
                onClicked: seat.vacated()
            }
            PersonDisc {
                id: disc
                objectName: `Sitter${seat.index}`
                anchors.horizontalCenter: parent.horizontalCenter
                size: Theme.compact ? 88 : 84
                person: seat.sitter
                ground: Theme.raised
                blinks: true

                property point offset
                transform: Translate { x: disc.offset.x; y: disc.offset.y }
                PropertyAnimation {
                    id: arrival
                    target: disc
                    property: "offset"
                    to: Qt.point(0, 0)
                    duration: Theme.normal
                    easing.type: Theme.easeMove
                }
            }
            TextOverflowScroll {
                anchors { top: disc.bottom; topMargin: Theme.compact ? 8 : 10; horizontalCenter: parent.horizontalCenter }
                width: Math.min(implicitWidth, parent.width - 2 * Theme.pad)
                text: seat.sitter.name ?? ""
                font { pixelSize: Theme.readable(18); weight: Font.DemiBold }
            }
            Label {
                anchors { top: disc.bottom; topMargin: Theme.compact ? 32 : 35; horizontalCenter: parent.horizontalCenter }
                text: seat.sitter.detail ?? ""
                color: Theme.soft
                font.pixelSize: Theme.compact ? Theme.caption : Theme.readable(13)
            }
        }
        ActionButton {
            objectName: `Leave${seat.index}`
            anchors { right: parent.right; top: parent.top; margins: Theme.compact ? -2 : 2 }
            sign: "close"
            signSize: Theme.compact ? Theme.sign : Theme.signMark
            ink: Theme.soft
            kind: ActionButton.Aside
            onClicked: seat.vacated()
        }
        Selector {
            objectName: `Faction${seat.index}`
            anchors { left: parent.left; right: parent.right; bottom: parent.bottom; margins: Theme.room }
            height: Theme.compact ? 56 : 44
            visible: seat.choosesFaction
            wrong: seat.sitter.clash ?? false
            model: seat.factions
            chosen: seat.sitter.faction ?? 0
            onPicked: index => seat.factionChosen(index)
        }
    }
}
