import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Game

/// The description of what the player has chosen, for panels that cover the action bar, where it stands otherwise. The
/// panel's own words make room for it until the player puts it away.
Item {
    id: root
    required property ActionBarManager bar

    anchors { top: parent.top; bottom: parent.bottom }
    visible: bar.describing

    Column {
        anchors { left: parent.left; right: close.left; rightMargin: Theme.gap; verticalCenter: parent.verticalCenter }
        spacing: Theme.compact ? -Theme.hair : Theme.hair

        Label {
            width: parent.width
            text: root.bar.title
            elide: Text.ElideRight
            font { pixelSize: Theme.title; weight: Font.DemiBold }
        }
        SignText {
            objectName: "description"
            width: parent.width
            maximumLineCount: Theme.compact ? 3 : 4
            elide: Text.ElideRight
            lineHeight: Theme.compact ? 0.82 : 1
            color: Theme.soft
            text: [root.bar.text, root.bar.note].filter(part => part).join(" · ")
            font.pixelSize: Theme.compact ? Theme.label : Theme.body - 1
        }
    }
    ActionButton {
        id: close
        objectName: "CloseDescription"
        anchors { right: parent.right; verticalCenter: parent.verticalCenter }
        sign: "close"
        kind: ActionButton.Aside
        onClicked: root.bar.cancel()
    }
}
