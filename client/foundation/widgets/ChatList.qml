import QtQuick
import QtQuick.Templates as T

/// The lines of a chat, the newest at the foot. The list stays there while lines come and wrap anew, and when it gets
/// smaller, unless the user has scrolled up to read.
LineList {
    id: list
    property bool follows: true

    function follow() {
        verticalLayoutDirection === ListView.BottomToTop ? positionViewAtBeginning() : showLast();
        // A list that was still moving has stopped above the newest line.
        follows = true;
    }
    function stay() {
        if (follows)
            follow();
    }

    objectName: "ChatLines"
    onCountChanged: Qt.callLater(stay)
    onContentHeightChanged: Qt.callLater(stay)
    onHeightChanged: Qt.callLater(stay)
    onMovementStarted: follows = false
    onMovementEnded: follows = atYEnd
    T.ScrollBar.vertical: ScrollBar {
        onPressedChanged: list.follows = !pressed && list.atYEnd
    }
}
