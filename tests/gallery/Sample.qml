import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// Something with its name above: `Sample { caption: "off"; Toggle { enabled: false } }`.
Column {
    property string caption
    spacing: Theme.gap

    Label {
        visible: text
        text: parent.caption
        color: Theme.faint
        font.pixelSize: Theme.caption
    }
}
