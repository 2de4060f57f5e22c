import QtQuick
import QtQuick.Templates as T
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements
import Ulvar.Game

/// Everything that a player has. A tap on a thing explains it in the action bar.
LargePanel {
    id: root
    required property FactionBoardPanelManager manager
    readonly property var board: manager.board
    readonly property var player: board.player
    readonly property bool hasFaction: player.kind >= 0
    /// The player's strip at the edge of the screen. The numbers on this board move together with those on the strip.
    readonly property PlayerStrip strip: manager.strip
    readonly property var stocks: strip?.stocks ?? board.stocks
    readonly property int brainstone: strip?.brainstone ?? board.brainstone
    readonly property color color: hasFaction ? Theme.kindColors[player.kind] : Theme.faint
    /// Changes each time the panel opens, and with each player. The page then begins at its top.
    readonly property string opened: `${panel.tweener.current} ${player.seat}`

    onOpenedChanged: scroll.contentY = 0

    panel: manager
    corner: ActionButton {
        objectName: "FactionInfo"
        visible: root.hasFaction
        sign: root.manager.preview ? "left" : "info"
        kind: ActionButton.Aside
        onClicked: root.manager.showInfo()
    }

    component Soft: Label {
        color: Theme.soft
        font.pixelSize: Theme.label
    }
    component Fact: Row {
        id: fact
        property string sign
        property string text
        visible: text
        spacing: 7
        Sign {
            anchors.verticalCenter: parent.verticalCenter
            name: fact.sign
            tint: Theme.soft
            size: Theme.signSmall
        }
        Soft { text: fact.text }
    }

    // The player, and the resources in stock. This part stays in place while the page scrolls.
    Item {
        id: head
        z: 1
        width: parent.width
        height: 69
        visible: root.hasFaction

        SeatPicture {
            y: -2
            size: 52
            kind: root.player.kind
            seat: root.player.seat
        }
        Label {
            x: 66
            y: 13 - height / 2
            width: 0.19 * head.width - x - Theme.pad
            elide: Text.ElideRight
            fontSizeMode: Text.HorizontalFit
            minimumPixelSize: Theme.label
            text: root.player.name
            font { pixelSize: Theme.title; weight: Font.DemiBold }
        }
        Fact {
            x: 66
            y: 37 - height / 2
            transformOrigin: Item.Left
            // Makes a long name smaller, so that it ends before the resources.
            scale: Math.min(1, (0.19 * head.width - x - Theme.pad) / Math.max(1, width))
            sign: root.player.factionSign
            text: root.player.faction
        }
        Repeater {
            id: resources
            model: 4
            Row {
                required property int index
                x: 0.19 * head.width + 0.0925 * head.width * index
                y: 19 - height / 2
                spacing: 7
                Amount {
                    sign: ["credits", "ore", "knowledge", "qic"][index]
                    number: root.stocks[index] ?? ""
                    size: 26
                    spacing: 6
                }
                Label {
                    anchors.verticalCenter: parent.verticalCenter
                    text: root.player.income[index] ?? ""
                    color: Theme.faint
                    font.pixelSize: Theme.readable(14)
                }
            }
        }
        PowerBowls {
            id: bowls
            x: 0.56 * head.width
            y: 21 - height / 2
            amounts: root.stocks.slice(5, 8)
            brainstone: root.brainstone
            bowlWidth: Theme.compact ? 50 : 62
            bowlHeight: 30
        }
        Column {
            x: bowls.x + bowls.width + 10
            y: 21 - height / 2
            Amount { visible: root.board.powerIncome > 0; sign: "power-gain"; number: "+" + root.board.powerIncome; numberFirst: true; size: 16; color: Theme.faint }
            Amount { visible: root.board.tokenIncome > 0; sign: "power-token"; number: "+" + root.board.tokenIncome; numberFirst: true; size: 16; color: Theme.faint }
            // The Vessa area
            Row {
                visible: (root.stocks[8] ?? 0) > 0 || root.brainstone === PlayerStrip.BrainstoneInVessaArea
                spacing: 3
                Sign { name: "planet-vessa"; size: Theme.signTiny; anchors.verticalCenter: parent.verticalCenter }
                Sign { visible: root.brainstone === PlayerStrip.BrainstoneInVessaArea; name: "brainstone"; size: Theme.signTiny; anchors.verticalCenter: parent.verticalCenter }
                Amount { sign: "power-token"; number: root.stocks[8] ?? ""; size: Theme.signSmall; color: Theme.soft }
            }
        }
        Amount {
            id: score
            x: head.width - width - (Theme.compact ? 116 : 86)
            y: 13 - height / 2
            sign: "points"
            number: root.strip?.points ?? root.board.points
            size: 30
            spacing: 10
        }
        FlyingTokens {
            strip: root.strip
            placeOf: place => {
                if (place < 0) return Qt.point(score.x, score.y + 7);
                const middle = place < 5 ? null : bowls.middle(place - 5);
                const item = resources.itemAt(place);
                return middle ? Qt.point(bowls.x + middle.x - 8, bowls.y + middle.y - 8) : Qt.point((item?.x ?? 0) + 5, (item?.y ?? 0) + 5);
            }
            brainstoneAt: place => {
                // The Vessa area stands beside the last bowl.
                const isBeside = place === PlayerStrip.BrainstoneInVessaArea;
                const corner = bowls.brainstoneIn(isBeside ? 2 : place);
                return Qt.point(bowls.x + corner.x + (isBeside ? 34 : 0), bowls.y + corner.y + (isBeside ? 14 : 0));
            }
        }
        ThinLine { y: 69; width: parent.width }
    }

    ScrollArea {
        id: scroll
        // The margins leave room for frames around things at the edges.
        anchors { fill: parent; topMargin: head.height + Theme.thin; leftMargin: -Theme.pad; rightMargin: -Theme.pad; bottomMargin: -Theme.hair }
        contentHeight: page.y + page.height + Theme.hair

        Item {
            id: page
            x: Theme.pad
            y: -head.height
            width: parent.width - Theme.pad
            height: abilities.y + abilities.height + (root.board.boosters.length + root.board.tiles.length > 0 ? 165 : 0)
            visible: root.hasFaction

            BuildingPlaces {
                y: 89
                width: page.width
                kind: root.player.kind
                buildings: root.board.buildings
                powers: root.board.powers
            }
            ThinLine { y: 237; width: parent.width }

            // Research, Vessaformers, federation tokens
            Soft { y: 264 - height / 2; text: Texts.of("Factions/Research") }
            Row {
                y: 285
                spacing: 8
                Repeater {
                    model: ["terraforming", "navigation", "intelligence", "vessa-project", "economy", "science"]
                    Rectangle {
                        required property int index
                        required property string modelData
                        width: Theme.compact ? 74 : 82
                        height: 40
                        radius: Theme.hair
                        color: Theme.raised
                        border { width: Theme.thin; color: Theme.line }
                        Amount {
                            anchors.centerIn: parent
                            sign: "track-" + modelData
                            number: root.board.research[index] ?? ""
                            size: 20
                            spacing: 10
                        }
                    }
                }
            }
            Row {
                y: 347 - height / 2
                spacing: 18
                Fact { sign: "range"; text: Texts.of("Factions/Range").arg(root.player.range) }
                Fact { sign: "terraform-step"; text: Texts.of("Factions/StepCost").arg(root.player.terraformingCost) }
                Fact { sign: "power-token"; text: root.board.projectCost > 0 ? Texts.of("Factions/ProjectCost").arg(root.board.projectCost) : "" }
            }
            Row {
                y: 381 - height / 2
                spacing: 18
                Amounts {
                    objectName: "Steps"
                    anchors.verticalCenter: parent.verticalCenter
                    parts: root.board.steps
                    size: 17
                    spacing: Theme.gap
                    color: Theme.soft
                }
                Fact { sign: "satellite"; text: Texts.of("Factions/SatellitesLeft").arg(root.board.satellitesLeft) }
                Fact { sign: "space-station"; text: root.board.stationsLeft < 0 ? "" : Texts.of("Factions/StationsLeft").arg(root.board.stationsLeft) }
            }
            Soft { x: 0.527 * page.width; y: 264 - height / 2; text: Texts.of("Factions/Vessaformers") }
            Column {
                x: 0.527 * page.width
                y: 291
                spacing: 6
                Row {
                    visible: root.player.vessaformers > 0
                    spacing: 8
                    Repeater {
                        model: root.player.vessaformers
                        Sign { name: "vessaformer"; tint: root.color; size: 28 }
                    }
                }
                Row {
                    visible: root.player.vessaformersAway > 0
                    spacing: 12
                    Sign { name: "vessaformer"; tint: root.color; size: 28; opacity: 0.5 }
                    Soft {
                        anchors.verticalCenter: parent.verticalCenter
                        text: Texts.of("Factions/VessaformersAway") + (root.player.vessaformersAway > 1 ? ` (${root.player.vessaformersAway})` : "")
                    }
                }
                Soft {
                    visible: root.player.vessaformers + root.player.vessaformersAway === 0
                    text: Texts.of("Factions/VessaformersNone")
                }
            }
            Soft {
                x: 0.69 * page.width
                y: 264 - height / 2
                visible: root.board.tokens.length > 0
                text: Texts.of("Factions/FederationTokens")
            }
            Row {
                id: tokens
                x: 0.69 * page.width
                y: 286
                // Many tokens lie closer together, so that they fit into the row.
                spacing: Math.min(13, (page.width - x - 79 * root.board.tokens.length) / Math.max(1, root.board.tokens.length - 1))
                Repeater {
                    model: root.board.tokens.length
                    FederationToken {
                        required property int index
                        readonly property var thing: root.board.tokens[index] ?? null
                        objectName: thing?.name ?? ""
                        size: 90
                        token: thing?.id ?? -1
                        green: thing?.green ?? false
                        chosen: root.manager.chosen === objectName
                        highlight: thing?.asked ? HighlightFrame.Asked : HighlightFrame.None
                        onClicked: root.manager.choose(objectName)
                    }
                }
            }
            ThinLine { y: 403; width: parent.width }

            // The abilities of the faction, as high as the longest text needs
            Row {
                id: abilities
                y: 423
                height: Math.max(112, ...Array.from({ length: cards.count }, (_, i) => cards.itemAt(i)?.implicitHeight ?? 0))
                spacing: 8
                Repeater {
                    id: cards
                    model: root.board.abilities.length
                    Piece {
                        id: card
                        required property int index
                        readonly property var thing: root.board.abilities[index] ?? null
                        objectName: thing?.name ?? ""
                        implicitHeight: words.y + words.height + Theme.pad
                        width: (page.width - 16) / 3
                        height: parent.height
                        edge: Theme.line
                        chosen: root.manager.chosen === objectName
                        highlight: thing?.open ? HighlightFrame.Open : HighlightFrame.None
                        usedBy: thing?.used ? root.player.kind : -1
                        onClicked: root.manager.choose(objectName)

                        Sign {
                            x: 14
                            y: 13
                            name: card.thing?.sign ?? ""
                            tint: root.color
                            size: 24
                            opacity: card.thing?.active ? 1 : 0.5
                        }
                        Label {
                            x: 48
                            y: 25 - height / 2
                            text: card.thing?.title ?? ""
                            font { pixelSize: Theme.label; weight: Font.DemiBold }
                        }
                        Soft {
                            id: words
                            x: 15
                            y: 45
                            width: parent.width - 30
                            text: card.thing?.text ?? ""
                            wrapMode: Text.Wrap
                            opacity: card.thing?.active ? 1 : 0.7
                        }
                    }
                }
            }

            // The round booster and the tech tiles
            Soft { y: abilities.y + abilities.height + 37 - height / 2; visible: root.board.boosters.length > 0; text: Texts.of("Factions/RoundBooster") }
            Repeater {
                model: root.board.boosters.length
                Booster {
                    required property int index
                    readonly property var thing: root.board.boosters[index] ?? null
                    objectName: thing?.name ?? ""
                    y: abilities.y + abilities.height + 58
                    width: 216
                    height: 104
                    booster: thing?.id ?? -1
                    chosen: root.manager.chosen === objectName
                    highlight: thing?.open ? HighlightFrame.Open : HighlightFrame.None
                    usedBy: thing?.used ? root.player.kind : -1
                    onClicked: root.manager.choose(objectName)
                }
            }
            Soft { x: 248; y: abilities.y + abilities.height + 37 - height / 2; visible: root.board.tiles.length > 0; text: Texts.of("Factions/TechTiles") }
            Row {
                x: 248
                y: abilities.y + abilities.height + 58
                spacing: Math.min(14, (page.width - x - 104 * root.board.tiles.length) / Math.max(1, root.board.tiles.length - 1))
                Repeater {
                    model: root.board.tiles.length
                    TechTile {
                        required property int index
                        readonly property var thing: root.board.tiles[index] ?? null
                        objectName: thing?.name ?? ""
                        size: 104
                        tile: thing?.id ?? -1
                        advanced: thing?.advanced ?? false
                        effect: thing?.effect ?? []
                        chosen: root.manager.chosen === objectName
                        highlight: thing?.asked ? HighlightFrame.Asked : thing?.open ? HighlightFrame.Open : HighlightFrame.None
                        usedBy: thing?.used ? root.player.kind : -1
                        onClicked: root.manager.choose(objectName)
                    }
                }
            }
        }
    }
}
