import QtQuick

/// One of the signs in assets/signs: `Sign { name: "mine"; tint: Theme.soft }`.
Image {
    required property string name
    /// The colour that replaces white in the sign. Planets and resources have colours of their own and need none.
    property var tint
    property real size: Theme.sign
    /// Whether the sign is a building in its old style, without shaded faces.
    property bool flat: Theme.oldBuildings && !name.startsWith("planet-")
    readonly property real pixels: size * Theme.sharpness

    width: size
    height: size
    sourceSize: Qt.size(pixels, pixels)
    fillMode: Image.PreserveAspectFit
    source: name ? `image://signs/${name}/${tint ?? ""}${flat ? "/flat" : ""}` : ""
}
