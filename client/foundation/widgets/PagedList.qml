import QtQuick
import Ulvar.Stage

/// Pages side by side, of which one is shown. A swipe leads to the next one.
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
