import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

Tweened {
    id: root
    required property NotificationsManager manager
    tweener: manager.tweener
    PanelLayout { name: "Enter"; seconds: Theme.normal / 1000; easing: Theme.easeIn }
    PanelLayout { name: "Exit"; seconds: Theme.normal / 1000; easing: Theme.easeOut; y: -notice.height - notice.y }

    Rectangle {
        id: notice
        anchors { horizontalCenter: parent.horizontalCenter; top: parent.top; topMargin: Theme.compact ? 78 : 136 }
        width: Math.min(message.implicitWidth + 2 * Theme.wide, parent.width - 2 * Theme.wide)
        height: Math.max(Theme.touch + Theme.gap, message.implicitHeight + 2 * Theme.pad)
        radius: Math.min(height / 2, Theme.wide)
        color: Theme.text

        Label {
            id: message
            anchors { fill: parent; leftMargin: Theme.wide; rightMargin: Theme.wide }
            text: root.manager.text
            color: Theme.ink
            font { pixelSize: Theme.label; weight: Font.DemiBold }
            wrapMode: Text.Wrap
        }
        TapHandler { onTapped: root.manager.clicked() }
    }
}
