import QtQuick
import Ulvar.Foundation

/// A drop-down list for a value that can also change by itself. It always shows `chosen`, whatever the user has picked:
///
///     Selector { model: root.manager.orders; chosen: root.manager.order; onPicked: index => root.manager.setOrder(index) }
Dropdown {
    id: selector
    property int chosen
    signal picked(int index)

    /// Binds the list to `chosen` again. A click and new entries end that binding.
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
