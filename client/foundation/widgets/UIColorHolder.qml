import QtQuick
import Ulvar.Stage

/// A set of colours for `UIColorPicker`.
QtObject {
    property color basic: Theme.floor
    property color button: Theme.raised
    property color panel: Theme.panel
    property color text: Theme.text
    property color positive: Theme.can
    property color negative: Theme.cannot
}
