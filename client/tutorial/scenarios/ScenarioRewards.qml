import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Tutorial

/// A dialog that explains the rewards of a scenario, and what they are given for.
Modal {
    id: root
    required property ScenariosManager manager
    readonly property var scenario: manager.scenarios[manager.explained] ?? {}

    anchors.fill: parent
    open: manager.rewardsTweener.open
    onCancelled: manager.hideRewards()

    Tweened {
        tweener: root.manager.rewardsTweener
        PanelLayout { name: "Enter"; seconds: Theme.normal / 1000; easing: Theme.easeIn }
        PanelLayout { name: "Exit"; seconds: Theme.quick / 1000; opacity: 0 }

        Veil { anchors.fill: parent }
        MouseArea {
            anchors.fill: parent
            onClicked: root.manager.hideRewards()
        }
        Panel {
            anchors.centerIn: parent
            width: 520
            height: content.height + 2 * Theme.wide
            border.color: Theme.edgeStrong

            Column {
                id: content
                anchors { left: parent.left; right: parent.right; top: parent.top; margins: Theme.wide }
                spacing: Theme.room

                Label {
                    text: Texts.of("Scenarios/Rewards")
                    font { pixelSize: Theme.title; weight: Font.DemiBold }
                }
                Repeater {
                    model: 2
                    Column {
                        id: entry
                        required property int index
                        width: parent.width
                        spacing: Theme.hair

                        RewardEntry {
                            width: parent.width
                            enabled: false
                            reward: entry.index
                            scenario: root.scenario
                            earned: root.scenario.earned?.[entry.index] ?? false
                        }
                        Label {
                            x: 60
                            width: parent.width - x
                            wrapMode: Text.Wrap
                            text: Texts.of(`Scenarios/Reward${entry.index}Description`).replace("%1", root.scenario.title ?? "")
                            color: Theme.soft
                        }
                    }
                }
                ActionButton {
                    objectName: "CloseRewards"
                    anchors.right: parent.right
                    text: Texts.of("Generic/Ok")
                    onClicked: root.manager.hideRewards()
                }
            }
        }
    }
}
