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

    function showLast() {
        // This makes the last line. Until then the list only guesses how long it is. Then it moves back over the lines
        // above, and makes those, too.
        positionViewAtIndex(count - 1, ListView.Beginning);
        positionViewAtEnd();
    }
}
