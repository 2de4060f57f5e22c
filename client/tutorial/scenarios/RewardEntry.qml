import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// A reward of a scenario: an achievement in a square, or a portrait in a disc.
Pressable {
    id: root
    property int reward: 0
    property var scenario: ({})
    property bool earned: false

    text: Texts.of(`Scenarios/Reward${reward}`).replace("%1", scenario.title ?? "")
    objectName: `Reward${reward}`
    implicitHeight: 56

    contentItem: Item {
        Rectangle {
            id: frame
            anchors.verticalCenter: parent.verticalCenter
            width: 46
            height: width
            radius: root.reward === 0 ? Theme.corner : width / 2
            color: root.hovered ? Theme.hover : root.earned ? Theme.raised : "transparent"
            border { width: Theme.thin; color: root.earned ? Theme.edge : Theme.line }
            FocusRing { shown: root.visualFocus }

            Sign {
                anchors.centerIn: parent
                name: root.scenario.sign ?? ""
                tint: root.earned ? Theme.text : Theme.edge
                size: Theme.sign + 2
            }
        }
        Column {
            anchors { left: frame.right; leftMargin: 14; right: tick.left; rightMargin: Theme.gap; verticalCenter: parent.verticalCenter }

            Label {
                width: parent.width
                elide: Text.ElideRight
                text: root.text
                color: root.earned ? Theme.text : Theme.soft
                font { pixelSize: Theme.label + 1; weight: Font.DemiBold }
            }
            Label {
                width: parent.width
                elide: Text.ElideRight
                text: Texts.of(`Scenarios/Reward${root.reward}Text`)
                color: Theme.soft
                font.pixelSize: Theme.readable(Theme.label - 1)
            }
        }
        Sign {
            id: tick
            anchors { right: parent.right; verticalCenter: parent.verticalCenter }
            width: visible ? size : 0
            visible: root.earned
            name: "check"
            tint: Theme.text
            size: Theme.sign
        }
    }
}
