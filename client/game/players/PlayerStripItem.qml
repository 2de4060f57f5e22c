import QtQuick
import QtQuick.Templates as T
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements
import Ulvar.Game

/// A player's strip: who it is, what the player has, and what the player does. A tap opens the faction board, and a tap
/// on the name opens the profile. Phones show details that are rarely needed only in the first strip.
T.AbstractButton {
    id: root
    required property PlayerStrip strip
    property bool first: false

    readonly property var player: strip.player
    readonly property var chip: strip.chip
    readonly property bool hasFaction: player.kind >= 0
    readonly property bool small: Theme.compact && !first
    /// Whether the strip shows the faction on phones. They have room for it only while factions are being chosen.
    readonly property bool settingUp: Theme.compact && strip.settingUp
    readonly property color color: hasFaction ? Theme.kindColors[player.kind] : Theme.faint

    objectName: "Strip" + player.seat
    implicitHeight: !Theme.compact ? 168 : first ? GameAreas.firstStrip : GameAreas.smallStrip
    focusPolicy: Qt.StrongFocus
    hoverEnabled: true
    onClicked: strip.open()

    background: Panel {
        isGround: true
        border.color: root.strip.awaited ? Theme.soft : root.hovered ? Theme.edge : Theme.line
        FocusRing { shown: root.visualFocus }
    }
    contentItem: Item {
        opacity: root.player.passed ? 0.62 : 1

        Rectangle {
            x: 1
            y: Theme.compact ? 10 : 14
            width: 3
            height: parent.height - 2 * y
            visible: root.hasFaction
            color: root.color
        }
        SeatPicture {
            id: picture
            objectName: `Face${root.player.seat}`
            x: Theme.compact ? 10 : 12
            y: root.settingUp ? 11 : root.small ? 6 : Theme.compact ? 5 : 10
            size: root.settingUp ? 38 : root.small ? 32 : Theme.compact ? 42 : 40
            kind: root.player.kind
            seat: root.player.seat
            thinking: root.strip.thinking

            RotationAnimation on rotation {
                id: turn
                running: false
                from: 0
                to: 360
                duration: Theme.slow * 2
                easing.type: Theme.easeMove
            }
        }

        // Name and faction
        TextOverflowScroll {
            id: person
            readonly property Item next: chipBox.visible ? chipBox : smallChip.visible ? smallChip : score
            x: root.small && !root.settingUp ? 50 : Theme.compact ? 58 : 60
            y: (root.settingUp ? (Theme.compact ? 17 : 20) : root.small ? 21 : Theme.compact ? 16 : 22) - height / 2
            width: Math.min(implicitWidth, next.x - x - (root.small ? Theme.hair : Theme.gap))
            text: root.player.name
            font { pixelSize: Theme.readable(Theme.compact ? 18 : 17); weight: Font.DemiBold }

            TapHandler {
                // Without this policy the same tap would open the board, too.
                gesturePolicy: TapHandler.ReleaseWithinBounds
                onTapped: root.strip.openProfile()
            }
        }
        Row {
            x: person.x
            y: 40 - height / 2
            visible: !root.small || root.settingUp
            spacing: 4

            readonly property bool saysTurn: Theme.compact && root.chip.text !== ""
                                             && root.chip.tone !== PlayerStrip.Quiet

            Sign {
                anchors.verticalCenter: parent.verticalCenter
                visible: !Theme.compact && root.hasFaction
                name: root.player.factionSign
                tint: Theme.soft
                size: Theme.signMark
            }
            TextOverflowScroll {
                // On phones the row passes below the points, however wide they are.
                readonly property real end: Theme.compact ? score.x + score.width : score.x
                width: Math.min(implicitWidth, end - person.x - x - Theme.hair)
                text: parent.saysTurn ? root.chip.text : root.player.faction
                color: !parent.saysTurn ? (root.hasFaction ? Theme.soft : Theme.faint)
                       : root.chip.tone === PlayerStrip.Yours ? Theme.can : Theme.text
                font.pixelSize: Theme.compact ? Theme.caption : Math.max(12.5, Theme.smallestType)
            }
        }

        // What the player is doing
        Rectangle {
            id: chipBox
            readonly property color ink: root.chip.tone === PlayerStrip.Yours ? Theme.can
                                         : root.chip.tone === PlayerStrip.Now ? Theme.text : Theme.soft
            x: score.x - Theme.pad + 1 - width
            // The chip stands beside the name, because long names of factions need the room below.
            y: person.y + (person.height - height) / 2
            width: chipWords.width + 2 * Theme.gap + 2
            height: 22
            visible: !Theme.compact && (root.chip.text || root.chip.sign)
            radius: height / 2
            color: "transparent"
            border { width: Theme.thin; color: root.chip.tone === PlayerStrip.Quiet ? Theme.line : ink }

            Row {
                id: chipWords
                anchors.centerIn: parent
                spacing: 5

                Sign {
                    anchors.verticalCenter: parent.verticalCenter
                    visible: name
                    name: root.chip.sign
                    tint: chipBox.ink
                    size: Theme.signMark
                }
                Label {
                    visible: text
                    text: root.chip.text
                    color: chipBox.ink
                    font { pixelSize: Theme.caption; weight: Font.DemiBold }
                }
                Amounts {
                    anchors.verticalCenter: parent.verticalCenter
                    visible: parts.length > 0
                    parts: root.chip.gain
                    size: Theme.signTiny
                }
            }
        }
        Row {
            id: smallChip
            x: score.x - Theme.gap - width
            y: person.y + (person.height - height) / 2
            visible: root.small && root.chip.sign

            Sign {
                visible: root.chip.gain.length === 0
                name: root.chip.sign
                tint: root.chip.tone === PlayerStrip.Yours ? Theme.can : Theme.soft
                size: Theme.signSmall
            }
            Amounts {
                visible: parts.length > 0
                parts: root.chip.gain
                size: Theme.signSmall
            }
        }
        Amount {
            id: score
            objectName: "points"
            x: parent.width - width - (Theme.compact ? 11 : 13)
            y: (root.settingUp ? 17 : root.small ? 20 : Theme.compact ? 15 : 30) - height / 2
            sign: "points"
            number: root.strip.points
            size: root.settingUp ? 22 : root.small ? 20 : Theme.compact ? 22 : 24
            spacing: root.small ? 4 : 6
        }

        // What the player has
        Repeater {
            id: resources
            model: root.hasFaction ? ["credits", "ore", "knowledge", "qic"] : []

            Item {
                required property int index
                required property string modelData
                // Credits reach two digits, in stock and as income.
                x: 13 + (Theme.compact ? 51 * index : [0, 82, 152, 222][index])
                y: root.settingUp && root.small ? 67 : root.small ? 49 : Theme.compact ? 64 : 68

                Amount {
                    id: stock
                    objectName: modelData
                    y: -height / 2
                    sign: modelData
                    number: root.strip.stocks[index] ?? ""
                    size: root.small ? (root.settingUp ? 17 : 16) : Theme.compact ? 19 : 20
                    spacing: Theme.compact ? 3 : 4
                }
                Label {
                    x: !Theme.compact ? stock.width + 5 : 24
                    y: (Theme.compact ? 20 : 0) - height / 2
                    visible: !root.small
                    text: root.player.income[index] ?? ""
                    color: Theme.faint
                    font.pixelSize: Theme.readable(Theme.compact ? 14 : 12)
                }
            }
        }
        PowerBowls {
            id: bowls
            objectName: "power"
            x: Theme.compact ? 12 : 14
            y: root.small ? 76 - height / 2 : Theme.compact ? 96 : 92
            visible: root.hasFaction && !(root.small && root.settingUp)
            amounts: root.strip.stocks.slice(5, 8)
            income: root.small ? [] : root.player.income.slice(4)
            brainstone: root.strip.brainstone
            bowlWidth: !Theme.compact ? 50 : smallVessaformers.visible ? 46 : 61
            // In small windows the numbers need more height than the scale of the strip gives.
            bowlHeight: root.small ? Math.max(21, 1.25 * Theme.smallestType) : Theme.compact ? 30 : 24
            numbered: !root.small
            arrows: !Theme.compact
        }
        Trait {
            id: smallVessaformers
            objectName: "vessaformers"
            x: parent.width - width - 12
            y: bowls.y + (bowls.height - height) / 2
            visible: root.small && bowls.visible && number > 0
            sign: "vessaformer"
            number: root.player.vessaformers
        }
        Row {
            x: Theme.compact ? 12 : parent.width - width - 13
            y: (Theme.compact ? 149 : 104) - height / 2
            visible: root.hasFaction && !root.small
            spacing: !Theme.compact ? 10 : visibleChildren.length > 5 ? 2 : 9

            Trait { sign: "range"; number: root.player.range }
            Trait { sign: "terraform-step"; number: root.player.terraformingCost }
            Trait { visible: Theme.compact && number > 0; sign: "tech-tile"; number: root.player.tiles.length }
            Trait { visible: Theme.compact && number > 0; sign: "federation-token"; number: root.player.greenTokens; color: Theme.can }
            Trait {
                objectName: "vessaformers"
                visible: Theme.compact && number > 0
                sign: "vessaformer"
                number: root.player.vessaformers
            }
            Trait {
                objectName: "vessa"
                visible: Theme.compact && vessaTokens.any
                sign: vessaTokens.sign
                number: vessaTokens.number
            }
        }

        // The tech tiles, and at the right what lies on the player's board. Without room, each kind has a number.
        Item {
            id: things
            readonly property int pieces: root.player.vessaformers + root.player.vessaformersAway
                                          + root.player.greenTokens + root.player.spentTokens
            readonly property bool brief: 32 * root.player.tiles.length + 28 * pieces + (vessaTokens.visible ? 44 : 0) > 288

            x: 14
            y: 128
            width: parent.width - x - 13
            height: 26
            visible: !Theme.compact && root.hasFaction

            Row {
                spacing: 6
                Repeater {
                    model: things.brief ? 0 : root.player.tiles.length
                    Rectangle {
                        required property int index
                        width: 26
                        height: 26
                        radius: 4
                        color: Theme.raised
                        border { width: Theme.thin; color: Theme.edge }
                        Sign {
                            anchors.centerIn: parent
                            name: root.player.tiles[index] ?? ""
                            size: 15
                        }
                    }
                }
                Trait {
                    height: things.height
                    visible: things.brief
                    sign: "tech-tile"
                    number: root.player.tiles.length
                }
            }
            Row {
                anchors { right: parent.right; verticalCenter: parent.verticalCenter }
                spacing: things.brief ? 10 : 7

                Trait {
                    id: vessaTokens
                    readonly property bool any: number > 0 || root.strip.brainstone === PlayerStrip.BrainstoneInVessaArea
                    objectName: "vessa"
                    anchors.verticalCenter: parent.verticalCenter
                    visible: any
                    sign: root.strip.brainstone === PlayerStrip.BrainstoneInVessaArea ? "brainstone" : "power-token"
                    number: root.strip.stocks[8] ?? 0
                }
                Repeater {
                    model: things.brief ? 0 : root.player.vessaformers + root.player.vessaformersAway
                    Sign {
                        required property int index
                        objectName: "vessaformers"
                        anchors.verticalCenter: parent.verticalCenter
                        name: "vessaformer"
                        tint: index < root.player.vessaformers ? root.color : Theme.faint
                        opacity: index < root.player.vessaformers ? 1 : 0.7
                        size: 23
                    }
                }
                Repeater {
                    model: things.brief ? 0 : root.player.greenTokens + root.player.spentTokens
                    Sign {
                        required property int index
                        anchors.verticalCenter: parent.verticalCenter
                        name: "federation-token"
                        tint: index < root.player.greenTokens ? Theme.can : Theme.faint
                        size: 24
                    }
                }
                Trait {
                    anchors.verticalCenter: parent.verticalCenter
                    visible: things.brief && number > 0
                    sign: "vessaformer"
                    number: root.player.vessaformers
                }
                Trait {
                    anchors.verticalCenter: parent.verticalCenter
                    visible: things.brief && number > 0
                    sign: "federation-token"
                    color: Theme.can
                    number: root.player.greenTokens
                }
                Trait {
                    anchors.verticalCenter: parent.verticalCenter
                    visible: things.brief && number > 0
                    sign: "federation-token"
                    number: root.player.spentTokens
                }
            }
        }

        FlyingTokens {
            strip: root.strip
            placeOf: place => {
                if (place < 0) return Qt.point(score.x, score.y + 2);
                const middle = place < 5 ? null : bowls.middle(place - 5);
                const item = resources.itemAt(place);
                return middle ? Qt.point(bowls.x + middle.x - 8, bowls.y + middle.y - 8) : Qt.point(item?.x ?? 0, (item?.y ?? 0) - 8);
            }
            brainstoneAt: place => {
                const corner = bowls.brainstoneIn(place);
                // The Vessa area is shown at the right, and below the bowls where there is a line for it.
                return place !== PlayerStrip.BrainstoneInVessaArea
                        ? Qt.point(bowls.x + corner.x, bowls.y + corner.y)
                        : Qt.point(root.width - 40, root.small ? bowls.y : Theme.compact ? 142 : 134);
            }
        }
        Connections {
            target: root.strip
            function onActionTaken() { turn.restart(); }
        }
    }

    component Trait: Amount {
        size: 16
        color: Theme.soft
    }
}
