import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Menu

/// The right column of a tournament's page, with the buttons for the next step at its foot. On phones the buttons are
/// in a bar at the foot of the page, and the column opens only when the user wants to see it.
Item {
    id: side
    required property MenuPage page
    property bool showsColumn: false
    default property alias content: body.data
    /// The text of the button that leaves or declines; empty if there is none.
    property string wayOut
    property string commit
    property bool canCommit: true
    signal went()
    signal wentOut()

    // Nothing can be pressed outside this item, so it begins where the column does: at the top of the page.
    anchors { fill: parent; topMargin: Theme.compact ? 0 : -92 }

    component WayOut: ActionButton {
        objectName: "WayOut"
        visible: text
        text: side.wayOut
        ControllerSelectable.role: ControllerSelectable.Elsewhere
        onClicked: side.wentOut()
    }
    // The way out never takes the place of this button, where somebody may press again.
    component Commit: Item {
        property alias font: button.font
        implicitWidth: button.implicitWidth
        implicitHeight: button.implicitHeight
        visible: side.commit || side.wayOut

        ActionButton {
            id: button
            objectName: "Commit"
            anchors.fill: parent
            visible: text
            text: side.commit
            kind: ActionButton.Commit
            enabled: side.canCommit
            ControllerSelectable.subject: text
            onClicked: side.went()
        }
    }

    ThinLine {
        x: 1080
        height: side.page.panel.height
        visible: !Theme.compact
    }
    Panel {
        x: column.x - Theme.room
        y: column.y - Theme.room
        width: column.width + 2 * Theme.room
        height: column.height + 2 * Theme.room
        visible: Theme.compact && side.showsColumn
        border.color: Theme.soft
    }
    Item {
        id: column
        x: Theme.compact ? parent.width - width - Theme.hair : 1112
        y: Theme.compact ? Theme.room : 34
        width: Theme.compact ? 420 : 264
        height: Theme.compact ? 456 : foot.y - Theme.room - y
        visible: !Theme.compact || side.showsColumn

        Item {
            id: body
            anchors.fill: parent
        }
    }
    Column {
        id: foot
        x: 1112
        y: parent.height - height + 8
        width: 264
        visible: !Theme.compact
        spacing: Theme.pad

        WayOut {
            width: parent.width
            height: 44
        }
        Commit {
            width: parent.width
            height: 64
            font.pixelSize: Theme.body
        }
    }

    // The bar at the foot, on phones
    Item {
        anchors { left: parent.left; right: parent.right }
        y: 500
        height: 96
        visible: Theme.compact

        ThinLine {
            x: -21
            width: side.page.panel.width
        }
        Row {
            anchors { right: parent.right; verticalCenter: parent.verticalCenter }
            spacing: Theme.pad

            WayOut {}
            Commit { width: Math.max(244, implicitWidth) }
        }
    }
}
