import QtQuick
import QtQuick.Templates as T
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Game

/// The moments of the game to which people can go: the set-up, each round so far, and now.
Item {
    id: root
    required property HistoryPanelManager manager
    readonly property int stops: manager.now + 1
    readonly property int stop: manager.stop

    function nameOf(index: int): string {
        if (index === manager.now) return Texts.of("History/Now");
        return index === 0 ? Texts.of("History/SetUp") : index;
    }
    function stopAt(x: real): int {
        return Math.max(0, Math.min(stops - 1, Math.round((x - line.x) / line.width * (stops - 1))));
    }

    implicitHeight: 61

    Rectangle {
        id: line
        x: 40
        y: 16
        width: parent.width - 91
        height: 4
        radius: 2
        color: Theme.line

        Rectangle {
            width: root.stops > 1 ? parent.width * root.stop / (root.stops - 1) : 0
            height: parent.height
            radius: 2
            color: Theme.text
        }
    }
    Repeater {
        model: root.stops

        T.AbstractButton {
            id: mark
            required property int index
            readonly property bool chosen: index === root.stop

            objectName: "Stop" + index
            x: line.x + (root.stops > 1 ? line.width * index / (root.stops - 1) : 0) - width / 2
            width: Math.min(80, line.width / Math.max(1, root.stops - 1))
            height: parent.height
            focusPolicy: Qt.StrongFocus
            onClicked: root.manager.goTo(index)

            DragHandler {
                target: null
                yAxis.enabled: false
                onCentroidChanged: {
                    if (active) root.manager.goTo(root.stopAt(mark.x + centroid.position.x));
                }
            }
            Rectangle {
                anchors.horizontalCenter: parent.horizontalCenter
                y: 18 - height / 2
                width: mark.chosen ? 28 : 12
                height: width
                radius: width / 2
                color: mark.index <= root.stop ? Theme.text : Theme.panel
                border { width: mark.index <= root.stop ? 0 : 2; color: mark.hovered ? Theme.text : Theme.edgeStrong }
            }
            FocusRing { anchors.margins: 0; radius: Theme.corner; shown: mark.visualFocus }
            Label {
                anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom }
                text: root.nameOf(mark.index)
                color: mark.chosen ? Theme.text : Theme.soft
                font { pixelSize: Theme.label; weight: mark.chosen ? Font.Bold : Font.Medium }
            }
        }
    }
}
