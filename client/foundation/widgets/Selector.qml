import QtQuick
import Ulvar.Foundation

/// A drop-down list for what others can change too. It shows what holds, whatever people pick:
///
///     Selector { model: root.manager.orders; chosen: root.manager.order; onPicked: index => root.manager.setOrder(index) }
Dropdown {
    id: selector
    property int chosen
    signal picked(int index)

    /// Clicks and new entries take the place of what it was bound to.
    function follow(): void {
        currentIndex = Qt.binding(() => selector.chosen);
    }

    currentIndex: chosen
    onActivated: index => {
        picked(index);
        follow();
    }
    onModelChanged: follow()
}
