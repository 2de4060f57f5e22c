import QtQuick
import QtQuick.Window
import Ulvar.Stage

/// The game's name, as wide as its height asks for.
Image {
    readonly property real pixels: Screen.devicePixelRatio * Math.ceil(4 * Theme.zoom) / 4

    height: 24
    width: height * 112 / 24
    sourceSize: Qt.size(width * pixels, height * pixels)
    fillMode: Image.PreserveAspectFit
    source: "image://signs/wordmark/"
}
