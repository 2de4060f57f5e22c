import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// A round button with a sign, and perhaps how much waits behind it: `RoundButton { sign: "messages"; count: 7 }`.
ActionButton {
    property alias count: badge.count

    implicitWidth: Theme.compact ? 48 : 40
    implicitHeight: implicitWidth
    radius: height / 2

    Badge {
        id: badge
        anchors { horizontalCenter: parent.right; horizontalCenterOffset: -5; verticalCenter: parent.top; verticalCenterOffset: 5 }
    }
}
