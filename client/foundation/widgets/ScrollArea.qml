import QtQuick
import QtQuick.Templates as T
import Ulvar.Stage
import Ulvar.Foundation

/// What is higher than its room, with the scroll bar beside it: `ScrollArea { Column { width: parent.width } }`.
Flickable {
    id: area
    /// The room that the bar takes from the content, while there is one.
    readonly property real barWidth: contentHeight > height ? Theme.pad : 0

    contentWidth: width - barWidth
    contentHeight: contentItem.childrenRect.height
    clip: interactive
    interactive: contentHeight > height
    boundsBehavior: Flickable.StopAtBounds
    T.ScrollBar.vertical: ScrollBar {}
}
