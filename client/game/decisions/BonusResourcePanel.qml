import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements
import Ulvar.Game

SidePanel {
    id: root
    required property BonusResourcePanelManager manager

    panel: manager
    title: Texts.of("CallToAction/BonusResource")
    sign: "scenarios"
    isQuestion: true

    SignText {
        width: parent.width
        text: root.manager.description
        color: Theme.soft
        font.pixelSize: Theme.label + 1
    }
    Grid {
        id: grid
        columns: Math.min(root.manager.options.length, 3)
        spacing: Theme.gap + 1

        Repeater {
            model: root.manager.options.length

            Piece {
                id: option
                required property int index
                objectName: "Bonus" + index
                width: (root.width && root.area.width - 2 * Theme.room - (grid.columns - 1) * grid.spacing) / grid.columns
                height: 72
                chosen: index === root.manager.chosen
                fill: chosen ? Theme.hover : Theme.raised
                onClicked: root.manager.choose(index)

                Amounts {
                    anchors.centerIn: parent
                    parts: root.manager.options[option.index] ?? []
                    size: Theme.signLarge
                }
            }
        }
    }
    PanelButtons {
        PanelButton {
            objectName: "ConfirmBonus"
            text: Texts.of("Actions/Confirm")
            sign: "check"
            kind: ActionButton.Commit
            enabled: root.manager.chosen >= 0
            onClicked: root.manager.confirm()
        }
    }
}
