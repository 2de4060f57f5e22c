import QtQuick
import Ulvar.Foundation
import Ulvar.Publisher

ImageViewer {
    id: root
    required property CrossPromoView manager

    Connections {
        target: root.manager
        function onScreenshotChosen(index: int): void { root.show(root.manager.product.screenshots, index); }
    }
    WebPicture {
        anchors.fill: parent
        address: root.current
    }
}
