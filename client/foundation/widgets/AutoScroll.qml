import QtQuick
import Ulvar.Foundation

/// A view that scrolls by itself, for credits and licences, until people take over.
///
///     AutoScroll { id: credits; contentHeight: text.height; Label { id: text } }
///     credits.startScrolling()
Flickable {
    id: view
    /// Half the seconds from top to bottom.
    property real cycleTime: 30
    property real startY: 0

    function startScrolling(): void {
        contentX = 0;
        contentY = startY;
        scrolling.restart();
    }

    clip: true
    boundsBehavior: Flickable.StopAtBounds
    onMovementStarted: scrolling.stop()
    onVisibleChanged: if (!visible) scrolling.stop()
    Keys.onPressed: event => {
        scrolling.stop();
        event.accepted = false;
    }

    NumberAnimation {
        id: scrolling
        target: view
        property: "contentY"
        to: Math.max(0, view.contentHeight - view.height)
        duration: 2000 * view.cycleTime
    }
}
