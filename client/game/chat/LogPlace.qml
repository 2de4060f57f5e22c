import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// The frame of the chat and of the notes, in the place of the log. On phones it covers the right column.
Panel {
    id: root
    /// What lies in the frame: "Chat" or "Notes"
    required property string subject
    readonly property rect area: Theme.compact ? GameAreas.sidePanel(parent.width, parent.height)
                                               : GameAreas.log(parent.width, parent.height)
    signal closed

    x: area.x
    y: area.y
    width: area.width
    height: area.height
    border.color: Theme.edge

    Heading {
        x: Theme.pad
        height: Theme.touch
        text: Texts.of(root.subject + "/Title")
    }
    ActionButton {
        objectName: "close" + root.subject
        anchors.right: parent.right
        sign: "close"
        kind: ActionButton.Aside
        onClicked: root.closed()
    }
}
