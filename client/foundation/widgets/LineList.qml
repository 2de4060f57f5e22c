import QtQuick
import QtQuick.Templates as T

/// A list of lines that can only be read. The arrow keys scroll it.
ListView {
    clip: true
    boundsBehavior: Flickable.StopAtBounds
    keyNavigationEnabled: false
    // A current line would get the focus and be scrolled into view.
    currentIndex: -1
    // No line is made ahead, because it may be gone before it comes into view.
    cacheBuffer: 0
    T.ScrollBar.vertical: ScrollBar {}

    function showLast() {
        // The first call makes the last line. Until then the list only guesses how long it is.
        positionViewAtEnd();
        positionViewAtEnd();
    }
}
