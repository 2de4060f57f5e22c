import QtQuick
import Ulvar.Stage

/// How many there are, on the corner of a button.
Rectangle {
    property int count
    property int countMax: 99
    property bool showAlways: false
    property bool showCounter: true

    visible: showAlways || count > 0
    implicitHeight: number.font.pixelSize + Theme.hair
    implicitWidth: Math.max(implicitHeight, number.visible ? number.implicitWidth + Theme.gap : 0)
    radius: height / 2
    color: Theme.text

    Label {
        id: number
        anchors.centerIn: parent
        visible: parent.showCounter
        text: parent.count > parent.countMax ? parent.countMax + "+" : parent.count
        color: Theme.ink
        font { pixelSize: Theme.caption; weight: Font.Bold }
    }
}
