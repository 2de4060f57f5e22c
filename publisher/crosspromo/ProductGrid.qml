import QtQuick
import QtQuick.Templates as T
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Publisher

/// Games as tiles in a grid. The grid scrolls when there are too many for its height.
ScrollArea {
    id: grid
    required property ProductList list
    /// The distances from the left and the upper edge to the tiles.
    property real inset: 0
    property real topInset: 0
    property real tilesWidth: width - Theme.pad
    readonly property int gap: 10
    readonly property int strip: Theme.compact ? 48 : 40
    readonly property int cell: (tilesWidth - gap * (list.columns - 1)) / list.columns
    readonly property real tilesHeight: {
        let lowest = 0;
        for (const tile of list.tiles)
            lowest = Math.max(lowest, tile.place.y + tile.place.height);
        return lowest * (cell + strip + gap) - gap;
    }
    contentHeight: list.tiles.length > 0 ? tilesHeight + 2 * topInset : 0
    T.ScrollBar.vertical: ScrollBar { topPadding: Theme.pad; bottomPadding: Theme.pad }

    Repeater {
        model: grid.list.tiles.length
        ProductTile {
            required property int index
            tile: grid.list.tiles[index] ?? tile
            opening: grid.list.view.opening === tile.id
            strip: grid.strip
            x: grid.inset + tile.place.x * (grid.cell + grid.gap)
            y: grid.topInset + tile.place.y * (grid.cell + grid.strip + grid.gap)
            width: tile.place.width * (grid.cell + grid.gap) - grid.gap
            height: tile.place.height * (grid.cell + grid.strip + grid.gap) - grid.gap
            onPictureClicked: grid.list.showDetails(index)
            onButtonClicked: grid.list.pressButton(index)
        }
    }
}
