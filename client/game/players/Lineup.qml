import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements
import Ulvar.Game

/// Who plays, in the middle of the board. Nothing can be chosen there yet.
Item {
    id: root
    required property LineupManager manager
    readonly property rect area: GameAreas.board(parent?.width ?? 0, parent?.height ?? 0)

    x: area.x
    y: area.y
    width: area.width
    height: area.height

    Tweened {
        tweener: root.manager.tweener
        PanelLayout { name: "Enter"; seconds: Theme.normal / 1000; easing: Theme.easeIn }
        PanelLayout { name: "Exit"; seconds: Theme.normal / 1000; easing: Theme.easeOut; opacity: 0 }

        Panel {
            anchors.centerIn: parent
            width: players.width + 2 * Theme.wide
            height: players.height + 2 * Theme.wide
            border.color: Theme.edgeStrong

            Row {
                id: players
                anchors.centerIn: parent
                spacing: Theme.wide

                Repeater {
                    model: root.manager.players

                    Column {
                        id: player
                        required property var modelData
                        width: Theme.compact ? 128 : 168
                        spacing: Theme.pad

                        Avatar {
                            anchors.horizontalCenter: parent.horizontalCenter
                            elements: player.modelData.avatarElements
                            rank: player.modelData.avatarRank
                            own: player.modelData.own
                            size: Theme.compact ? 80 : 120
                        }
                        Label {
                            width: parent.width
                            horizontalAlignment: Text.AlignHCenter
                            text: player.modelData.name
                            elide: Text.ElideRight
                            maximumLineCount: 1
                            font { pixelSize: Theme.title; weight: Font.DemiBold }
                        }
                    }
                }
            }
        }
    }
}
