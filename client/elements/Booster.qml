import QtQuick
import Ulvar.Stage
import Ulvar.Elements

/// A round booster, by its number in the rules. It looks like a ticket: one half is an income, the other can be used
/// once or gives points when the player passes.
Piece {
    id: root
    property int booster: -1
    property var holders: []
    readonly property var effect: Effects.booster(booster)

    implicitWidth: 142
    implicitHeight: 64
    form: effect.length > 1 && !narrow ? Plate.Ticket : Plate.Box

    /// Whether the halves lie one below the other, because the booster is narrow.
    readonly property bool narrow: width < Math.max(1.4 * height, 110)
    readonly property var income: effect[0]?.gain ?? []

    Column {
        anchors.centerIn: parent
        visible: root.narrow
        spacing: 5

        Repeater {
            model: root.effect.length === 1 ? root.income.length : 1
            Amount {
                required property int index
                anchors.horizontalCenter: parent.horizontalCenter
                part: root.income[index]
                size: Theme.signSmall
            }
        }
        EffectRow {
            anchors.horizontalCenter: parent.horizontalCenter
            visible: root.effect.length > 1
            effect: root.narrow ? root.effect.slice(1) : []
            size: Theme.signMark
            tint: Theme.text
            spacing: 2
            // Makes the row smaller when it doesn't fit into the booster.
            scale: Math.min(1, (root.width - 4) / Math.max(1, width))
        }
    }
    Row {
        anchors.fill: parent
        Repeater {
            model: root.narrow ? 0 : root.effect.length
            Item {
                id: half
                required property int index
                readonly property var line: root.effect[index]
                width: root.width / Math.max(1, root.effect.length)
                height: root.height

                Sign {
                    x: 5
                    y: 5
                    name: half.line?.when ?? ""
                    tint: Theme.soft
                    size: Math.max(Theme.signMark, Math.round(0.18 * root.height))
                }
                EffectBlock {
                    anchors.centerIn: parent
                    anchors.verticalCenterOffset: stacked ? 0 : root.height * 0.05
                    line: half.line
                    size: Math.min(root.effect.length > 1 ? root.height : root.height * 0.9, 88)
                    // Makes a sign with a number smaller when it doesn't fit into its half.
                    scale: Math.min(1, (half.width - 10) / Math.max(1, width))
                }
                Column {
                    anchors { horizontalCenter: parent.left; verticalCenter: parent.verticalCenter }
                    visible: half.index > 0
                    spacing: 3
                    Repeater {
                        model: Math.floor((root.height - 14) / 5)
                        Rectangle { width: 1.5; height: 2; color: Theme.edge }
                    }
                }
            }
        }
    }
    Holders {
        anchors { horizontalCenter: parent.horizontalCenter; verticalCenter: parent.bottom; verticalCenterOffset: 1 }
        kinds: root.holders
    }
}
