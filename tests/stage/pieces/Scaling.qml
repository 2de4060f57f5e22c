import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// The same dialog at its own size, at given sizes, and as large as there is room.
Item {
    component Dialog: MessageBox {
        text: "Pass for this round?\nAfter passing you wait for the next round."
        ActionButton { text: "Pass"; kind: ActionButton.Commit }
    }

    Row {
        id: sizes
        padding: Theme.wide
        spacing: Theme.wide

        Dialog {}
        ScaleToSize { size: 240; Dialog {} }
        ScaleToSize { mode: ScaleToSize.Height; size: 60; Dialog {} }
    }
    Item {
        anchors { fill: parent; topMargin: sizes.height }

        FixedSizeScaler {
            referenceResolution: Qt.size(500, 300)
            Dialog { anchors.centerIn: parent }
        }
    }
}
