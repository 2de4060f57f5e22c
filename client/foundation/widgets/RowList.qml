import QtQuick
import QtQuick.Templates as T

/// A list of rows from which the user chooses. Rows are made only when they come into sight, and then used again.
ListView {
    clip: true
    boundsBehavior: Flickable.StopAtBounds
    reuseItems: true
    cacheBuffer: 0
    T.ScrollBar.vertical: ScrollBar {}
}
