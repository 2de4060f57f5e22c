import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Tutorial

/// The guide over the game's screen: the panel and the pointer. While the learner reads, nothing else takes keys or
/// clicks.
Modal {
    id: root
    required property TutorialManager manager
    readonly property GuideDialog dialog: manager.dialog
    readonly property TutorialPointer pointer: manager.pointer

    anchors.fill: parent
    // A task is done elsewhere on the screen, so the guide doesn't take the keys then.
    open: dialog.tweener.open && (dialog.blocksScreen || dialog.hasYes)
    onCancelled: manager.openMenu()
    // Who leaves the lesson has no use for its menu.
    onScreenLeft: {}
    // The focus of the keyboard begins on the button to go on, so that no other button is pressed by chance.
    commitFirst: true
    // With each step and each text the focus begins anew.
    subject: manager.progress + dialog.paragraphs.join(" ")

    Binding { target: Theme; property: "onlyReads"; value: root.dialog.onlyReads }
    MouseArea {
        objectName: "ReadOn"
        anchors.fill: parent
        visible: root.dialog.blocksScreen
        acceptedButtons: Qt.AllButtons
        hoverEnabled: true
        // The menu's button and the cross of a panel over it take clicks, so that the learner can leave while reading.
        containmentMask: QtObject {
            function contains(point: point): bool { return !root.manager.isOnWayOut(point) }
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
            // The panel lies below the log. While the guide speaks of the log, it lies over the boosters and the final
            // scoring. On small screens it stays where it is, above the time line.
            readonly property bool moves: root.dialog.tweener.current === "Enter" && Theme.motion > 0
            readonly property bool isBelowLog: !root.dialog.speaksOfLog || Theme.compact
            readonly property rect area: isBelowLog ? GameAreas.left(root.width, root.height) : GameAreas.right(root.width, root.height)
            readonly property real foot: area.y + area.height
                                         - (root.dialog.speaksOfLog && Theme.compact ? GameAreas.timeLineHeight + 8 : 0)

            dialog: root.dialog
            // Over the boosters and the final scoring, the panel leaves the shared actions above it whole.
            Binding on leastHeight { when: !panel.isBelowLog; value: 312 }
            width: area.width
            height: Theme.compact ? foot - GameAreas.topBetweenStrips(foot - implicitHeight) : implicitHeight
            x: area.x
            y: foot - height

            Behavior on x { enabled: panel.moves; NumberAnimation { duration: Theme.normal; easing.type: Theme.easeMove } }
            Binding {
                target: GameAreas
                property: "guide"
                value: root.dialog.tweener.shown && panel.isBelowLog ? panel.height + GameAreas.space : 0
            }
        }
    }

    // The pointer: a triangle and the trace of its flight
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
