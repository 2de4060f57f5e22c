import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Menu

/// A person in a list, with buttons at the right:
///
///     PersonRow { person: modelData; onClicked: …; ActionButton { text: "Add" } }
Pressable {
    id: row
    /// A `Person`, or another object with the same members.
    property var person: ({})
    /// Whether this row is the one that is open beside the list.
    property bool current: false
    /// Whether the row is pale, for example because the player is offline.
    property bool dimmed: false
    /// The distance from the row's edge to its content. Lists at the edge of a panel set it, and have no lines between
    /// their rows.
    property real inset: 0
    property real discSize: 44
    property color lineColor: person.online ? Theme.text : Theme.soft
    default property alias actions: actionRow.data

    text: person.name ?? ""
    implicitHeight: Theme.compact ? 72 : 64

    background: Rectangle {
        color: row.current ? Theme.hover : row.hovered ? Theme.raised : "transparent"

        Rectangle {
            visible: row.current
            width: 3
            height: parent.height
            color: Theme.text
        }
        ThinLine {
            anchors.bottom: parent.bottom
            visible: row.inset === 0
            width: parent.width
        }
        // The ring lies inside the row, because lists would cut it off outside.
        FocusRing { anchors.margins: 0; shown: row.visualFocus }
    }
    contentItem: Item {
        opacity: row.dimmed ? 0.5 : 1

        PersonDisc {
            id: disc
            x: row.inset
            anchors.verticalCenter: parent.verticalCenter
            person: row.person
            ground: row.background.color.a > 0 ? row.background.color : Theme.panel
            size: row.discSize
        }
        Column {
            anchors { left: disc.right; leftMargin: row.discSize < 44 ? Theme.pad : 14; right: actionRow.left; rightMargin: Theme.gap; verticalCenter: parent.verticalCenter }

            TextOverflowScroll {
                width: parent.width
                text: row.text
                // Names that are written from right to left begin at the picture, too.
                horizontalAlignment: Text.AlignLeft
                font { pixelSize: Theme.body; weight: Font.DemiBold }
            }
            Label {
                width: parent.width
                visible: text
                text: row.person.line ?? ""
                color: row.lineColor
                elide: Text.ElideRight
                maximumLineCount: 1
                font.pixelSize: Theme.compact ? Theme.caption : Theme.readable(13)
            }
        }
        Row {
            id: actionRow
            anchors { right: parent.right; rightMargin: row.inset; verticalCenter: parent.verticalCenter }
            spacing: Theme.gap
        }
    }
}
