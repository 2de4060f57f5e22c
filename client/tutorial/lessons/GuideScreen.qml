import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Tutorial

/// The guide over the game's screen: what is said, and the pointer. While the learner reads, nothing else takes clicks.
Modal {
    id: root
    required property TutorialManager manager
    readonly property GuideDialog dialog: manager.dialog
    readonly property TutorialPointer pointer: manager.pointer

    anchors.fill: parent
    // What the learner does, he does elsewhere.
    open: dialog.tweener.shown && (dialog.blocksScreen || dialog.hasYes)
    // Whoever reads on by keys goes on, and never by chance to the button where they read.
    commitFirst: true
    // What the last step has asked for is something else in the next one.
    subject: manager.progress + dialog.paragraphs.join(" ")

    Binding { target: Theme; property: "onlyReads"; value: root.dialog.onlyReads }
    MouseArea {
        objectName: "ReadOn"
        anchors.fill: parent
        visible: root.dialog.blocksScreen
        acceptedButtons: Qt.AllButtons
        hoverEnabled: true
        // People find the way out while they read.
        containmentMask: QtObject {
            function contains(point: point): bool { return !root.manager.isOnMenuButton(point) }
        }
        onClicked: mouse => panel.goOn(mapToItem(panel, mouse.x, mouse.y))
        onWheel: wheel => wheel.accepted = true
    }

    Tweened {
        tweener: root.dialog.tweener
        PanelLayout { name: "Enter"; seconds: Theme.normal / 1000 }
        PanelLayout { name: "Exit"; seconds: Theme.quick / 1000; opacity: 0 }

        GuidePanel {
            id: panel
            objectName: "GuidePanel"
            // Below the log. While that is spoken of, over the boosters and the final scoring; small screens show another
            // log there, and a time line below.
            readonly property bool moves: root.dialog.tweener.current === "Enter" && Theme.motion > 0
            readonly property bool isBelowLog: !root.dialog.speaksOfLog || Theme.compact
            readonly property rect area: isBelowLog ? GameAreas.left(root.width, root.height) : GameAreas.right(root.width, root.height)

            dialog: root.dialog
            width: area.width
            x: area.x
            y: area.y + area.height - height - (root.dialog.speaksOfLog && Theme.compact ? GameAreas.timeLineHeight + 8 : 0)

            Behavior on x { enabled: panel.moves; NumberAnimation { duration: Theme.normal; easing.type: Theme.easeMove } }
            Binding {
                target: GameAreas
                property: "guide"
                value: root.dialog.tweener.shown && panel.isBelowLog ? panel.height + GameAreas.space : 0
            }
        }
    }

    // A triangle and the trace of its flight
    Sign {
        objectName: "pointer"
        visible: root.pointer.shown
        x: root.pointer.tip.x - width / 2
        y: root.pointer.tip.y - height
        rotation: root.pointer.angle
        transformOrigin: Item.Bottom
        name: "pointer"
        size: root.pointer.length
    }
}
