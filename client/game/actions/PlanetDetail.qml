import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements
import Ulvar.Game

/// The close-up of the chosen hex. A tap closes it.
Item {
    id: root
    required property PlanetDetailPanelManager manager
    readonly property var hex: manager.hex
    readonly property real unit: sky.unit

    // Empty space has nothing to show, so it doesn't cover the final scoring.
    visible: hex.planet >= 0 || hex.pieces.length > 0

    Tweened {
        tweener: root.manager.tweener
        PanelLayout { name: "Enter"; seconds: Theme.normal / 1000 }
        PanelLayout { name: "Exit"; seconds: Theme.quick / 1000; opacity: 0 }

        MouseArea {
            objectName: "PlanetDetail"
            anchors.fill: parent
            hoverEnabled: true
            onClicked: root.manager.close()
        }
        CloseUp {
            id: sky
            anchors.fill: parent
            kind: Theme.kinds[root.hex.planet] ?? ""
            color: Theme.kindColors[root.hex.planet] ?? "transparent"
            seat: root.hex.seat
            orbitColor: root.hex.seat < 0 ? Theme.soft : Theme.kindColors[root.hex.homes[0]]
        }
        Rectangle {
            anchors.fill: parent
            color: "transparent"
            radius: Theme.cornerLarge
            border { width: Theme.thin; color: Theme.line }
        }

        Repeater {
            model: root.hex.pieces.length

            Item {
                id: piece
                required property int index
                readonly property var content: root.hex.pieces[index] ?? null
                readonly property int count: root.hex.pieces.length
                readonly property real place: index - (count - 1) / 2
                readonly property bool onGround: root.hex.planet >= 0
                /// The place of the piece along the horizon, in radians
                readonly property real angle: place * 0.238
                readonly property real space: Math.min(104 * root.unit, (root.width - 40 * root.unit) / count)

                // The foot of the piece stands on the ground.
                width: (content?.sign === "mine" ? 56 : 74) * root.unit
                height: width * (onGround ? 0.87 : 1)
                x: root.width / 2 - width / 2 + (onGround ? sky.radius * Math.sin(angle) : place * space)
                y: onGround ? sky.surface + sky.radius * (1 - Math.cos(angle)) - height + 2 * root.unit
                            : (108 + (index % 2 ? 7 : -7)) * root.unit - height / 2
                transformOrigin: onGround ? Item.Bottom : Item.Center
                rotation: onGround ? angle * 180 / Math.PI : content?.sign === "satellite" ? -14 : 0
                scale: index === root.manager.moving ? root.manager.movingSize : 1

                Building {
                    name: piece.content?.sign ?? ""
                    kind: piece.content?.kind ?? -1
                    size: piece.width
                }
            }
        }
        Row {
            id: owners
            readonly property int count: root.hex.names.length
            x: 14 * root.unit
            y: 13 * root.unit
            spacing: 20 * root.unit

            Repeater {
                model: owners.count

                Row {
                    id: owner
                    required property int index
                    spacing: 6

                    Planet {
                        anchors.verticalCenter: parent.verticalCenter
                        kind: root.hex.homes[owner.index] ?? -1
                        size: Theme.signButton
                    }
                    Label {
                        anchors.verticalCenter: parent.verticalCenter
                        width: Math.min(implicitWidth, (root.width - 2 * owners.x - (owners.count - 1) * owners.spacing)
                                                       / owners.count - Theme.signButton - owner.spacing)
                        text: root.hex.names[owner.index] ?? ""
                        elide: Text.ElideRight
                        font { pixelSize: Theme.label; weight: Font.Medium }
                    }
                }
            }
        }
    }
}
