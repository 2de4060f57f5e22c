import QtQuick
import QtQuick.Templates as T
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Game

/// The tab of a question that was put aside. It waits at the edge, and a tap brings the question's panel back.
T.AbstractButton {
    id: tab
    required property GamePanelBase panel
    property string sign: "help"
    /// The place from above, so that tabs can stand below each other.
    property int place: 0
    readonly property rect area: GameAreas.sidePanel(parent.width, parent.height)

    objectName: "back"
    x: GameAreas.swapped ? area.x - GameAreas.margin + 2 : area.x + area.width - width + GameAreas.margin - 2
    // On phones the cross of an open panel lies above the tab.
    y: area.y + (Theme.compact ? 56 : Theme.room) + place * (height + Theme.gap)
    width: 56
    height: 112
    visible: panel.aside
    focusPolicy: Qt.StrongFocus
    ControllerSelectable.role: ControllerSelectable.Elsewhere
    onClicked: panel.bringBack()

    background: Rectangle {
        radius: Theme.cornerLarge
        color: Theme.panel

        FocusRing { shown: tab.visualFocus }
        Rectangle {
            anchors.fill: parent
            radius: parent.radius
            color: "transparent"
            border { width: 3; color: Theme.can }
            opacity: breath.value

            Pulse { id: breath; running: tab.visible && Theme.motion > 0 }
        }
    }
    contentItem: Item {
        Column {
            anchors.centerIn: parent
            spacing: Theme.room

            Sign { anchors.horizontalCenter: parent.horizontalCenter; name: GameAreas.swapped ? "right" : "left"; tint: Theme.soft }
            Sign { name: tab.sign; tint: Theme.text; size: Theme.signHero }
        }
    }
}
