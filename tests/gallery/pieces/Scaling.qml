import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Pieces

Page {
    id: piece

    component Dialog: MessageBox {
        text: "Pass for this round?\nAfter passing you wait for the next round."
        ActionButton { text: "Pass"; kind: ActionButton.Commit }
    }

    Section {
        title: "One dialog in several sizes"
        wide: true

        Sample { caption: "its own size"; Dialog {} }
        Sample { caption: "240 wide"; ScaleToSize { size: 240; Dialog {} } }
        Sample { caption: "60 high"; ScaleToSize { mode: ScaleToSize.Height; size: 60; Dialog {} } }
    }
    Section {
        title: "As large as there is room"
        wide: true

        Panel {
            width: parent.width
            height: Math.max(200, piece.height - 400)

            FixedSizeScaler {
                referenceResolution: Qt.size(500, 240)
                Dialog { anchors.centerIn: parent }
            }
        }
    }
}
