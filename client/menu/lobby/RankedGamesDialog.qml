import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Menu

DialogBox {
    id: root
    required property RankedGamesManager manager

    tweener: manager.tweener
    boxWidth: 600
    text: Texts.of("RankedGames/HowMany")
    onCancelled: manager.cancel()
    buttons: [
        ActionButton {
            objectName: "CancelRankedGames"
            text: Texts.of("Generic/Cancel")
            onClicked: root.manager.cancel()
        }
    ]
}
