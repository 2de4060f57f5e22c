import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// A button of a panel: larger than others, because answers leave by it.
ActionButton {
    implicitHeight: Theme.compact ? 60 : 48
    leftPadding: Theme.wide - 4
    rightPadding: leftPadding
}
