import QtQuick
import QtQuick.Templates as T
import Ulvar.Stage
import Ulvar.Foundation

/// One of the places of a menu: `MenuTab { text: "Messages"; sign: "messages"; count: 3; current: true }`.
T.Button {
    id: tab
    property string sign
    property bool current: false
    /// How many things wait there.
    property alias count: badge.count
    /// Something new is there, whatever its number.
    property alias news: badge.showAlways
    /// The controller's button that leads here.
    property string hint
    /// Among others on a rail at the window's edge.
    property bool inRail: false

    readonly property color ink: !enabled ? Theme.faint : current || hovered || visualFocus ? Theme.text : Theme.soft

    implicitWidth: inRail ? Math.max(95, Math.round(5.3 * Theme.caption)) : Math.max(64, implicitContentWidth + Theme.gap)
    implicitHeight: inRail ? 64 : 88
    focusPolicy: Qt.StrongFocus
    ControllerSelectable.chosen: current
    hoverEnabled: true
    opacity: enabled ? 1 : 0.6

    contentItem: Item {
        implicitWidth: bold.width

        Sign {
            id: picture
            anchors { horizontalCenter: parent.horizontalCenter; top: parent.top; topMargin: tab.inRail ? 6 : 18 }
            name: tab.sign
            tint: tab.ink
            size: Theme.compact ? 28 : Theme.signLarge

            Badge {
                id: badge
                anchors { left: parent.horizontalCenter; leftMargin: 9; top: parent.top; topMargin: -5 }
                showCounter: count > 0
            }
        }
        Label {
            anchors { horizontalCenter: parent.horizontalCenter; top: picture.bottom; topMargin: tab.inRail ? 6 : 7 }
            width: Math.min(implicitWidth, parent.width)
            text: tab.text
            color: tab.ink
            elide: Text.ElideRight
            font { pixelSize: tab.inRail ? Theme.caption : Theme.label; weight: tab.current ? Font.Bold : Font.Medium }
        }
        // So that the neighbours stay where they are when another one becomes current.
        TextMetrics {
            id: bold
            text: tab.text
            font { family: Theme.family; pixelSize: tab.inRail ? Theme.caption : Theme.label; weight: Font.Bold }
        }
    }
    ControllerHint {
        anchors.horizontalCenter: parent.horizontalCenter
        y: tab.inRail ? -height : tab.height - height / 2 - 2
        visible: button && !InputTypeHelper.pointerActive
        button: tab.hint
    }
    // It reaches to the window's edge.
    FocusRing { anchors.margins: 0; shown: tab.visualFocus }
    ClickSound {}
}
