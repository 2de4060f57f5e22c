import QtQuick
import QtQuick.Templates as T
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements
import Ulvar.Game

/// The panel for choosing a faction. Later it shows all there is to know about one.
LargePanel {
    id: root
    required property FactionSelectorManager manager
    readonly property var profile: Factions.profile(manager.faction)
    readonly property int home: Math.floor(manager.faction / 2)
    readonly property color color: Theme.kindColors[home]
    readonly property real rightX: Theme.compact ? 416 : 451

    panel: manager
    title: manager.onlyInfo ? profile.name
           : manager.asked ? manager.toWhom(Texts.of(manager.question)) : Texts.of("Factions/Pages")
    corner: ActionButton {
        objectName: "BackToBoard"
        visible: root.manager.onlyInfo
        sign: "left"
        text: Texts.of("Factions/BackToBoard")
        kind: ActionButton.Aside
        onClicked: root.manager.backToBoard()
    }

    component Soft: Label {
        color: Theme.soft
        font.pixelSize: Theme.label
    }

    PlanetRing {
        id: ring
        x: (Theme.compact ? 192 : 207) - width / 2
        y: (Theme.compact ? 170 : 263) - height / 2
        radius: Theme.compact ? 134 : 159
        planetSize: Theme.compact ? 46 : 52
        selected: root.home
        free: root.manager.onlyInfo ? [] : root.manager.free
        seats: root.manager.onlyInfo ? [] : root.manager.seats
        names: root.manager.onlyInfo ? [] : root.manager.names
        alone: root.manager.onlyInfo
        enabled: !root.manager.onlyInfo
        onPicked: kind => root.manager.selectPlanet(kind)

        Column {
            anchors { centerIn: parent; verticalCenterOffset: Theme.compact ? 4 : 8 }
            spacing: 2

            Sign {
                anchors.horizontalCenter: parent.horizontalCenter
                name: root.profile.sign
                tint: Theme.text
                size: Theme.compact ? 30 : 38
            }
            Label {
                anchors.horizontalCenter: parent.horizontalCenter
                text: root.profile.name
                font { pixelSize: Theme.compact ? 30 : 34; weight: Font.Light }
                fontSizeMode: Text.HorizontalFit
                width: Math.min(implicitWidth, 2 * ring.radius - 1.6 * ring.planetSize)
            }
            Soft {
                anchors.horizontalCenter: parent.horizontalCenter
                visible: !Theme.compact
                text: Texts.of("Factions/From" + ["Terra", "Oxide", "Volcanic", "Desert", "Swamp", "Titanium", "Ice"][root.home])
            }
        }
    }
    Row {
        x: Theme.compact ? 8 : 19
        y: Theme.compact ? 374 : 497
        visible: !root.manager.onlyInfo
        spacing: 8

        Repeater {
            model: 2

            ActionButton {
                required property int index
                readonly property int faction: 2 * root.home + index
                readonly property var its: Factions.profile(faction)
                objectName: "Faction" + faction
                // A long name makes the button wider.
                width: Math.max(Theme.compact ? 180 : 184, implicitWidth)
                height: Theme.compact ? 56 : 48
                leftPadding: Theme.compact ? Theme.gap : Theme.room
                text: its.name
                sign: its.sign
                current: faction === root.manager.faction
                ink: current ? Theme.text : Theme.soft
                onClicked: root.manager.selectFaction(faction)
            }
        }
    }

    // The abilities of the faction. Where the type is large beside the window, the longest ones scroll.
    ScrollArea {
        readonly property int faction: root.manager.faction
        x: root.rightX
        width: parent.width - x + Theme.pad
        height: Theme.compact ? 234 : 245
        onFactionChanged: contentY = 0

        Column {
            width: parent.width
            topPadding: Theme.compact ? 6 : 23

            Repeater {
                model: 2

                Item {
                    required property int index
                    width: parent.width
                    height: index === 1 ? words.height : Math.max(Theme.compact ? 110 : 124, words.height + Theme.gap)

                    Rectangle {
                        width: Theme.compact ? 52 : 56
                        height: width
                        radius: width / 2
                        color: Theme.ink
                        border { width: 1; color: root.color }
                        Sign {
                            anchors.centerIn: parent
                            name: index === 0 ? root.profile.abilitySign : "planetary-institute"
                            tint: root.color
                            size: Theme.compact ? 26 : 30
                        }
                    }
                    Column {
                        id: words
                        x: Theme.compact ? 68 : 74
                        width: parent.width - x
                        spacing: 4

                        Soft { text: Texts.of(index === 0 ? "Factions/Ability" : "Factions/WithInstitute") }
                        Label {
                            width: parent.width
                            text: index === 0 ? root.profile.ability : root.profile.institute
                            wrapMode: Text.Wrap
                            lineHeight: 1.06
                        }
                    }
                }
            }
        }
    }
    ThinLine { x: root.rightX; y: Theme.compact ? 234 : 245; width: parent.width - x }

    // What the faction starts with
    Soft {
        x: root.rightX
        y: (Theme.compact ? 255 : 272) - height / 2
        text: Texts.of("Factions/YouStartWith")
    }
    Repeater {
        model: ["credits", "ore", "knowledge", "qic"]

        Row {
            required property int index
            required property string modelData
            x: root.rightX + (Theme.compact ? 100 : 106) * index
            y: (Theme.compact ? 290 : 310) - height / 2
            spacing: 8

            Amount {
                sign: modelData
                number: root.profile.resources[index] ?? ""
                size: 24
                spacing: 8
            }
            Label {
                anchors.verticalCenter: parent.verticalCenter
                visible: (root.profile.income[index] ?? 0) > 0
                text: "+" + (root.profile.income[index] ?? 0)
                color: Theme.faint
                font.pixelSize: Theme.readable(14)
            }
        }
    }
    PowerBowls {
        x: parent.width - width
        y: (Theme.compact ? 290 : 310) - height / 2
        amounts: root.profile.bowls
        income: root.profile.powerIncome.map(amount => amount > 0 ? "+" + amount : "")
        brainstone: root.profile.brainstone
        bowlWidth: Theme.compact ? 56 : 62
        bowlHeight: Theme.compact ? 28 : 30
    }
    Row {
        id: firstSteps
        x: root.rightX
        y: Theme.compact ? 313 : 356 - height / 2
        spacing: 8
        Sign { name: "research"; tint: Theme.soft; size: Theme.signSmall + 2; anchors.verticalCenter: parent.verticalCenter }
        Soft {
            // Small phones need a second line.
            width: Math.min(implicitWidth, firstSteps.parent.width - root.rightX - 26)
            text: root.profile.firstSteps
            wrapMode: Text.Wrap
        }
    }
    ThinLine { id: lineBelow; x: root.rightX; y: Theme.compact ? Math.max(347, firstSteps.y + firstSteps.height + 5) : 391; width: parent.width - x }

    // How the faction plays
    Repeater {
        model: [["Economy", root.profile.economy], ["Science", root.profile.science], ["Expansion", root.profile.expansion]]

        Item {
            required property int index
            required property var modelData
            x: root.rightX
            y: Theme.compact ? lineBelow.y + 22 + 29 * index : 425 + 36 * index

            Soft { y: -height / 2; text: Texts.of("Factions/" + modelData[0]) }
            RatingBar { x: Theme.compact ? 178 : 196; y: -height / 2; value: modelData[1]; ink: index === 2 ? Factions.colors[root.profile.expandsBy] : Theme.text }
        }
    }
    Repeater {
        model: ["Complexity", "ExpandsBy", "BestWith"]

        Item {
            required property int index
            required property string modelData
            x: root.rightX + (Theme.compact ? 290 : 330)
            y: Theme.compact ? lineBelow.y + 22 + 29 * index : 425 + 36 * index
            width: parent.width - x

            Soft { y: -height / 2; text: Texts.of("Factions/" + modelData) }
            Label {
                anchors.right: parent.right
                y: -height / 2
                visible: index < 2
                text: Texts.of(index === 0 ? "Factions/" + root.profile.complexity : "Factions/ExpandsBy" + root.profile.expandsBy)
                color: Factions.colors[index === 0 ? root.profile.complexity : root.profile.expandsBy]
                font { pixelSize: Theme.label; weight: Font.DemiBold }
            }
            Row {
                anchors.right: parent.right
                visible: index === 2
                spacing: 12
                Repeater {
                    model: [2, 3, 4]
                    Label {
                        required property int modelData
                        y: -height / 2
                        text: modelData
                        color: root.profile.bestWith.includes(modelData) ? Theme.text : Theme.edge
                        font { pixelSize: Theme.label; weight: Font.DemiBold }
                    }
                }
            }
        }
    }

    // The board of the faction
    ThinLine {
        y: 567
        width: parent.width
        visible: !Theme.compact
    }
    T.AbstractButton {
        id: board
        objectName: "ViewBoard"
        y: 583
        width: parent.width
        height: places.height
        visible: !Theme.compact
        enabled: !root.manager.onlyInfo
        focusPolicy: Qt.StrongFocus
        onClicked: root.manager.viewBoard()

        FocusRing { shown: board.visualFocus }

        BuildingPlaces {
            id: places
            width: parent.width
            kind: root.home
            buildings: Theme.compact ? [] : Factions.buildings(root.manager.faction)
        }
    }
    ActionButton {
        id: buildings
        objectName: "Buildings"
        x: root.rightX
        y: 475
        width: parent.width - x
        height: 60
        visible: Theme.compact
        onClicked: root.manager.onlyInfo ? root.manager.backToBoard() : root.manager.viewBoard()

        Row {
            anchors.centerIn: parent
            spacing: 18
            Repeater {
                model: ["mine", "trading-station", "research-lab", "planetary-institute", "academy"]
                Sign {
                    required property string modelData
                    anchors.verticalCenter: parent.verticalCenter
                    name: modelData
                    tint: root.color
                    size: 22
                }
            }
            Label {
                text: Texts.of("Factions/Buildings")
                font { pixelSize: Theme.body; weight: Font.DemiBold }
            }
        }
    }
}
