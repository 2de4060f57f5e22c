import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

Rectangle {
    property int count
    property int countMax: 99
    property bool showAlways: false
    property bool showCounter: true

    visible: showAlways || count > 0
    implicitHeight: showCounter ? number.font.pixelSize + Theme.gap : 14
    implicitWidth: Math.max(implicitHeight, number.visible ? number.implicitWidth + Theme.pad : 0)
    radius: height / 2
    color: Theme.text
    border { width: 2; color: Theme.ink }

    Label {
        id: number
        anchors.centerIn: parent
        visible: parent.showCounter
        text: parent.count > parent.countMax ? parent.countMax + "+" : parent.count
        color: Theme.ink
        font { pixelSize: Theme.caption; weight: Font.Bold }
    }
}
