import QtQuick
import QtQuick.Templates as T
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Pieces

/// The pieces by name on the left, the chosen one beside them.
Item {
    id: gallery
    property string piece: "Buttons"

    anchors.fill: parent

    DesktopViewManager { id: desktopView }
    QualityManager { id: quality }

    Panel {
        id: list
        width: 240
        height: parent.height
        radius: 0

        Sign {
            id: title
            x: Theme.wide
            y: Theme.wide
            name: "wordmark"
            size: 96
            height: Theme.wide
        }
        ListView {
            id: names
            anchors { fill: parent; margins: Theme.pad; topMargin: title.height + 2 * Theme.wide; bottomMargin: settings.height + Theme.wide }
            clip: true
            boundsBehavior: Flickable.StopAtBounds
            model: PieceList.names
            delegate: T.ItemDelegate {
                id: entry
                required property string modelData
                readonly property bool current: modelData === gallery.piece

                width: names.width
                implicitHeight: Theme.touch
                // "DragAndDrop" reads "Drag and drop".
                text: modelData.replace(/\B[A-Z]/g, capital => " " + capital.toLowerCase())
                onClicked: gallery.piece = modelData
                contentItem: DropdownEntry {
                    text: entry.text
                    mark: entry.current ? "right" : ""
                }
                background: Rectangle {
                    radius: Theme.corner
                    color: entry.current || entry.hovered ? Theme.hover : Theme.panel
                    border { width: entry.visualFocus ? 2 : 0; color: Theme.text }
                }
            }
        }
        Column {
            id: settings
            anchors { left: parent.left; right: parent.right; bottom: parent.bottom; margins: Theme.wide; bottomMargin: Theme.pad }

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
            Toggle {
                width: parent.width
                text: "Decoration"
                checked: quality.qualitySetting
                onClicked: quality.qualitySetting = checked
            }
            Label {
                text: `${Math.round(gallery.width)} x ${Math.round(gallery.height)} at ${Math.round(100 * Theme.zoom)} %`
                color: Theme.faint
                font.pixelSize: Theme.caption
            }
        }
    }
    Loader {
        anchors { left: list.right; right: parent.right; top: parent.top; bottom: parent.bottom }
        clip: true
        source: `pieces/${gallery.piece}.qml`
    }
}
