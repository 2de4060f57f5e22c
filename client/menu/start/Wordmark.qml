import QtQuick
import Ulvar.Stage

/// The game's name. Its width follows from its height.
Image {
    height: 24
    width: height * 112 / 24
    sourceSize: Qt.size(width * Theme.sharpness, height * Theme.sharpness)
    fillMode: Image.PreserveAspectFit
    source: "image://signs/wordmark/"
}
