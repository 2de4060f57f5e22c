import QtQuick

/// A colour from a set, adapted to one widget: `UIColorPicker { id: shade; type: UIColorPicker.Panel; hueOffset: 20 }`.
QtObject {
    enum Type { None, Button, Panel, Positive, Negative, Text }
    enum Mode { Override, Multiply, Keep }

    property UIColorHolder colorHolder: UIColorHolder {}
    property int type: UIColorPicker.None
    /// How far the hue is moved on the colour wheel, in degrees.
    property real hueOffset: 0
    property real saturationMultiplier: 1
    property real valueMultiplier: 1

    /// The widget's own colour, and how it is combined with the colour from the set.
    property color baseColor: "white"
    property int colorMode: UIColorPicker.Override
    property int alphaMode: UIColorPicker.Keep

    readonly property color themeColor: {
        const set = colorHolder;
        const color = [set.basic, set.button, set.panel, set.positive, set.negative, set.text][type];
        const hue = Math.max(color.hsvHue, 0) + hueOffset / 360;
        return Qt.hsva(hue - Math.floor(hue), color.hsvSaturation * saturationMultiplier, color.hsvValue * valueMultiplier, 1);
    }
    readonly property color color: {
        const mixed = (mode, part, own) => [part, part * own, own][mode];
        return Qt.rgba(mixed(colorMode, themeColor.r, baseColor.r),
                       mixed(colorMode, themeColor.g, baseColor.g),
                       mixed(colorMode, themeColor.b, baseColor.b),
                       mixed(alphaMode, 1, baseColor.a));
    }
}
