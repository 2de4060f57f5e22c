import QtQuick
import Ulvar.Stage

/// A piece with several sections, beside and below each other as the window has room.
Flickable {
    id: page
    default property alias sections: flow.data

    anchors.fill: parent
    contentHeight: flow.height
    interactive: contentHeight > height
    boundsBehavior: Flickable.StopAtBounds

    Flow {
        id: flow
        width: page.width
        padding: Theme.wide
        spacing: 2 * Theme.wide
    }
}
