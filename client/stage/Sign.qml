import QtQuick
import QtQuick.Window

/// One of the signs in assets/signs: `Sign { name: "mine"; tint: Theme.soft }`.
Image {
    required property string name
    /// Takes the place of white. Leave it out for planets and resources.
    property var tint
    property real size: Theme.sign
    /// The old-style form of a building.
    property bool flat: false
    // It is drawn anew only now and then while somebody pulls at the window.
    readonly property real pixels: size * Screen.devicePixelRatio * Math.ceil(4 * Theme.zoom) / 4

    width: size
    height: size
    sourceSize: Qt.size(pixels, pixels)
    fillMode: Image.PreserveAspectFit
    source: name ? `image://signs/${name}/${tint ?? ""}${flat ? "/flat" : ""}` : ""
}
