import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements
import Ulvar.Game

/// The banner at the top of the board. For a moment it says which round begins, or whose turn. It takes no clicks.
Item {
    id: root
    required property Banners manager
    readonly property rect area: GameAreas.board(parent?.width ?? 0, parent?.height ?? 0)

    x: area.x
    // The banner leaves the line above it free for short notices.
    y: area.y + 56
    width: area.width
    height: banner.height

    Tweened {
        tweener: root.manager.tweener
        PanelLayout { name: "Enter"; seconds: Theme.normal / 1000; easing: Theme.easeIn }
        PanelLayout { name: "Exit"; seconds: Theme.normal / 1000; easing: Theme.easeOut; y: -Theme.wide; opacity: 0 }

        Rectangle {
            id: banner
            anchors.horizontalCenter: parent.horizontalCenter
            width: words.width + 2 * Theme.wide
            height: Theme.touch + Theme.gap
            radius: height / 2
            color: Theme.text

            Row {
                id: words
                anchors.centerIn: parent
                spacing: Theme.gap

                Planet {
                    anchors.verticalCenter: parent.verticalCenter
                    visible: known
                    kind: root.manager.kind
                }
                Label {
                    objectName: "Banner"
                    anchors.verticalCenter: parent.verticalCenter
                    width: Math.min(implicitWidth, root.width / 2)
                    text: root.manager.text
                    elide: Text.ElideRight
                    color: Theme.ink
                    font { pixelSize: Theme.title; weight: Font.DemiBold }
                }
            }
        }
    }
}
