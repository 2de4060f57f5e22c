import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Game

/// The round buttons over the board: menu, chat or scenario, and history. The buttons in the lower corner show what the
/// parts of the screen are, and swap its sides.
Item {
    id: root
    required property Tweener frame
    required property BoardButtons manager
    readonly property rect area: GameAreas.boardBesideLog(width, height)

    component Button: RoundButton {
        id: button
        required property string explanation
        Accessible.name: explanation
        Tip {
            preferred: Floating.Right
            text: button.explanation
        }
    }

    anchors.fill: parent

    Binding { target: GameAreas; property: "swapped"; value: root.manager.swapped }

    Tweened {
        tweener: root.frame
        PanelLayout { name: "Enter"; seconds: Theme.normal / 1000 }
        PanelLayout { name: "Exit"; seconds: Theme.quick / 1000; opacity: 0 }

        Column {
            id: buttons
            x: root.area.x + (Theme.compact ? 6 : 8)
            y: root.area.y + (Theme.compact ? 12 : 8)
            spacing: Theme.gap

            Button {
                objectName: "Menu"
                sign: "menu"
                explanation: Texts.of("InGameMenu/Title")
                onClicked: root.manager.menu()
            }
            Button {
                objectName: "Chat"
                visible: root.manager.hasChat
                sign: "messages"
                count: root.manager.unread
                transform: Translate { Jumping on y { running: root.manager.unread > 0 && Theme.motion > 0 } }
                current: root.manager.chatOpen
                explanation: Texts.of("InGameMenu/Chat")
                onClicked: root.manager.chat()
            }
            Button {
                objectName: "Scenario"
                visible: root.manager.hasScenario
                sign: "scenarios"
                current: root.manager.scenarioOpen
                explanation: Texts.of("InGameMenu/Scenario")
                onClicked: root.manager.scenario()
            }
            Button {
                objectName: "History"
                visible: !Theme.compact
                sign: "history"
                current: root.manager.historyOpen
                explanation: Texts.of("InGameMenu/History")
                onClicked: root.manager.history()
            }
            Button {
                objectName: "FederationsInHistory"
                visible: root.manager.historyOpen
                sign: "federation"
                current: root.manager.federationsOpen
                explanation: Texts.of("InGameMenu/FederationMap")
                onClicked: root.manager.federations()
            }
        }
        Row {
            x: buttons.x + buttons.width + Theme.gap
            y: buttons.y
            spacing: Theme.gap

            AwaitedGames {
                count: root.manager.awaitedGames
                fast: root.manager.fastAwaited
                onClicked: root.manager.chooseGames()
            }
            Item {
                objectName: "News"
                visible: root.manager.news
                implicitWidth: 40
                implicitHeight: 40

                Sign { anchors.centerIn: parent; name: "friends"; tint: Theme.soft; size: Theme.sign }
                Rectangle {
                    anchors { horizontalCenter: parent.horizontalCenter; horizontalCenterOffset: 11; verticalCenter: parent.verticalCenter; verticalCenterOffset: -9 }
                    width: 10
                    height: width
                    radius: width / 2
                    color: Theme.text
                }
                Tip { text: Texts.of("InGameMenu/News") }
            }
        }
        Grid {
            x: root.area.x + (Theme.compact ? 6 : 8)
            y: root.area.y + root.area.height - height - Theme.gap
            // On phones the bar's question stands beside the lower button.
            columns: Theme.compact ? 1 : 2
            spacing: Theme.gap

            Button {
                objectName: "Labels"
                sign: "info"
                explanation: Texts.of("InGameMenu/Labels")
                onClicked: root.manager.labels()
            }
            Button {
                objectName: "SwapSides"
                visible: root.manager.canSwap
                sign: "swap"
                current: root.manager.swapped
                explanation: Texts.of("InGameMenu/SwapSides")
                onClicked: root.manager.swapSides()
            }
        }
    }
}
