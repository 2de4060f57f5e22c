import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Game

/// A dialog in the middle of the board: `GameDialog { panel: manager; width: 436; ... rows ... }`. What lies below stays in
/// view and can be used.
Modal {
    id: root
    required property GamePanelBase panel
    property real dialogWidth: 436
    /// Nothing else can be used meanwhile.
    property bool blocks: false
    /// The game waits for it. It can be put aside, to see the whole board.
    property bool isQuestion: false
    /// It only explains what can be done. So it lies over the log, where the guide of lessons speaks, and covers nothing
    /// that people may want to choose.
    property bool explains: false
    /// Phones have no room for it below the players, whom people want to see: it lies in the board's corner beside them.
    readonly property bool beside: explains && Theme.compact && !GameAreas.covered
    /// A large panel takes the board's place. Then it lies below the strip of the first player, who reads it.
    readonly property bool narrow: explains && Theme.compact && !beside
    readonly property rect side: GameAreas.left(width, height)
    property alias spacing: content.spacing
    default property alias rows: content.data
    readonly property rect area: GameAreas.board(width, height)

    anchors.fill: parent
    open: panel.tweener.shown
    commitFirst: !blocks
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
            x: root.beside ? root.area.x + (GameAreas.swapped ? root.area.width - width : 0)
               : root.explains ? root.side.x : root.area.x + (root.area.width - width) / 2
            y: root.explains ? root.side.y + root.side.height - height : root.area.y + (root.area.height - height) / 2
            width: root.beside ? 400 : root.explains ? root.side.width : root.dialogWidth
            height: content.height + 2 * content.y
            border.color: Theme.edgeStrong
            visible: !root.panel.aside

            Column {
                id: content
                x: root.explains ? Theme.pad : Theme.wide
                y: x - 2
                width: parent.width - 2 * x
                spacing: Theme.pad
            }
            ActionButton {
                objectName: "aside"
                anchors { right: parent.right; top: parent.top; margins: Theme.pad }
                visible: root.isQuestion
                sign: "right"
                kind: ActionButton.Aside
                ControllerSelectable.role: ControllerSelectable.Elsewhere
                onClicked: root.panel.aside = true
            }
        }
        AsideTab { panel: root.panel }
    }
}
