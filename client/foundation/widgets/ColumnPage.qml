import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// A page of the main menu with a column at its left. The column lies below the page's title, if there is one, and the
/// main part beside both; each reaches to the panel's edges.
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
    /// 0 for no column.
    property int columnWidth: Theme.compact ? Math.round(0.303 * panel.width) : 373
    /// So high is the panel where there is room.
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
