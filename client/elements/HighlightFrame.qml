import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements

/// A frame that shows what the player can do with the item below it. It needs the same shape as that item.
Item {
    id: frame

    enum Kind {
        None,
        /// The player can choose the item, among many others: a short bar at its foot.
        Open,
        /// The game asks the player to choose this item or another one.
        Asked,
        AfterExchange,
        Conflict
    }
    property int kind: HighlightFrame.None
    property bool chosen: false
    property bool focused: false
    property int form: Plate.Box
    property real radius: Theme.corner

    readonly property int marked: Theme.onlyReads ? HighlightFrame.None : kind
    readonly property bool ringed: marked > HighlightFrame.Open

    anchors.fill: parent

    Plate {
        anchors.fill: parent
        visible: frame.ringed
        form: frame.form
        radius: frame.radius
        thickness: 2.5
        line: frame.kind === HighlightFrame.AfterExchange ? Plate.Dashed
              : frame.kind === HighlightFrame.Conflict ? Plate.Dotted : Plate.Solid
        edge: frame.kind === HighlightFrame.AfterExchange ? Theme.canExchange
              : frame.kind === HighlightFrame.Conflict ? Theme.cannot : Theme.can
        opacity: breath.value

        Pulse {
            id: breath
            running: frame.visible && frame.marked === HighlightFrame.Asked && !frame.chosen && Theme.motion > 0
        }
    }
    Rectangle {
        anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 2.5 }
        visible: frame.marked === HighlightFrame.Open
        width: Math.min(18, parent.width * 0.4)
        height: 3
        color: Theme.can
    }
    Plate {
        anchors { fill: parent; margins: -growth }
        visible: frame.chosen
        form: frame.form
        radius: frame.radius
        growth: frame.ringed ? 4 : 0
        thickness: 2
        edge: Theme.chosen
    }
    Plate {
        anchors { fill: parent; margins: -growth }
        visible: frame.focused
        form: frame.form
        radius: frame.radius
        growth: frame.ringed && frame.chosen ? 9 : 6
        thickness: 3
        edge: Theme.text
    }
}
