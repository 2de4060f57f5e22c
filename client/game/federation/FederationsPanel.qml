import QtQuick
import QtQuick.Templates as T
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements
import Ulvar.Board
import Ulvar.Game

/// A federation is put together here, and a token taken for it.
LargePanel {
    id: root
    required property FederationsPanelManager manager
    readonly property color own: Theme.kindColors[manager.home] ?? Theme.soft
    /// Phones have room for suggestions or for tokens.
    readonly property bool asksForToken: manager.supply.some(kind => kind.asked)

    panel: manager
    title: Texts.of(asksForToken ? "CallToAction/GainFederationToken" : manager.over ? "InGameMenu/FederationMap" : "Federations/Title")
    corner: Row {
        spacing: 6
        Repeater {
            model: root.manager.players.length
            T.AbstractButton {
                id: player
                required property int index
                readonly property var seat: root.manager.players[index]
                objectName: `LitPlayer${index}`
                width: Theme.compact ? Theme.touch : 44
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
            sign: "search"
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
        width: root.manager.over ? parent.width : Theme.compact ? parent.width * 0.62 : 724
        height: root.manager.over ? tokens.y - Theme.gap : Theme.compact ? parent.height : 548
    }

    Column {
        id: side
        anchors { right: parent.right; left: plan.right; leftMargin: Theme.wide }
        visible: !root.manager.over && !root.asksForToken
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
            readonly property var signs: ["mine", "trading-station", "research-lab", "planetary-institute", "academy"]
            spacing: (width - 5 * 40) / 4
            Repeater {
                model: values.signs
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
        visible: !Theme.compact && !root.manager.over
    }
    Label {
        y: rule.y + Theme.room
        text: Texts.of("Federations/Tokens")
        color: Theme.soft
        visible: rule.visible
    }
    Grid {
        id: tokens
        readonly property bool beside: Theme.compact && !root.manager.over
        readonly property real room: beside ? side.width : parent.width
        x: beside ? side.x : 0
        y: beside || root.manager.over ? parent.height - height : rule.y + 50
        columns: beside ? 2 : root.manager.supply.length
        columnSpacing: (room - columns * 110) / Math.max(1, columns - 1)
        rowSpacing: Theme.gap
        visible: !beside || root.asksForToken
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
                    text: `${kind.supply?.left}×`
                    color: Theme.soft
                }
            }
        }
    }
}
