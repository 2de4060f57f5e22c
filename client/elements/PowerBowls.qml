import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements

/// A player's three power bowls. Only power in the third bowl can be spent.
/// `PowerBowls { amounts: [2, 4, 0]; brainstone: 1 }`
Row {
    id: bowls
    property var amounts: []
    /// The income of each round, such as "+2": new tokens at the first bowl, charged power at the second. Can be empty.
    property var income: []
    /// The bowl in which the brainstone lies, counted from 0. Below 0 it lies in none.
    property int brainstone: -1
    property real bowlWidth: 50
    property real bowlHeight: 24
    property bool numbered: true
    property bool arrows: true
    readonly property real fontSize: Theme.readable(Math.min(Math.round(bowlHeight * (numbered ? 0.64 : 0.72)), 20))

    spacing: 4

    /// The middle of a bowl, in the coordinates of this item.
    function middle(bowl: int): point {
        const item = repeater.itemAt(bowl);
        return item ? Qt.point(item.x + item.width - bowlWidth / 2, height / 2) : Qt.point(0, 0);
    }

    /// The upper left corner of the brainstone when it lies in this bowl.
    function brainstoneIn(bowl: int): point {
        const item = repeater.itemAt(bowl);
        return item ? Qt.point(item.x + item.width - Theme.signTiny / 2 - 4, 3 - Theme.signTiny / 2) : Qt.point(0, 0);
    }

    Repeater {
        id: repeater
        model: 3

        Row {
            id: step
            required property int index
            readonly property color ink: index === 2 ? Theme.ink : Theme.power
            spacing: bowls.spacing

            Sign {
                anchors.verticalCenter: parent.verticalCenter
                visible: bowls.arrows && step.index > 0
                name: "right"
                tint: Theme.faint
                size: 8
            }
            Rectangle {
                width: bowls.bowlWidth
                height: bowls.bowlHeight
                radius: height / 2
                color: step.index === 0 ? "transparent" : step.index === 1 ? Qt.alpha(Theme.power, 0.22) : Theme.power
                border { width: Theme.thin; color: Qt.alpha(Theme.power, [0.38, 0.6, 1][step.index]) }

                Label {
                    id: numeral
                    x: Math.min(0.36 * bowls.bowlHeight, amount.gap)
                    anchors.verticalCenter: parent.verticalCenter
                    visible: bowls.numbered
                    text: ["I", "II", "III"][step.index]
                    color: step.ink
                    // The numeral disappears when it would look like a part of the amount.
                    opacity: x + width + 0.25 * bowls.bowlHeight < amount.x ? 0.8 : 0
                    font.pixelSize: Theme.readable(Math.round(bowls.fontSize * 0.75))
                }
                Label {
                    id: more
                    anchors { right: parent.right; rightMargin: bowls.bowlHeight * 0.2 + (bowls.brainstone === step.index ? 8 : 0); top: parent.top; topMargin: 2 }
                    visible: text
                    text: bowls.income[step.index] ?? ""
                    color: step.ink
                    opacity: 0.7
                    font.pixelSize: Theme.readable(Math.round(bowls.fontSize * 0.65))
                }
                Label {
                    id: amount
                    /// The margin at both ends. It is smaller when the amount has two digits.
                    readonly property real gap: (parent.width - numeral.width - width) / 3
                    anchors.verticalCenter: parent.verticalCenter
                    x: more.visible ? more.x - width : bowls.numbered ? parent.width - width - Math.min(0.42 * bowls.bowlHeight, gap) : (parent.width - width) / 2
                    text: bowls.amounts[step.index] ?? ""
                    color: step.ink
                    font { pixelSize: bowls.fontSize; weight: Font.Bold }
                }
                Sign {
                    anchors { horizontalCenter: parent.right; verticalCenter: parent.top; horizontalCenterOffset: -4; verticalCenterOffset: 3 }
                    visible: bowls.brainstone === step.index
                    name: "brainstone"
                    size: Theme.signTiny
                }
            }
        }
    }
}
