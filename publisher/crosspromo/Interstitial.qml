import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Publisher

/// A dialog with some of the publisher's games. The user can close it after a few seconds.
DialogBox {
    id: root
    required property InterstitialManager manager
    readonly property real inside: boxWidth - 2 * Theme.wide

    tweener: manager.tweener
    text: Texts.of("Menu/More games")
    boxWidth: 1056
    onCancelled: manager.close()
    buttons: ActionButton {
        objectName: "CloseInterstitial"
        enabled: root.manager.secondsLeft === 0
        width: 112
        text: enabled ? Texts.of("Publisher/Close") : Texts.of("Publisher/CloseIn").arg(root.manager.secondsLeft)
        onClicked: root.manager.close()
    }

    ProductGrid {
        width: parent.width + Theme.pad
        height: root.manager.loading ? cell + strip : Math.min(tilesHeight, root.height - 240)
        list: root.manager
        tilesWidth: root.inside

        WaitingOrbit {
            anchors.centerIn: parent
            visible: root.manager.loading
        }
    }
}
