import QtQuick
import Ulvar.Stage

/// The small, soft heading of a part of a page or panel
Label {
    color: Theme.soft
    font { pixelSize: Theme.label; weight: Font.DemiBold }
}
