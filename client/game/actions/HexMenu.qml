import QtQuick
import QtQuick.Templates as T
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements
import Ulvar.Game

/// The menu at the pointer, with all that can be done on a hex. It stays inside the board, and a tap outside closes it.
Modal {
    id: root
    required property ActionsDropdownViewManager manager
    readonly property rect area: GameAreas.boardBesideLog(width, height)

    /// The pointer's place as the menu measures it. The screen is scaled to fit the window.
    readonly property point place: mapFromItem(null, manager.place.x, manager.place.y)

    anchors.fill: parent
    visible: manager.shown
    open: manager.shown
    onCancelled: manager.cancel()
    // The hex now lies elsewhere.
    onAreaChanged: if (manager.shown) manager.cancel()

    MouseArea {
        anchors.fill: parent
        // The menu takes all mouse moves, so that the board below shows no tooltips.
        hoverEnabled: true
        onClicked: root.manager.cancel()
    }
    Panel {
        function inside(value: real, from: real, to: real): real { return Math.max(from, Math.min(value, to)); }

        x: inside(root.place.x, root.area.x, root.area.x + root.area.width - width)
        y: inside(root.place.y, root.area.y, root.area.y + root.area.height - height)
        width: lines.width + 12
        height: lines.height + 12
        border.color: Theme.edgeStrong

        Column {
            id: lines
            x: 6
            y: 6
            property real widest: 200
            width: widest

            Repeater {
                model: root.manager.lines.length

                T.AbstractButton {
                    id: line
                    required property int index
                    readonly property var entry: root.manager.lines[index] ?? null
                    objectName: entry?.name ?? ""
                    width: lines.width
                    implicitWidth: words.implicitWidth + (plate.visible ? plate.width + Theme.wide : 0) + 2 * Theme.pad
                    onImplicitWidthChanged: lines.widest = Math.max(lines.widest, implicitWidth)
                    implicitHeight: Theme.compact ? 56 : 48
                    focusPolicy: Qt.StrongFocus
                    hoverEnabled: true
                    onClicked: root.manager.choose(index)

                    FocusRing { shown: line.visualFocus }

                    background: Rectangle {
                        radius: Theme.corner
                        color: line.hovered ? Theme.hover : "transparent"
                    }
                    contentItem: Item {
                        Row {
                            id: words
                            x: Theme.pad
                            height: parent.height
                            spacing: Theme.pad

                            Sign {
                                anchors.verticalCenter: parent.verticalCenter
                                visible: name
                                name: line.entry?.sign ?? ""
                                tint: Theme.text
                            }
                            Label {
                                anchors.verticalCenter: parent.verticalCenter
                                text: line.entry?.text ?? ""
                                font { pixelSize: Theme.label; weight: Font.DemiBold }
                            }
                            Sign {
                                anchors.verticalCenter: parent.verticalCenter
                                visible: line.entry?.special ?? false
                                name: "special-action"
                                tint: Theme.soft
                            }
                        }
                        PricePlate {
                            id: plate
                            anchors { right: parent.right; rightMargin: Theme.pad; verticalCenter: parent.verticalCenter }
                            visible: price.length > 0
                            price: line.entry?.price ?? []
                            afterExchange: line.entry?.afterExchange ?? false
                            opacity: line.entry?.tooDear ? 0.5 : 1
                        }
                    }
                }
            }
        }
    }
}
