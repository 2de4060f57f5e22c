import QtQuick
import QtQuick.Templates as T
import Ulvar.Stage
import Ulvar.Foundation

/// A button of a menu that leads to one of its pages:
/// `MenuTab { text: "Messages"; sign: "messages"; count: 3; current: true }`.
T.Button {
    id: tab
    property string sign
    property bool current: false
    /// How many things wait on the page, such as unread messages.
    property alias count: badge.count
    /// Whether the page has news. It is marked without a number then.
    property alias news: badge.showAlways
    /// The gamepad's button that leads to the page.
    property string hint
    /// Whether the tab stands in the narrow bar at the window's edge.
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
        // Measures the text in bold, so that the other tabs keep their places when this one becomes current.
        TextMetrics {
            id: bold
            text: tab.text
            font { family: Theme.family; pixelSize: tab.inRail ? Theme.caption : Theme.label; weight: Font.Bold }
        }
    }
    ControllerHint {
        anchors.horizontalCenter: parent.horizontalCenter
        y: tab.inRail ? -height : tab.height - height / 2 - 2
        visible: button && Theme.usesPad
        button: tab.hint
    }
    // The tab reaches to the window's edge, so there is no room for a ring outside.
    FocusRing { anchors.margins: 0; shown: tab.visualFocus }
    ClickSound {}
}
