import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements
import Ulvar.Menu

/// A running game in the list. A click opens it.
Pressable {
    id: entry
    property var game: ({})
    /// Whether the entry is the first one of the list. Only a first invitation has a highlighted button.
    property bool isFirst: false
    /// Whether a game controller's buttons press the buttons of this entry.
    property bool steered: false
    signal acted()
    signal answered(bool accept)

    readonly property var players: game.players ?? []
    readonly property real playersStart: Theme.compact ? 400 : 374
    readonly property real playerWidth: Math.min(187, (width - leftInset - playersStart - buttons.width - 2 * Theme.room) / Math.max(1, players.length))

    readonly property var facts: game.facts ?? []
    /// On phones a clock and the round need a line each.
    readonly property bool stacked: Theme.compact && (game.clock ?? "") !== ""
    /// A game that belongs to a tournament is indented.
    leftInset: game.nested ? 24 : 0
    leftPadding: leftInset

    objectName: `Game${game.id}`
    implicitHeight: Theme.compact ? 112 : 100
    ControllerSelectable.role: game.focused ? ControllerSelectable.Asked : ControllerSelectable.Offered

    component RowButton: ActionButton {
        /// What the button says. Phones show only its sign.
        property string word
        property string button: "B"

        text: Theme.compact ? "" : word
        Accessible.name: word
        height: Theme.touch + Theme.hair
        leftPadding: text ? 20 : 0
        onRaised: true

        ControllerHint {
            anchors { horizontalCenter: parent.horizontalCenter; verticalCenter: parent.top }
            visible: entry.steered
            button: parent.button
        }
    }

    /// A button that ends the game or takes it off the list.
    component EndButton: RowButton {
        sign: text ? "" : "close"
        ink: Theme.soft
        kind: ActionButton.Aside
        onClicked: entry.acted()
    }

    background: Rectangle {
        radius: Theme.cornerLarge
        color: entry.hovered && entry.game.action !== "answer" ? Theme.hover : Theme.raised
        // The frame marks the game to which the user was led.
        border { width: entry.game.focused ? 2 : Theme.thin; color: entry.game.focused ? Theme.chosen : Theme.line }
        FocusRing { anchors.margins: 0; shown: entry.visualFocus }
    }

    contentItem: Item {
        Minimap {
            x: Theme.compact ? 24 : 22
            anchors.verticalCenter: parent.verticalCenter
            width: Theme.compact ? 118 : 112
            height: Theme.compact ? 90 : 80
            visible: entry.game.action !== "answer" && entry.facts.length === 0
            board: entry.game.board
            colors: Theme.kindColors
            ground: entry.hovered ? Theme.line : Theme.hover
        }
        Sign {
            x: Theme.compact ? 63 : 58
            anchors.verticalCenter: parent.verticalCenter
            visible: entry.game.action === "answer" || entry.facts.length > 0
            name: entry.facts.length > 0 ? "trophy" : "sector"
            tint: Theme.edge
            size: 40
        }
        Column {
            x: Theme.compact ? 158 : 165
            anchors.verticalCenter: parent.verticalCenter
            width: entry.playersStart - x - Theme.pad
            spacing: Theme.compact ? 6 : 4

            Label {
                width: parent.width
                text: entry.game.title ?? ""
                color: Theme[entry.game.tone ?? "text"]
                elide: Text.ElideRight
                font { pixelSize: Theme.readable(Theme.compact ? 18 : 16); weight: Font.DemiBold }
            }
            Row {
                spacing: 6

                Repeater {
                    model: entry.game.stars ?? 0
                    Sign { name: "star"; tint: Theme.points; size: Theme.signSmall }
                }
                Sign {
                    anchors.verticalCenter: parent.verticalCenter
                    visible: time.visible
                    name: "timer"
                    tint: Theme.text
                    size: Theme.signTiny
                }
                Label {
                    id: time
                    visible: text
                    text: entry.game.clock ?? ""
                    font { pixelSize: Theme.label; weight: Font.DemiBold }
                }
                Label {
                    visible: time.visible && detail.text
                    text: "·"
                    color: Theme.soft
                    font.pixelSize: Theme.label
                }
                Label {
                    id: detail
                    text: entry.stacked ? "" : entry.game.detail ?? ""
                    color: Theme.soft
                    font.pixelSize: Theme.label
                }
            }
            Label {
                visible: text
                text: (entry.stacked ? entry.game.detail : entry.game.saved) ?? ""
                color: Theme.faint
                font.pixelSize: Theme.compact ? Theme.caption : Theme.label - 1
            }
        }
        Repeater {
            model: entry.facts

            Label {
                required property int index
                required property string modelData
                x: entry.playersStart + [80, 250, 370][index]
                anchors.verticalCenter: parent.verticalCenter
                text: modelData
                color: index === 1 ? Theme.text : Theme.soft
                font { pixelSize: Theme.readable(Theme.compact ? 16 : 15); weight: Font.Medium }
            }
        }
        Repeater {
            model: entry.players.length

            Item {
                id: seat
                required property int index
                readonly property var player: entry.players[index] ?? {}
                readonly property var faction: Factions.profile(player.faction ?? -1)
                readonly property bool hasFaction: faction.home >= 0
                /// A player can give up before choosing a faction.
                readonly property bool hasResult: hasFaction || player.gaveUp === true

                x: entry.playersStart + index * entry.playerWidth
                width: entry.playerWidth
                height: parent.height

                PersonDisc {
                    id: disc
                    anchors.verticalCenter: parent.verticalCenter
                    person: seat.player
                    ground: Theme.raised
                    size: Theme.compact ? 44 : 40
                }
                // The player's color on the map
                Rectangle {
                    anchors { horizontalCenter: disc.right; horizontalCenterOffset: -4; verticalCenter: disc.bottom; verticalCenterOffset: -4 }
                    visible: seat.hasFaction
                    width: planet.size + 4
                    height: width
                    radius: width / 2
                    color: entry.background.color

                    Planet {
                        id: planet
                        anchors.centerIn: parent
                        kind: seat.faction.home
                        seat: seat.player.seat ?? 0
                        size: Theme.compact ? 24 : 22
                    }
                }
                Row {
                    id: nameRow
                    anchors { left: disc.right; leftMargin: Theme.pad; right: parent.right }
                    y: seat.hasResult ? parent.height / 2 - height - 1 : (parent.height - height) / 2
                    spacing: 5

                    TextOverflowScroll {
                        width: Math.min(implicitWidth, nameRow.width - Theme.room)
                        text: seat.player.name ?? ""
                        color: seat.player.current ? Theme.text : Theme.soft
                        font { pixelSize: Theme.readable(Theme.compact ? 16 : 15); weight: seat.player.current ? Font.Bold : Font.Medium }
                    }
                    // The mark of a player who has to move
                    Sign {
                        anchors.verticalCenter: parent.verticalCenter
                        visible: seat.player.current ?? false
                        name: "play"
                        tint: Theme.text
                        size: Theme.signMark
                    }
                }
                Row {
                    anchors { left: disc.right; leftMargin: Theme.pad }
                    y: parent.height / 2 + 2
                    visible: seat.hasResult
                    spacing: 5

                    Sign {
                        anchors.verticalCenter: parent.verticalCenter
                        visible: seat.hasFaction
                        name: seat.faction.sign
                        tint: Theme.soft
                        size: Theme.signTiny
                    }
                    Sign {
                        anchors.verticalCenter: parent.verticalCenter
                        visible: !seat.player.gaveUp
                        name: "star"
                        tint: Theme.points
                        size: Theme.signMark
                    }
                    Label {
                        text: seat.player.gaveUp ? Texts.of("Players/GaveUp") : seat.player.score ?? 0
                        color: seat.player.gaveUp ? Theme.faint : Theme.text
                        font { pixelSize: Theme.readable(Theme.compact ? 16 : 15); weight: seat.player.gaveUp ? Font.Medium : Font.DemiBold }
                    }
                }
            }
        }
        Row {
            id: buttons
            anchors { right: parent.right; rightMargin: Theme.room; verticalCenter: parent.verticalCenter }
            spacing: Theme.gap

            RowButton {
                objectName: "Decline"
                visible: entry.game.action === "answer"
                word: Texts.of("Games/Decline")
                sign: Theme.compact ? "close" : ""
                onClicked: entry.answered(false)
            }
            RowButton {
                objectName: "Accept"
                button: "A"
                visible: entry.game.action === "answer"
                word: Texts.of("Games/Accept")
                sign: "check"
                kind: entry.isFirst ? ActionButton.Commit : ActionButton.Choice
                onClicked: entry.answered(true)
            }
            RowButton {
                objectName: "Claim"
                visible: entry.game.action === "claim"
                word: Texts.of("Games/Claim")
                sign: "trophy"
                onClicked: entry.acted()
            }
            EndButton {
                objectName: "GiveUp"
                visible: entry.game.action === "surrender"
                word: Texts.of("Games/GiveUp")
            }
            EndButton {
                objectName: "PutAway"
                visible: entry.game.action === "putAway"
                word: Texts.of("Games/PutAway")
            }
            EndButton {
                objectName: `Remove${entry.game.id}`
                visible: entry.game.action === "remove"
            }
        }
    }
}
