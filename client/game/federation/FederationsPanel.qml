import QtQuick
import QtQuick.Templates as T
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements
import Ulvar.Board
import Ulvar.Game

LargePanel {
    id: root
    required property FederationsPanelManager manager
    readonly property color own: Theme.kindColors[manager.home] ?? Theme.soft
    readonly property bool asksForToken: manager.supply.some(kind => kind.asked)
    /// Whether the panel shows only the map, with the tokens below it.
    readonly property bool alone: manager.inLog || manager.over
    /// The panel's place beside the log. It leaves the round buttons free.
    readonly property rect place: {
        const board = GameAreas.boardBesideLog(width, height);
        const buttons = Theme.compact ? 60 : 56;
        return Qt.rect(board.x + buttons, board.y, board.width - buttons, board.height);
    }

    area: manager.inLog ? place : GameAreas.largePanel(width, height)

    panel: manager
    title: Texts.of(asksForToken ? "CallToAction/GainFederationToken" : alone ? "InGameMenu/FederationMap" : "Federations/Title")
    corner: Row {
        spacing: 6
        Repeater {
            model: root.manager.players.length
            T.AbstractButton {
                id: player
                required property int index
                readonly property var seat: root.manager.players[index]
                objectName: `LitPlayer${index}`
                anchors.verticalCenter: parent?.verticalCenter
                // Beside the log on phones there would be no room for the title otherwise.
                width: !Theme.compact ? 44 : root.manager.inLog ? 40 : Theme.touch
                height: width
                focusPolicy: Qt.StrongFocus
                onClicked: root.manager.lightUp(index)
                background: Rectangle {
                    radius: width / 2
                    color: "transparent"
                    border { width: player.seat?.lit ? 2 : 0; color: Theme.chosen }
                    FocusRing { shown: player.visualFocus }
                }
                Sign {
                    anchors.centerIn: parent
                    name: player.seat?.planet ?? ""
                    size: 30
                    opacity: player.seat?.lit ? 1 : 0.55
                }
            }
        }
        ActionButton {
            objectName: "Zoom"
            sign: root.manager.zoomed ? "zoom-out" : "search"
            kind: ActionButton.Aside
            onClicked: root.manager.toggleZoom()
        }
        ActionButton {
            objectName: "FederationRules"
            sign: "help"
            kind: ActionButton.Aside
            onClicked: root.manager.explain()
        }
    }

    BoardView {
        id: plan
        objectName: "FederationMap"
        manager: root.manager.map
        enabled: !root.asksForToken
        y: power.visible ? power.height : 0
        width: root.alone ? parent.width : Theme.compact ? parent.width * 0.62 : 724
        height: root.alone || Theme.compact ? tokens.y - Theme.gap - y : 548
    }

    // Beside the map there is no room for the power, so it stands above the map.
    Label {
        id: power
        objectName: "PowerReached"
        visible: root.alone && !root.manager.over && root.manager.suggestions.length > 0
        text: Texts.of("Federations/PowerReached").arg(root.manager.power).arg(root.manager.neededPower)
        color: root.manager.power < root.manager.neededPower ? Theme.soft : Theme.text
        font { pixelSize: Theme.title; weight: Font.DemiBold }
    }

    Column {
        id: side
        anchors { right: parent.right; left: plan.right; leftMargin: Theme.wide }
        visible: !root.alone && !root.asksForToken
        spacing: Theme.room

        Item {
            width: parent.width
            height: Theme.compact ? 36 : 46
            Label {
                anchors { bottom: parent.bottom; bottomMargin: sum.parent.anchors.bottomMargin }
                text: Texts.of("Federations/Power")
                color: Theme.soft
            }
            Row {
                objectName: "FederationPower"
                anchors { right: parent.right; bottom: parent.bottom; bottomMargin: Theme.compact ? 0 : 6 }
                spacing: Theme.gap - 2
                Label {
                    id: sum
                    text: root.manager.power
                    font { pixelSize: Theme.display; weight: Font.Bold }
                }
                Label {
                    anchors.baseline: sum.baseline
                    text: Texts.of("Federations/OfPower").replace("%1", root.manager.neededPower)
                    color: Theme.soft
                    font.pixelSize: Theme.title
                }
            }
        }
        Row {
            id: bars
            readonly property int count: Math.max(1, root.manager.neededPower)
            width: parent.width
            spacing: count > 14 ? 1 : 4
            Repeater {
                model: bars.count
                Rectangle {
                    required property int index
                    width: (bars.width - (bars.count - 1) * bars.spacing) / bars.count
                    height: 7
                    radius: 2
                    color: index < root.manager.power ? root.own : Theme.line
                }
            }
        }
        Row {
            id: values
            width: parent.width
            readonly property var signs: ["mine", "trading-station", "research-lab", "planetary-institute", "academy", "space-station"]
            readonly property int count: root.manager.values.length
            spacing: (width - 40 * count) / Math.max(1, count - 1)
            Repeater {
                model: values.signs.slice(0, values.count)
                Row {
                    required property int index
                    required property string modelData
                    width: 40
                    spacing: Theme.gap
                    Sign { name: parent.modelData; tint: Theme.soft; size: Theme.sign; anchors.verticalCenter: parent.verticalCenter }
                    Label { text: root.manager.values[parent.index] ?? ""; color: Theme.soft; font.weight: Font.DemiBold }
                }
            }
        }

        Label {
            topPadding: Theme.compact ? 0 : Theme.room
            height: Theme.compact ? 24 : 30
            text: Texts.of(root.manager.suggestions.length > 0 ? "Federations/Suggestions" : "Federations/NoSuggestions")
            color: Theme.soft
        }
        Repeater {
            model: root.manager.suggestions.length
            T.AbstractButton {
                id: card
                required property int index
                readonly property var suggestion: root.manager.suggestions[index]
                objectName: `Suggestion${index}`
                width: side.width
                height: Theme.compact ? 84 : 103
                focusPolicy: Qt.StrongFocus
                hoverEnabled: true
                ControllerSelectable.chosen: suggestion?.current ?? false
                onClicked: root.manager.choose(index)
                background: Rectangle {
                    readonly property bool current: card.suggestion?.current ?? false
                    radius: Theme.corner
                    color: current || card.hovered ? Theme.hover : Theme.raised
                    border { width: current ? 2 : 1; color: current ? Theme.chosen : Theme.edge }
                    FocusRing { shown: card.visualFocus }
                }

                Minimap {
                    x: Theme.pad
                    width: 122
                    height: parent.height - Theme.pad
                    anchors.verticalCenter: parent.verticalCenter
                    board: card.suggestion.board
                    colors: Theme.kindColors
                    ground: card.suggestion?.current ? Theme.edge : Theme.line
                }
                Column {
                    x: 150
                    anchors.verticalCenter: parent.verticalCenter
                    spacing: Theme.pad
                    Row {
                        spacing: Theme.gap
                        Repeater {
                            model: card.suggestion?.buildings ?? []
                            Sign {
                                required property string modelData
                                name: modelData
                                tint: root.own
                                size: Theme.signLarge - 4
                            }
                        }
                    }
                    Row {
                        spacing: Theme.gap
                        Sign { name: "satellite"; tint: Theme.soft; size: Theme.signLarge - 2 }
                        Label { text: card.suggestion?.satellites ?? ""; font { pixelSize: Theme.title; weight: Font.DemiBold } }
                    }
                }
            }
        }
    }

    Rectangle {
        id: rule
        width: parent.width
        height: 1
        y: parent.height - 147
        color: Theme.line
        visible: !Theme.compact && !root.alone
    }
    Label {
        y: rule.y + Theme.room
        text: Texts.of("Federations/Tokens")
        color: Theme.soft
        visible: rule.visible
    }
    Row {
        id: tokens
        y: rule.visible ? rule.y + 50 : parent.height - height
        // Beside the log on phones the tokens become smaller.
        readonly property real least: root.manager.supply.length * 110
        transformOrigin: Item.BottomLeft
        scale: Math.min(1, parent.width / Math.max(1, least))
        spacing: Math.max(0, parent.width - least) / Math.max(1, root.manager.supply.length - 1)
        Repeater {
            model: root.manager.supply.length
            Item {
                id: kind
                required property int index
                readonly property var supply: root.manager.supply[index]
                width: 110
                height: 86
                opacity: supply?.left > 0 ? 1 : 0.45
                FederationToken {
                    id: token
                    objectName: `FederationToken${kind.supply?.token}`
                    token: kind.supply?.token ?? -1
                    green: kind.supply?.green ?? true
                    edge: Theme.edgeStrong
                    highlight: kind.supply?.asked ? HighlightFrame.Asked : HighlightFrame.None
                    chosen: kind.supply?.chosen ?? false
                    onClicked: root.manager.chooseToken(kind.supply.token)
                }
                Label {
                    anchors { left: token.right; leftMargin: Theme.gap; verticalCenter: token.verticalCenter }
                    visible: kind.supply?.left > 0
                    text: `${kind.supply?.left}×`
                    color: Theme.soft
                }
            }
        }
    }
}
