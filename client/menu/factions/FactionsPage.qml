import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements
import Ulvar.Menu

MenuPage {
    id: root
    required property FactionInfoManager manager
    readonly property int faction: manager.faction
    readonly property int home: Math.floor(faction / 2)
    readonly property var profile: Factions.profile(faction)
    readonly property real rightX: Theme.compact ? 366 : 456
    /// On phones the faction's description is as wide as the page allows.
    readonly property real stretch: Theme.compact ? Math.max(1, (panel.width - 2 * margin - rightX) / 648) : 1

    readonly property real ratingsY: cards.y + cards.height + (Theme.compact ? 66 : 94)

    tweener: manager.tweener
    title: Texts.of("Factions/Pages")
    contentHeight: 524
    hasBack: true
    onBack: manager.back()

    component Soft: Label {
        color: Theme.soft
        font.pixelSize: Theme.label
    }

    // The seven home planets
    PlanetRing {
        x: (Theme.compact ? 160 : 197) - width / 2
        y: (Theme.compact ? 176 : 193) - height / 2
        radius: Theme.compact ? 122 : 150
        planetSize: Theme.compact ? 42 : 49
        selected: root.home
        onPicked: kind => root.manager.selectPlanet(kind)

        Sign {
            anchors.centerIn: parent
            name: root.profile.sign
            tint: Theme.text
            size: Theme.compact ? 64 : 84
        }
    }
    Soft {
        x: (Theme.compact ? 160 : 197) - width / 2
        y: (Theme.compact ? 400 : 424) - height / 2
        text: Texts.of("Factions/TwoLiveThere").arg(Texts.of("Factions/On" + ["Terra", "Oxide", "Volcanic", "Desert", "Swamp", "Titanium", "Ice"][root.home]))
    }
    Row {
        y: Theme.compact ? 426 : 449
        spacing: Theme.pad

        Repeater {
            id: pair
            model: 2

            ActionButton {
                required property int index
                readonly property int its: 2 * root.home + index
                readonly property var profile: Factions.profile(its)
                objectName: `Faction${its}`
                // The wider name takes some of the other button's room.
                readonly property real room: Theme.compact ? 154 : 191
                width: Math.max(implicitWidth, Math.min(room, 2 * room - (pair.itemAt(1 - index)?.implicitWidth ?? 0)))
                height: 56
                text: profile.name
                sign: profile.sign
                signSize: Theme.sign
                leftPadding: Theme.gap
                font.pixelSize: Theme.compact ? Theme.label : Theme.body
                current: its === root.faction
                ink: current ? Theme.text : Theme.soft
                onClicked: root.manager.selectFaction(its)
            }
        }
    }
    ThinLine {
        x: root.rightX - (Theme.compact ? 22 : 30)
        y: Theme.compact ? -85 : -92
        height: root.panel.height
    }

    // The chosen faction
    Label {
        x: root.rightX
        y: (Theme.compact ? -44 : -46) - height / 2
        text: root.profile.name
        font { pixelSize: Theme.display; weight: Font.Light }
    }
    Soft {
        x: root.rightX
        y: (Theme.compact ? 8 : 14) - height / 2
        text: Texts.of("Factions/Start")
        font.weight: Font.DemiBold
    }

    component Holding: Column {
        property string caption
        default property alias content: row.data
        y: Theme.compact ? 26 : 38
        spacing: Theme.compact ? 6 : 8

        Row {
            id: row
            height: 34
            spacing: Theme.gap
        }
        Soft {
            text: parent.caption
            font.pixelSize: Theme.compact ? Theme.caption : Theme.readable(13)
        }
    }
    Repeater {
        model: ["credits", "ore", "knowledge", "qic"]

        Holding {
            id: holding
            required property int index
            required property string modelData
            readonly property int income: root.profile.income[index] ?? 0
            x: root.rightX + (Theme.compact ? [0, 98, 182, 303][index] : 112 * index) * root.stretch
            caption: Texts.of("Factions/Holds" + ["Credits", "Ore", "Knowledge", "Qic"][index])

            Amount {
                anchors.verticalCenter: parent.verticalCenter
                sign: holding.modelData
                number: root.profile.resources[holding.index] ?? 0
                size: Theme.signLarge + 2
                spacing: Theme.gap
            }
            // The income of each round
            Label {
                y: 4
                visible: holding.income > 0
                text: "+" + holding.income
                color: Theme.soft
                font.pixelSize: Theme.label
            }
        }
    }
    Holding {
        x: root.rightX + (Theme.compact ? 391 : 448) * root.stretch
        caption: Texts.of("Factions/HoldsPower")

        // The first two power bowls. No faction starts with power in the third one.
        Repeater {
            model: 2

            Rectangle {
                id: bowl
                required property int index
                width: Theme.compact ? 72 : 86
                height: 34
                radius: height / 2
                color: index === 0 ? "transparent" : Qt.alpha(Theme.power, 0.24)
                border { width: Theme.thin; color: Qt.alpha(Theme.power, index === 0 ? 0.5 : 0.7) }

                Label {
                    x: 14
                    anchors.verticalCenter: parent.verticalCenter
                    text: bowl.index === 0 ? "I" : "II"
                    color: Theme.soft
                    font.pixelSize: Theme.caption
                }
                Label {
                    id: more
                    anchors { right: parent.right; rightMargin: 7; top: parent.top; topMargin: 3 }
                    visible: (root.profile.powerIncome[bowl.index] ?? 0) > 0
                    text: "+" + (root.profile.powerIncome[bowl.index] ?? 0)
                    color: Theme.soft
                    font.pixelSize: Theme.caption
                }
                Label {
                    anchors { right: more.visible ? more.left : parent.right; rightMargin: more.visible ? 2 : 15; verticalCenter: parent.verticalCenter }
                    text: root.profile.bowls[bowl.index] ?? 0
                    font { pixelSize: Theme.body; weight: Font.Bold }
                }
                Sign {
                    anchors { horizontalCenter: parent.right; horizontalCenterOffset: -5; verticalCenter: parent.top; verticalCenterOffset: 3 }
                    visible: root.profile.brainstone === bowl.index
                    name: "brainstone"
                    size: Theme.signSmall
                }
            }
        }
    }
    Holding {
        x: root.rightX + (Theme.compact ? 551 : 676) * root.stretch
        caption: Texts.of(Theme.compact ? "Factions/FirstStepShort" : root.profile.research < 0 ? "Factions/NoFirstStep" : root.profile.vessaformers > 0 ? "Factions/FirstStepAndVessaformer" : "Factions/FirstStep")

        Sign {
            anchors.verticalCenter: parent.verticalCenter
            visible: root.profile.research >= 0
            name: ["track-terraforming", "track-navigation", "track-intelligence", "track-vessa-project", "track-economy", "track-science"][root.profile.research] ?? ""
            tint: Theme.text
            size: Theme.signLarge
        }
        Label {
            anchors.verticalCenter: parent.verticalCenter
            visible: !Theme.compact || root.profile.research < 0
            text: root.profile.research < 0 ? "–" : Texts.of("Research/" + ["Terraforming", "Navigation", "Intelligence", "VessaProject", "Economy", "Science"][root.profile.research])
            font.weight: Font.DemiBold
        }
        Sign {
            anchors.verticalCenter: parent.verticalCenter
            visible: root.profile.vessaformers > 0
            name: "vessaformer"
            tint: Theme.text
            size: Theme.signLarge
        }
    }

    // What only this faction can do
    Grid {
        id: cards
        x: root.rightX
        y: Theme.compact ? 100 : 137
        columns: Theme.compact ? 1 : 2
        spacing: Theme.compact ? 10 : Theme.room

        Repeater {
            model: 2

            Rectangle {
                id: card
                required property int index
                width: Theme.compact ? 648 * root.stretch : 453
                height: Theme.compact ? Math.max(114, words.height + 2 * words.y) : 156
                radius: Theme.cornerLarge
                color: Theme.raised
                border { width: Theme.thin; color: Theme.line }

                Rectangle {
                    x: 20
                    y: 24
                    width: 52
                    height: 52
                    radius: 26
                    color: Theme.hover
                    Sign {
                        anchors.centerIn: parent
                        name: card.index === 0 ? root.profile.abilitySign : "planetary-institute"
                        tint: Theme.text
                        size: Theme.signHero
                    }
                }
                Column {
                    id: words
                    x: 91
                    y: Theme.compact ? 14 : 20
                    width: parent.width - x - Theme.pad
                    spacing: 6

                    Soft { text: Texts.of(card.index === 0 ? "Factions/Ability" : "Factions/Institute") }
                    Label {
                        width: parent.width
                        text: card.index === 0 ? root.profile.ability : root.profile.institute
                        wrapMode: Text.Wrap
                    }
                }
            }
        }
    }

    // How the faction plays
    Soft {
        x: root.rightX
        y: cards.y + cards.height + (Theme.compact ? 32 : 58) - height / 2
        text: Texts.of("Factions/HowItPlays")
        font.weight: Font.DemiBold
    }
    Repeater {
        model: ["Economy", "Science", "Expansion"]

        Item {
            id: rating
            required property int index
            required property string modelData
            x: root.rightX
            y: root.ratingsY + 36 * index

            Label {
                y: -height / 2
                text: Texts.of("Factions/" + rating.modelData)
                font.pixelSize: Theme.label
            }
            RatingBar {
                x: (Theme.compact ? 110 : 104) * root.stretch
                y: -height / 2
                partWidth: Theme.compact ? 30 : 40
                value: [root.profile.economy, root.profile.science, root.profile.expansion][rating.index]
                ink: rating.index === 2 ? Factions.colors[root.profile.expandsBy] : Theme.text
            }
        }
    }
    Repeater {
        model: ["ExpandsBy", "Complexity", "BestWith"]

        Item {
            id: trait
            required property int index
            required property string modelData
            x: root.rightX + (Theme.compact ? 296 : 388) * root.stretch
            y: root.ratingsY + 36 * index

            Soft { y: -height / 2; text: Texts.of("Factions/" + trait.modelData) }
            Row {
                x: (Theme.compact ? 176 : 140) * root.stretch
                y: -height / 2
                visible: trait.index < 2
                spacing: 6

                Sign {
                    anchors.verticalCenter: parent.verticalCenter
                    visible: trait.index === 0 && name
                    name: root.profile.expandsBySign
                    tint: Theme.text
                    size: Theme.signSmall
                }
                Label {
                    text: Texts.of(trait.index === 0 ? "Factions/ExpandsBy" + root.profile.expandsBy : "Factions/" + root.profile.complexity)
                    color: Factions.colors[trait.index === 0 ? root.profile.expandsBy : root.profile.complexity]
                    font { pixelSize: Theme.label; weight: Font.DemiBold }
                }
            }
            Row {
                x: (Theme.compact ? 176 : 140) * root.stretch
                y: -height / 2
                visible: trait.index === 2
                spacing: 6

                Repeater {
                    model: [2, 3, 4]
                    Rectangle {
                        required property int modelData
                        readonly property bool suits: root.profile.bestWith.includes(modelData)
                        width: 28
                        height: 28
                        radius: 14
                        color: suits ? Theme.text : "transparent"
                        border { width: suits ? 0 : Theme.thin; color: Theme.line }
                        Label {
                            anchors.centerIn: parent
                            text: parent.modelData
                            color: parent.suits ? Theme.ink : Theme.faint
                            font { pixelSize: Theme.label; weight: Font.DemiBold }
                        }
                    }
                }
            }
        }
    }
}
