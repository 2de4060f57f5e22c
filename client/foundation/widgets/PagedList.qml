import QtQuick
import Ulvar.Stage

/// Pages beside each other, of which one is shown. A swipe goes to the next; let go slowly, it rests at the nearest.
///
///     PagedList {
///         model: pictures
///         delegate: Image { width: ListView.view.width; ... }
///     }
ListView {
    orientation: ListView.Horizontal
    snapMode: ListView.SnapOneItem
    highlightRangeMode: ListView.StrictlyEnforceRange
    highlightMoveDuration: Theme.normal
    boundsBehavior: Flickable.StopAtBounds
    clip: true
}
