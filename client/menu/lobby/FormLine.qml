import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// A line of a form: a setting, a note on what it means, and its control at the right.
Item {
    id: line
    property string text
    property string note
    default property alias control: place.data

    height: Theme.compact ? 72 : 64

    Column {
        anchors.verticalCenter: parent.verticalCenter

        Label {
            text: line.text
            font { pixelSize: Theme.label + 1; weight: Font.DemiBold }
        }
        Label {
            width: line.width - place.width - Theme.gap
            visible: text
            text: line.note
            color: Theme.soft
            wrapMode: Text.Wrap
            maximumLineCount: 2
            elide: Text.ElideRight
            font.pixelSize: Theme.caption + 1
        }
    }
    Item {
        id: place
        anchors { right: parent.right; verticalCenter: parent.verticalCenter }
        width: childrenRect.width
        height: childrenRect.height
    }
    ThinLine {
        anchors.bottom: parent.bottom
        width: parent.width
    }
}
