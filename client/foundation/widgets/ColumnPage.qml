import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// A page of the main menu with a column at its left, below the title if there is one. The main part lies beside both.
/// Column and main part reach to the edges of the panel.
///
///     ColumnPage {
///         tweener: root.manager.tweener
///         title: Texts.of("Menu/Messages")
///         mainHeight: 700
///         column: ListView { anchors.fill: parent }
///         Item { anchors.fill: parent }
///     }
MenuPage {
    id: page
    property alias column: columnItem.data
    default property alias main: mainItem.data
    /// The width of the column; 0 for a page without one.
    property int columnWidth: Theme.compact ? Math.round(0.303 * panel.width) : 373
    /// The height of the panel on screens that have room for it.
    required property real mainHeight

    contentHeight: mainHeight - mainItem.parent.y - margin

    Item {
        id: columnItem
        x: -page.margin
        y: page.title ? 0 : -parent.y
        width: page.columnWidth
        height: parent.height - y + page.margin
        ControllerSelectable.group: true
    }
    ThinLine {
        x: page.columnWidth - page.margin
        y: -parent.y
        visible: page.columnWidth > 0
        height: parent.height - y + page.margin
    }
    Item {
        id: mainItem
        x: page.columnWidth - page.margin + Theme.thin
        y: -parent.y
        width: page.panel.width - page.columnWidth - 2 * Theme.thin
        height: parent.height - y + page.margin
    }
}
