import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Game

/// The frame of a panel that slides in over the right column and is as high as its content. A question can be put aside
/// to see what lies below, and waits as a tab at the edge. Every other panel has a cross.
///
///     SidePanel {
///         required property ChargePowerPanelManager manager
///         panel: manager
///         title: Texts.of("Actions/AcceptPower")
///         isQuestion: true
///         ... rows, one below the other ...
///     }
Modal {
    id: root
    required property GamePanelBase panel
    property string title
    /// The sign on the tab of a question that was put aside
    property string sign: "help"
    property bool isQuestion: false
    readonly property bool aside: panel.aside
    property alias spacing: content.spacing
    default property alias rows: content.data
    readonly property rect area: GameAreas.sidePanel(width, height)
    readonly property real away: GameAreas.outwards * (area.width + 2 * GameAreas.margin)

    anchors.fill: parent
    open: panel.tweener.open
    commitFirst: true
    folded: aside
    // The next person at this device begins anew.
    subject: heading.text

    Tweened {
        tweener: root.panel.tweener
        PanelLayout { name: "Enter"; seconds: Theme.normal / 1000; easing: Theme.easeIn }
        PanelLayout { name: "Exit"; seconds: Theme.quick / 1000; easing: Theme.easeOut; x: root.away; opacity: 0 }

        Panel {
            /// How far the panel has been put aside, from 0 to 1. Only this moves: when the window changes, the panel is in
            /// its new place at once.
            property real way: root.aside ? 1 : 0
            x: root.area.x + way * root.away
            y: root.area.y
            width: root.area.width
            height: Theme.compact ? root.area.height
                                  : Math.min(root.area.height, content.y + content.height + Theme.room + 4)
            border.color: Theme.edgeStrong
            enabled: !root.aside

            Behavior on way { NumberAnimation { duration: Theme.normal; easing.type: Theme.easeMove } }

            Label {
                id: heading
                x: Theme.room
                y: Theme.compact ? 1 : 9
                width: close.x - x
                height: Theme.touch
                // Long names and questions take two lines.
                wrapMode: Text.Wrap
                fontSizeMode: Text.Fit
                minimumPixelSize: Theme.caption
                elide: Text.ElideRight
                text: root.title
                Connections {
                    target: root.panel
                    enabled: root.isQuestion
                    function onChanged() { heading.text = root.panel.toWhom(root.title); }
                }
                font { pixelSize: Theme.title; weight: Font.DemiBold }
            }
            ActionButton {
                id: close
                objectName: root.isQuestion ? "aside" : "close"
                anchors { right: parent.right; rightMargin: Theme.gap; verticalCenter: heading.verticalCenter }
                sign: !root.isQuestion ? "close" : GameAreas.swapped ? "left" : "right"
                signSize: Theme.signButton
                ink: hovered ? Theme.text : Theme.soft
                kind: ActionButton.Aside
                ControllerSelectable.role: root.isQuestion ? ControllerSelectable.Elsewhere : ControllerSelectable.Beside
                onClicked: root.isQuestion ? root.panel.aside = true : root.panel.close()
            }
            Column {
                id: content
                x: Theme.room
                y: Theme.compact ? 57 : 59
                width: parent.width - 2 * Theme.room
                spacing: Theme.pad
            }
        }
        AsideTab { panel: root.panel; sign: root.sign }
    }
}
