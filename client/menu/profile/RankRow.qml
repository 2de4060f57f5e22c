import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// A player in a ranking: `RankRow { person: modelData; onClicked: … }`.
Pressable {
    id: row
    /// `RankedPerson`
    property var person: ({})
    readonly property color ink: person.current ? Theme.ink : Theme.text

    text: person.name ?? ""
    implicitHeight: Theme.compact ? Theme.touch : 44

    background: Rectangle {
        radius: Theme.corner
        color: row.person.current ? Theme.text : row.hovered ? Theme.raised : "transparent"
        FocusRing { shown: row.visualFocus }
    }
    contentItem: Item {
        Label {
            id: place
            width: 48
            height: parent.height
            horizontalAlignment: Text.AlignRight
            text: row.person.place ?? ""
            color: row.person.current ? Theme.ink : Theme.faint
            fontSizeMode: Text.HorizontalFit
            font.pixelSize: Theme.label + 1
        }
        TextOverflowScroll {
            anchors { left: place.right; leftMargin: 14; right: rating.left; rightMargin: Theme.pad }
            height: parent.height
            text: row.text
            color: row.ink
            font { pixelSize: Theme.label + 1; weight: Font.DemiBold }
        }
        Label {
            id: rating
            anchors { right: parent.right; rightMargin: 14 }
            height: parent.height
            text: row.person.rating ?? ""
            color: row.ink
            font { pixelSize: Theme.label + 1; weight: Font.Bold }
        }
    }
}
