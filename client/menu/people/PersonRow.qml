import QtQuick
import QtQuick.Templates as T
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Menu

/// Somebody in a list, and at the right what can be done:
///
///     PersonRow { person: modelData; onClicked: …; ActionButton { text: "Add" } }
T.Button {
    id: row
    /// `Person`, or whatever has its members.
    property var person: ({})
    /// Of several, it is the one that is open.
    property bool current: false
    /// Where it matters who is there: this one is not.
    property bool dimmed: false
    /// Lists that lie at the edge of a panel begin further in, and have no lines between them.
    property real inset: 0
    property real discSize: 44
    property color lineColor: person.online ? Theme.text : Theme.soft
    default property alias actions: actionRow.data

    text: person.name ?? ""
    implicitHeight: Theme.compact ? 72 : 64
    hoverEnabled: true
    focusPolicy: Qt.StrongFocus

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
        // Lists would cut it off outside.
        FocusRing { anchors.margins: 0; shown: row.visualFocus }
    }
    contentItem: Item {
        opacity: row.dimmed ? 0.5 : 1

        PersonDisc {
            id: disc
            x: row.inset
            anchors.verticalCenter: parent.verticalCenter
            role: row.person.role ?? ""
            elements: row.person.elements ?? []
            rank: row.person.rank ?? -1
            ground: row.background.color.a > 0 ? row.background.color : Theme.panel
            size: row.discSize
        }
        Column {
            anchors { left: disc.right; leftMargin: row.discSize < 44 ? Theme.pad : 14; right: actionRow.left; rightMargin: Theme.gap; verticalCenter: parent.verticalCenter }

            TextOverflowScroll {
                width: parent.width
                text: row.text
                // Names that run from right to left begin at the picture, too.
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
                font.pixelSize: Theme.compact ? Theme.caption : 13
            }
        }
        Row {
            id: actionRow
            anchors { right: parent.right; rightMargin: row.inset; verticalCenter: parent.verticalCenter }
            spacing: Theme.gap
        }
    }
    ClickSound {}
}
