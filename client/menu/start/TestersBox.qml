import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// A message to testers that this version isn't finished: `box.tweener.start("Enter")`.
DialogBox {
    id: root
    tweener: Tweener {}
    text: Texts.of("Menu/ForTesters")
    onCancelled: tweener.start("Exit")
    buttons: ActionButton {
        text: Texts.of("Generic/Ok")
        kind: ActionButton.Commit
        onClicked: root.tweener.start("Exit")
    }
}
