import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Game

/// The time that is left for a turn of an online game, or the sign for a lost connection.
Row {
    id: root
    required property TurnTimer timer
    readonly property color ink: timer.yours ? Theme.canExchange : Theme.can

    readonly property bool shown: timer.text !== "" || !timer.connected

    spacing: Theme.hair + 2
    visible: shown

    WaitingOrbit {
        anchors.verticalCenter: parent.verticalCenter
        visible: !root.timer.connected
        width: Theme.signButton
        height: width
    }
    Sign {
        anchors.verticalCenter: parent.verticalCenter
        visible: root.timer.connected
        name: "timer"
        tint: root.ink
        size: Theme.signButton
    }
    Label {
        objectName: "time"
        anchors.verticalCenter: parent.verticalCenter
        // Digits differ in width, so the text has a least width.
        width: Math.max(implicitWidth, 68)
        text: root.timer.text
        color: root.ink
        font { pixelSize: Theme.label; weight: Font.Bold }
    }
}
