import QtQuick
import QtQuick.Templates as T
import Ulvar.Stage
import Ulvar.Foundation

/// A line in the column of a `ColumnPage`. A click opens something beside the column. Items inside stand at the right.
T.Button {
    id: entry
    property string sign
    /// Whether the page shows what this line opens.
    property bool current: false
    default property alias more: moreRow.data
    readonly property color ink: current ? Theme.text : Theme.soft

    implicitWidth: 372
    implicitHeight: Theme.compact ? Theme.touch : 50
    hoverEnabled: true
    focusPolicy: Qt.StrongFocus
    ControllerSelectable.chosen: current

    background: Rectangle {
        color: entry.current ? Theme.hover : entry.hovered ? Theme.raised : "transparent"
        Rectangle {
            visible: entry.current
            width: 3
            height: parent.height
            color: Theme.text
        }
        FocusRing { anchors.margins: 0; shown: entry.visualFocus }
    }
    contentItem: Item {
        Sign {
            id: signItem
            anchors.verticalCenter: parent.verticalCenter
            x: Theme.compact ? 21 : 31
            name: entry.sign
            tint: entry.ink
            size: Theme.sign + 2
        }
        Label {
            anchors.verticalCenter: parent.verticalCenter
            x: signItem.x + 36
            width: moreRow.x - x - Theme.gap
            elide: Text.ElideRight
            text: entry.text
            color: entry.ink
            font { pixelSize: Theme.label + 1; weight: Font.DemiBold }
        }
        Row {
            id: moreRow
            anchors { right: parent.right; rightMargin: 24; verticalCenter: parent.verticalCenter }
        }
    }
    ClickSound {}
}
