import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements

/// A player's board: a place for each building, with its price above and its income below it.
///
///     BuildingPlaces { width: parent.width; buildings: Factions.buildings(faction); kind: 0 }
Row {
    id: board
    property var buildings: []
    /// The kind of the player's home planet, whose colour the buildings have.
    property int kind: -1
    /// The power values of the kinds of buildings in a federation, where they differ from the usual ones.
    property var powers: []

    readonly property real space: 4
    readonly property var widths: [46, 46, 46, 96, 62]
    readonly property real taken: {
        let sum = 0;
        for (let i = 0; i < groups.made; i++)
            sum += groups.itemAt(i)?.width ?? 0;
        return sum;
    }

    spacing: Math.max(Theme.hair, (width - taken) / Math.max(1, buildings.length - 1))

    Repeater {
        id: groups
        property int made: 0
        onItemAdded: made++
        onItemRemoved: made--
        model: board.buildings.length

        Column {
            id: group
            required property int index
            readonly property var building: board.buildings[index] ?? null
            readonly property int kind: building?.kind ?? 0
            objectName: "Buildings" + kind

            Column {
                objectName: "price"

                Row {
                    height: Math.max(18, Theme.caption + 3)
                    spacing: 6
                    Label {
                        text: group.building?.title ?? ""
                        color: Theme.soft
                        font.pixelSize: Theme.caption + (Theme.compact ? 0 : 0.5)
                    }
                    Amount {
                        visible: number !== ""
                        sign: "power"
                        number: board.powers[group.kind] ?? ""
                        size: 14
                    }
                }
                Item {
                    width: price.width
                    height: 27
                    Amounts {
                        id: price
                        y: 11 - height / 2
                        parts: group.building?.price ?? []
                        size: 14
                        spacing: 8
                    }
                }
            }
            // The income that needs no building, at the end of the price's line
            Item {
                Amount {
                    id: base
                    readonly property var income: group.building?.base[0]
                    x: places.width - width
                    y: places.y - 16 - height / 2
                    sign: income?.sign ?? ""
                    number: income ? "+" + (income.number || 1) : ""
                    size: 14
                    numberFirst: true
                }
            }
            Row {
                id: places
                spacing: board.space

                Repeater {
                    model: group.building?.places.length ?? 0

                    Rectangle {
                        id: place
                        required property int index
                        readonly property var here: group.building?.places[index] ?? null
                        readonly property bool built: here?.built ?? false
                        readonly property color tint: built && board.kind >= 0 ? Theme.kindColors[board.kind] : Theme.faint

                        objectName: "Place" + index
                        width: Math.max(board.widths[group.kind], group.kind === 3 ? price.width + base.width + 6 : 0)
                        height: 74
                        radius: Theme.hair
                        color: built ? Qt.tint(Theme.panel, Qt.alpha(tint, 0.14)) : Theme.raised
                        border { width: Theme.thin; color: built ? tint : Theme.line }

                        Sign {
                            objectName: "building"
                            anchors { horizontalCenter: parent.horizontalCenter; top: parent.top; topMargin: group.kind === 3 ? 9 : 13 }
                            name: group.building?.signs[place.index] ?? group.building?.signs[0] ?? ""
                            tint: place.tint
                            size: group.kind === 3 ? 34 : 26
                        }
                        Amounts {
                            id: income
                            anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 12 }
                            parts: place.here?.income ?? []
                            size: 14
                            spacing: 4
                            opacity: place.built ? 1 : 0.5
                            scale: Math.min(1, (place.width - 4) / Math.max(1, width))
                        }
                        Label {
                            anchors { horizontalCenter: parent.horizontalCenter; verticalCenter: parent.bottom; verticalCenterOffset: -19 }
                            visible: income.parts.length === 0
                            text: "–"
                            color: Theme.faint
                            font.pixelSize: Theme.caption
                        }
                    }
                }
            }
        }
    }
}
