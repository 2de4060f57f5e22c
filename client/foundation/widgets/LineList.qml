import QtQuick
import QtQuick.Templates as T

/// A list of lines that can only be read. The arrow keys scroll it.
ListView {
    id: list
    clip: true
    boundsBehavior: Flickable.StopAtBounds
    keyNavigationEnabled: false
    // A current line would get the focus and be scrolled into view.
    currentIndex: -1
    // No line is made ahead, because it may be gone before it comes into view.
    cacheBuffer: 0
    T.ScrollBar.vertical: ScrollBar {}

    // Left to itself, a list whose lines differ in height stops as soon as the wheel has moved it a little. A wheel that
    // turns quickly moves the list farther.
    property real goal: 0
    WheelHandler {
        enabled: list.interactive
        onWheel: event => {
            const step = -0.2 * Qt.styleHints.wheelScrollLines * event.angleDelta.y;
            const left = list.flicking ? list.goal - list.contentY : 0;
            const way = step + (left * step > 0 ? 1.25 * left : 0);
            list.goal = list.contentY + way;
            list.flick(0, -Math.sign(way) * Math.sqrt(2 * list.flickDeceleration * Math.abs(way)));
        }
    }

    function showLast() {
        // This makes the last line. Until then the list only guesses how long it is. Then it moves back over the lines
        // above, and makes those, too.
        positionViewAtIndex(count - 1, ListView.Beginning);
        positionViewAtEnd();
    }
}
