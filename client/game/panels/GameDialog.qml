import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Game

/// A dialog in the middle of the board: `GameDialog { panel: manager; width: 436; ... rows ... }`. Everything below the
/// dialog stays in view and can be used.
Modal {
    id: root
    required property GamePanelBase panel
    property real dialogWidth: 436
    /// Whether nothing else can be used while the dialog is open.
    property bool blocks: false
    /// Whether the dialog can be put aside, to see the whole board.
    property bool canWait: false
    /// Whether the dialog only explains what can be done. It then lies over the log, where the guide of lessons speaks,
    /// and covers nothing that the player may want to choose.
    property bool explains: false
    /// Whether the dialog covers strips of players, but not the first one. Phones have no room for it below the strips.
    readonly property bool narrow: explains && Theme.compact
    readonly property rect side: GameAreas.left(width, height)
    readonly property real foot: side.y + side.height - GameAreas.nextGame
    property alias spacing: content.spacing
    default property alias rows: content.data
    readonly property rect area: GameAreas.board(width, height)

    anchors.fill: parent
    open: panel.tweener.open
    commitFirst: true
    folded: panel.aside

    Tweened {
        tweener: root.panel.tweener
        PanelLayout { name: "Enter"; seconds: Theme.normal / 1000; easing: Theme.easeIn }
        PanelLayout { name: "Exit"; seconds: Theme.quick / 1000; easing: Theme.easeOut; y: Theme.pad; opacity: 0 }

        MouseArea {
            anchors.fill: parent
            enabled: root.blocks
            acceptedButtons: Qt.AllButtons
            hoverEnabled: root.blocks
        }
        Panel {
            objectName: "DialogArea"
            readonly property real needed: content.height + 2 * content.x - 4
            x: root.explains ? root.side.x : root.area.x + (root.area.width - width) / 2
            y: root.explains ? root.foot - height : root.area.y + (root.area.height - height) / 2
            width: root.explains ? root.side.width : root.dialogWidth
            height: root.narrow ? root.foot - GameAreas.topBetweenStrips(root.foot - needed) : needed
            border.color: Theme.edgeStrong
            visible: !root.panel.aside

            Column {
                id: content
                x: root.explains ? Theme.pad : Theme.wide
                y: (parent.height - height) / 2
                width: parent.width - 2 * x
                spacing: root.narrow ? Theme.gap : Theme.pad
            }
            ActionButton {
                objectName: "aside"
                anchors { right: parent.right; top: parent.top; margins: Theme.pad }
                visible: root.canWait
                sign: "right"
                kind: ActionButton.Aside
                ControllerSelectable.role: ControllerSelectable.Elsewhere
                onClicked: root.panel.aside = true
            }
        }
        AsideTab { panel: root.panel; place: 1 }
    }
}
