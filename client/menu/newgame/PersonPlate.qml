import QtQuick
import QtQuick.Templates as T
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Menu

/// The plate of a player who can get a seat.
T.Button {
    id: plate
    property var person: ({})

    hoverEnabled: true
    focusPolicy: Qt.StrongFocus
    // A double-click gives one seat, as a click does. The second click would hit a guest or a computer again, or whoever
    // has moved up in the list.
    onDoubleClicked: {}
    ControllerSelectable.role: ControllerSelectable.Offered
    background: Rectangle {
        radius: height / 2
        color: plate.hovered ? Theme.hover : Theme.raised
        border { width: Theme.thin; color: Theme.edge }
        FocusRing { anchors.margins: 0; shown: plate.visualFocus }
        Behavior on color { ColorAnimation { duration: Theme.quick } }
    }
    contentItem: Item {
        PersonDisc {
            id: disc
            x: 10
            anchors.verticalCenter: parent.verticalCenter
            size: Theme.compact ? 64 : 48
            person: plate.person
            ground: Theme.raised
        }
        Column {
            anchors { left: disc.right; leftMargin: Theme.pad; right: bars.left; verticalCenter: parent.verticalCenter }

            TextOverflowScroll {
                width: parent.width
                text: plate.person.name ?? ""
                font { pixelSize: Theme.readable(16); weight: Font.DemiBold }
            }
            Label {
                width: parent.width
                text: plate.person.detail ?? ""
                color: Theme.soft
                elide: Text.ElideRight
                font.pixelSize: Theme.compact ? Theme.caption : Theme.readable(13)
            }
        }
        // How strong a computer plays
        Row {
            id: bars
            anchors { right: parent.right; rightMargin: visible ? 20 : Theme.pad; verticalCenter: parent.verticalCenter }
            visible: plate.person.strength > 0
            width: visible ? implicitWidth : 0
            spacing: 3

            Repeater {
                model: 4
                Rectangle {
                    required property int index
                    width: 5
                    height: 12
                    radius: 1
                    color: index < plate.person.strength ? Theme.text : plate.hovered ? Theme.edge : Theme.line
                }
            }
        }
    }
}
