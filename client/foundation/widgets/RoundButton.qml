import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// A round button with a sign and, if `count` isn't 0, a badge: `RoundButton { sign: "messages"; count: 7 }`.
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
