import QtQuick
import Ulvar.Stage
import Ulvar.Publisher

/// A picture at the edge of the screen, five times as wide as high.
Item {
    id: root
    required property BannerManager manager

    anchors.fill: parent

    WebPicture {
        anchors.horizontalCenter: parent.horizontalCenter
        y: root.manager.atTop ? 0 : parent.height - height
        width: 5 * height
        height: Math.max(parent.width, parent.height) / 8
        visible: address
        address: root.manager.picture

        TapHandler { onTapped: root.manager.showDetails() }
    }
}
