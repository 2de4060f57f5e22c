import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Game

/// The button to the next game. It slides in from the right, above the action bar. While a large panel covers the board,
/// the button stands over the log.
Item {
    id: root
    required property GoToNextGameManager manager

    readonly property rect area: GameAreas.covered ? GameAreas.left(parent?.width ?? 0, parent?.height ?? 0)
                                                   : GameAreas.boardBesideLog(parent?.width ?? 0, parent?.height ?? 0)

    x: area.x + area.width - width - Theme.gap
    y: area.y + area.height - height - Theme.gap
    width: Math.min(implicitWidth, area.width - 2 * Theme.gap)
    implicitWidth: button.implicitWidth
    implicitHeight: button.implicitHeight

    Binding {
        target: GameAreas
        property: "nextGame"
        value: GameAreas.covered && root.manager.tweener.shown ? root.height + 2 * Theme.gap : 0
    }
    Tweened {
        tweener: root.manager.tweener
        PanelLayout { name: "Enter"; seconds: Theme.normal / 1000; easing: Theme.easeIn }
        PanelLayout { name: "EnterSmall"; seconds: Theme.normal / 1000; x: 0.2 * root.width; y: 0.2 * root.height; scale: 0.6 }
        PanelLayout { name: "Exit"; seconds: Theme.normal / 1000; easing: Theme.easeOut; x: root.width; opacity: 0 }

        ActionButton {
            id: button
            objectName: "nextGame"
            anchors.fill: parent
            leftPadding: Theme.pad
            implicitWidth: 260
            implicitHeight: Theme.touch + Theme.room
            enabled: root.manager.tweener.current !== "EnterSmall"
            onClicked: root.manager.click()

            contentItem: Row {
                spacing: Theme.pad

                Sign {
                    id: faction
                    anchors.verticalCenter: parent.verticalCenter
                    name: root.manager.sign
                    size: Theme.signHero
                }
                Column {
                    anchors.verticalCenter: parent.verticalCenter
                    width: parent.width - faction.width - arrow.width - 2 * parent.spacing

                    Label {
                        text: root.manager.title
                        color: Theme.soft
                        font.pixelSize: Theme.caption
                    }
                    Label {
                        width: parent.width
                        text: root.manager.opponents
                        elide: Text.ElideRight
                        font { pixelSize: Theme.label; weight: Font.DemiBold }
                    }
                }
                Sign {
                    id: arrow
                    anchors.verticalCenter: parent.verticalCenter
                    name: "right"
                    size: Theme.signSmall
                }
            }
        }
    }
}
