import QtQuick
import Ulvar.Stage

/// The frame of an empty place where something can be dropped.
Canvas {
    anchors.fill: parent
    onPaint: {
        const pen = getContext("2d");
        pen.reset();
        pen.strokeStyle = Theme.can;
        pen.lineWidth = 2;
        pen.setLineDash([4, 2.5]);
        pen.roundedRect(1, 1, width - 2, height - 2, Theme.cornerLarge, Theme.cornerLarge);
        pen.stroke();
    }
}
