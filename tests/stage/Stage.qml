import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Pieces

/// The pieces by name on the left, the chosen one beside them.
Item {
    id: stage
    property string piece: PieceList.names[0]

    anchors.fill: parent

    DesktopViewManager { id: desktopView }

    Panel {
        id: list
        width: 240
        height: parent.height
        radius: 0

        ListView {
            anchors { fill: parent; margins: Theme.pad; bottomMargin: settings.height + Theme.wide }
            clip: true
            spacing: Theme.hair
            model: PieceList.names
            delegate: ActionButton {
                required property string modelData
                width: ListView.view.width
                text: modelData
                kind: modelData === stage.piece ? ActionButton.Choice : ActionButton.Aside
                onClicked: stage.piece = modelData
            }
        }
        Column {
            id: settings
            anchors { left: parent.left; right: parent.right; bottom: parent.bottom; margins: Theme.pad }
            spacing: Theme.hair

            Toggle {
                width: parent.width
                text: "Desktop"
                checked: desktopView.desktopViewEnabled
                onClicked: desktopView.toggleClicked(checked)
            }
            Toggle {
                width: parent.width
                text: "Motion"
                checked: Theme.motion > 0
                onClicked: Theme.motion = checked ? 1 : 0
            }
        }
    }
    Loader {
        anchors { left: list.right; right: parent.right; top: parent.top; bottom: parent.bottom }
        source: `pieces/${stage.piece}.qml`
    }
}
