import QtQuick
import Ulvar.Foundation

/// A view that scrolls by itself, for credits and licences, until the user touches it.
///
///     AutoScroll { id: credits; contentHeight: text.height; Label { id: text } }
///     credits.startScrolling()
Flickable {
    id: view
    /// Half the time from top to bottom, in seconds.
    property real cycleTime: 30
    property real startY: 0

    property bool rolls: false
    /// How far the view has scrolled, from 0 to 1.
    property real way: 0

    function startScrolling(): void {
        rolls = false;
        contentX = 0;
        contentY = startY;
        rolls = true;
    }

    clip: true
    boundsBehavior: Flickable.StopAtBounds
    onMovementStarted: rolls = false
    onVisibleChanged: if (!visible) rolls = false
    // Rounded to whole units, so that the view isn't drawn anew before it has moved by one.
    onWayChanged: contentY = Math.round(startY + way * Math.max(0, contentHeight - height - startY))

    Connections {
        target: InputTypeHelper
        function onPressed(): void { view.rolls = false }
    }
    NumberAnimation on way {
        running: view.rolls && view.contentHeight > view.height
        from: 0
        to: 1
        duration: 2000 * view.cycleTime
        onFinished: view.rolls = false
    }
}
