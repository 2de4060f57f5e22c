import QtQuick
import Ulvar.Stage
import Ulvar.Elements

/// A round booster, by its number in the rules: a ticket whose second half can be used or pays when passing.
Piece {
    id: root
    property int booster: -1
    property var holders: []

    readonly property var effect: Effects.booster(booster)

    implicitWidth: 142
    implicitHeight: 64
    form: effect.length > 1 ? Plate.Ticket : Plate.Box

    Row {
        anchors.fill: parent
        Repeater {
            model: root.effect.length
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
                    size: Theme.signMark
                }
                EffectBlock {
                    anchors.centerIn: parent
                    anchors.verticalCenterOffset: stacked ? 0 : root.height * 0.05
                    line: half.line
                    size: root.effect.length > 1 ? root.height : root.height * 0.9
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
