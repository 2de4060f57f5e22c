import QtQuick

/// One of the signs in assets/signs: `Sign { name: "mine"; tint: Theme.soft }`.
Image {
    required property string name
    /// Takes the place of white. Leave it out for planets and resources.
    property var tint
    property real size: Theme.sign
    /// The old-style form of a building.
    property bool flat: Theme.oldBuildings && !name.startsWith("planet-")
    readonly property real pixels: size * Theme.sharpness

    width: size
    height: size
    sourceSize: Qt.size(pixels, pixels)
    fillMode: Image.PreserveAspectFit
    source: name ? `image://signs/${name}/${tint ?? ""}${flat ? "/flat" : ""}` : ""
}
