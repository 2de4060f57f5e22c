import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Game

/// White labels on the parts of the screen. A click anywhere closes them.
Modal {
    id: root
    objectName: "InfoLabels"
    required property InfoLayer manager
    readonly property rect board: GameAreas.board(width, height)

    anchors.fill: parent
    // While a guide shows the labels, keys and clicks are for the guide, or for the menu's button.
    open: manager.tweener.open && !Theme.onlyReads
    enabled: !Theme.onlyReads
    onCancelled: manager.close()

    component Plate: Rectangle {
        property alias text: words.text
        width: words.width + 2 * Theme.room
        height: Theme.touch - 8
        radius: height / 2
        color: Theme.text

        Label {
            id: words
            anchors.centerIn: parent
            color: Theme.ink
            font { pixelSize: Theme.label; weight: Font.DemiBold }
        }
    }

    Tweened {
        tweener: root.manager.tweener
        PanelLayout { name: "Enter"; seconds: Theme.normal / 1000 }
        PanelLayout { name: "Exit"; seconds: Theme.quick / 1000; opacity: 0 }

        Veil {
            anchors.fill: parent
        }
        MouseArea {
            anchors.fill: parent
            onClicked: root.manager.close()
        }
        Repeater {
            model: root.manager.labels.length

            Plate {
                required property int index
                readonly property var entry: root.manager.labels[index] ?? null
                x: Math.max(Theme.gap, Math.min(root.width - width - Theme.gap, (entry?.center.x ?? 0) - width / 2))
                y: (entry?.center.y ?? 0) - height / 2
                text: entry?.text ?? ""
            }
        }
        ActionButton {
            x: root.board.x + Theme.pad + 56
            y: root.board.y + root.board.height - height - Theme.pad
            text: Texts.of("InfoLayer/ResetHints")
            onClicked: root.manager.resetHints()
        }
    }
}
