import QtQuick
import QtQuick.Templates as T
import Ulvar.Stage
import Ulvar.Foundation

/// A view with a scroll bar for content that is higher than the view: `ScrollArea { Column { width: parent.width } }`.
/// The scroll bar takes the last 12 units, so the view is made that much wider than the items above and below it.
Flickable {
    id: area

    /// Scrolls until the whole item can be seen, or its beginning if it is too high.
    function reveal(item: Item): void {
        const top = item.mapToItem(contentItem, 0, 0).y;
        glide.to = Math.min(top, Math.max(contentY, top + item.height - height));
        glide.restart();
    }

    contentWidth: width - Theme.pad
    contentHeight: contentItem.childrenRect.height
    // Without this, a drag on a slider would scroll the view, because its content is narrower than the view.
    flickableDirection: Flickable.VerticalFlick
    clip: interactive
    interactive: contentHeight > height
    boundsBehavior: Flickable.StopAtBounds
    T.ScrollBar.vertical: ScrollBar {}
    NumberAnimation { id: glide; target: area; property: "contentY"; duration: Theme.normal; easing.type: Theme.easeMove }
}
