import QtQuick
import QtQuick.Templates as T
import Ulvar.Stage
import Ulvar.Foundation

/// What is higher than its room, with the scroll bar beside it: `ScrollArea { Column { width: parent.width } }`. The bar has
/// the last 12 units to itself; to line the content up with what stands outside, the area is that much wider.
Flickable {
    id: area

    /// Scrolls so far that people see all of what has opened there, or its beginning if it is too long.
    function reveal(item: Item): void {
        const top = item.mapToItem(contentItem, 0, 0).y;
        glide.to = Math.min(top, Math.max(contentY, top + item.height - height));
        glide.restart();
    }

    contentWidth: width - Theme.pad
    contentHeight: contentItem.childrenRect.height
    // Or it would take sliders out of people's fingers, because the bar makes the content narrower than the area.
    flickableDirection: Flickable.VerticalFlick
    clip: interactive
    interactive: contentHeight > height
    boundsBehavior: Flickable.StopAtBounds
    T.ScrollBar.vertical: ScrollBar {}
    NumberAnimation { id: glide; target: area; property: "contentY"; duration: Theme.normal; easing.type: Theme.easeMove }
}
