import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

Item {
    id: entry
    property string text
    property string sign
    property string mark
    property color markColor: Theme.text

    Row {
        anchors { verticalCenter: parent.verticalCenter; left: parent.left; leftMargin: Theme.pad - 2 }
        spacing: Theme.gap

        Sign {
            anchors.verticalCenter: parent.verticalCenter
            visible: name
            name: entry.sign
        }
        Label {
            anchors.verticalCenter: parent.verticalCenter
            width: Math.min(implicitWidth, markSign.x - parent.x - x - Theme.hair)
            text: entry.text
            elide: Text.ElideRight
            font { pixelSize: Theme.label; weight: Font.DemiBold }
        }
    }
    Sign {
        id: markSign
        anchors { verticalCenter: parent.verticalCenter; right: parent.right; rightMargin: Theme.pad - 2 }
        width: name ? size : 0
        name: entry.mark
        tint: entry.markColor
        size: Theme.signSmall
    }
}
