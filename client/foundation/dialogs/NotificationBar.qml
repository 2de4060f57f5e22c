import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// Shows a short message at the top of the screen. A reward comes from below instead, in the corner.
Item {
    id: root
    required property NotificationsManager manager
    anchors.fill: parent

    component Notice: Rectangle {
        radius: Math.min(height / 2, Theme.wide)
        color: Theme.text
    }
    component Message: Label {
        id: words
        /// The width of the longest line. A label that can wrap has all its lines as its implicit width.
        readonly property real longest: unbroken.implicitWidth
        text: root.manager.text
        color: Theme.ink
        font { pixelSize: Theme.label; weight: Font.DemiBold }
        wrapMode: Text.Wrap

        Label {
            id: unbroken
            visible: false
            text: words.text
            font: words.font
        }
    }

    Tweened {
        tweener: root.manager.tweener
        PanelLayout { name: "Enter"; seconds: Theme.normal / 1000; easing: Theme.easeIn }
        PanelLayout { name: "Exit"; seconds: Theme.normal / 1000; easing: Theme.easeOut; y: -notice.height - notice.y }

        Notice {
            id: notice
            /// Whether the message lies over the board of a game, below the rounds. Large panels have texts there.
            readonly property bool overBoard: GameAreas.shown && !GameAreas.covered
            /// Whether the message fits above all texts in the layout for phones.
            readonly property bool hasRoomAbove: !overBoard && !root.manager.leadsOn && message.implicitHeight <= 23

            objectName: "Notice"
            // Over the menu the message lies between the texts of the bar and those of the page. On phones only the
            // very top is free; a higher message covers the line of the titles.
            y: overBoard ? GameAreas.board(root.width, root.height).y + Theme.gap
               : !Theme.compact ? 86 : hasRoomAbove ? 0 : Math.max(0, 39 - height / 2)
            anchors.horizontalCenter: parent.horizontalCenter
            visible: !root.manager.reward
            width: Math.min(message.longest + 2 * Theme.wide, Theme.compact ? parent.width / 2 : parent.width - 2 * Theme.wide)
            height: Math.max(root.manager.leadsOn ? Theme.touch : 0, message.implicitHeight + (!Theme.compact ? 14 : hasRoomAbove ? Theme.hair : Theme.gap))

            Message {
                id: message
                anchors { fill: parent; leftMargin: Theme.wide; rightMargin: Theme.wide }
            }
            MouseArea {
                anchors.fill: parent
                ControllerSelectable.subject: root.manager.tweener.shown ? root.manager.text : ""
                onClicked: root.manager.clicked()
            }
        }
    }
    Tweened {
        tweener: root.manager.tweener
        PanelLayout { name: "Enter"; seconds: Theme.normal / 1000; easing: Theme.easeIn }
        PanelLayout { name: "Exit"; seconds: Theme.normal / 1000; easing: Theme.easeOut; y: reward.height + reward.anchors.bottomMargin }

        Notice {
            id: reward
            // The corner itself belongs to the menu's hint at new scenarios. On phones the menu's tabs are at the
            // right, and the next buttons to press at the foot.
            anchors {
                right: parent.right
                rightMargin: Theme.compact ? 112 : Theme.wide
                bottom: parent.bottom
                bottomMargin: Theme.wide + Theme.touch + 2 * Theme.room + Theme.gap
            }
            visible: root.manager.reward
            width: Math.min(title.longest + title.x + Theme.wide, parent.width / 2)
            height: Math.max(48, title.implicitHeight + 2 * Theme.pad)

            Sign { x: Theme.sign; anchors.verticalCenter: parent.verticalCenter; name: "trophy"; tint: Theme.ink; size: Theme.signButton }
            Message {
                id: title
                objectName: "Reward"
                x: 48
                width: parent.width - x - Theme.wide
                height: parent.height
            }
        }
    }
}
