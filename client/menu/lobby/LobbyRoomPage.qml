import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Menu

MenuPage {
    id: root
    required property LobbyRoomManager manager
    required property LobbySettingsManager settings
    property bool showsPlayers: false
    /// The number of chat lines that have arrived behind the right column.
    property int unread: 0
    readonly property var seats: manager.seats
    /// The seat whose menu is open. The menu closes when it becomes -1, because its actions are no longer possible.
    readonly property int menuSeat: manager.menuSeat
    // How far the panel's lower edge lies below the usual content of a page.
    readonly property real foot: Theme.compact ? 0 : 5

    tweener: manager.tweener
    title: manager.heading.name
    subject: manager.arrivals
    titleEnd: margin + (Theme.compact ? choice.x : wayOut.x)
    hasBack: true
    filling: manager.loading
    contentHeight: 592
    onBack: manager.back()
    onShowsColumnChanged: {
        unread = 0;
        if (Theme.compact && !showsColumn)
            manager.stopChoosing();
    }
    onMenuSeatChanged: if (menuSeat < 0) menu.close()
    // The list may have changed while it was hidden.
    onShowsPlayersChanged: if (showsPlayers) manager.players.refresh()
    onOpenChanged: showsPlayers = false
    besideTitle: [
        Label {
            anchors.verticalCenter: parent.verticalCenter
            text: root.manager.kind
            color: Theme.soft
            font.pixelSize: Theme.label
        },
        Row {
            anchors.verticalCenter: parent.verticalCenter
            spacing: Theme.compact ? Theme.gap : Theme.room

            Repeater {
                model: root.manager.heading.signs
                Sign {
                    required property string modelData
                    name: modelData
                    tint: Theme.soft
                    size: Theme.signButton
                }
            }
        },
        ActionButton {
            objectName: "RefreshLobby"
            enabled: !root.manager.loading
            sign: "refresh"
            signSize: Theme.signButton
            ink: Theme.soft
            kind: ActionButton.Aside
            onClicked: root.manager.refresh()
        }
    ]

    function choose(players: bool): void {
        showsColumn = Theme.compact && !(showsColumn && showsPlayers === players);
        showsPlayers = players;
        if (!players)
            manager.stopChoosing();
    }

    component WayOut: ActionButton {
        objectName: "WayOut"
        visible: text
        enabled: !root.manager.busy
        text: root.manager.wayOut
        sign: "close"
        ink: Theme.soft
        kind: ActionButton.Aside
        ControllerSelectable.role: ControllerSelectable.Elsewhere
        onClicked: root.manager.goOut()
    }
    component Commit: ActionButton {
        objectName: "Commit"
        visible: text
        enabled: root.manager.canCommit
        text: root.manager.commit
        sign: root.manager.host ? "play" : ""
        kind: ActionButton.Commit
        onClicked: root.manager.go()
    }
    component Status: Label {
        visible: text
        text: root.manager.status
        color: Theme.soft
        wrapMode: Text.Wrap
        font.pixelSize: Theme.compact ? Theme.label : Theme.caption
    }

    Connections {
        target: root.manager
        function onPlayersWanted() {
            root.showsPlayers = true;
            root.showsColumn = Theme.compact;
        }
    }
    Connections {
        target: root.manager.chat
        function onHeard() {
            if (root.showsColumn)
                root.unread++;
        }
    }
    ActionMenu {
        id: menu
        onChosen: index => root.manager.act(index)
    }

    Item {
        id: main
        width: Theme.compact ? parent.width : 1048
        height: Theme.compact ? 496 : parent.height + root.foot
        visible: !root.showsColumn

        Row {
            id: seatRow
            spacing: Theme.compact ? Theme.pad : Theme.room

            Repeater {
                model: root.seats.length
                LobbySeatCard {
                    id: card
                    required property int index
                    objectName: `Seat${index}`
                    width: (main.width + seatRow.spacing) / 4 - seatRow.spacing
                    height: Theme.compact ? 160 : 166
                    enabled: !root.manager.loading
                    seat: root.seats[index] ?? {}
                    hasMenu: menu.visible && menu.parent === card
                    onClicked: {
                        const entries = root.manager.press(index);
                        if (entries.length > 0)
                            menu.openAt(card, entries);
                    }
                }
            }
        }
        Label {
            y: 205 - height / 2
            visible: !Theme.compact
            text: Texts.of("LobbyRoom/Chat")
            color: Theme.soft
            font.pixelSize: Theme.label
        }
        WaitingOrbit {
            anchors { centerIn: parent; verticalCenterOffset: 80 }
            visible: root.manager.loading
        }
    }
    // Its scroll bar stands beside the main part, where nothing in that part could be pressed.
    ChatView {
        anchors { fill: main; topMargin: Theme.compact ? 176 : 226 }
        visible: main.visible && !root.manager.loading
        manager: root.manager.chat
        hint: Texts.of("LobbyRoom/Write")
    }
    WayOut {
        id: wayOut
        anchors.right: main.right
        y: -46 - height / 2
        visible: text && !Theme.compact
    }
    ThinLine {
        x: 1080
        y: -parent.y
        height: root.panel.height
        visible: !Theme.compact
    }

    // The choice between the settings and the players in the right column
    Rectangle {
        anchors.fill: choice
        visible: !Theme.compact
        radius: Theme.corner
        color: "transparent"
        border { width: Theme.thin; color: Theme.edge }
    }
    Row {
        id: choice
        anchors.right: parent.right
        y: -parent.y + (Theme.compact ? 13 : 23)
        spacing: Theme.compact ? Theme.pad : 0
        padding: Theme.compact ? 0 : 3

        Repeater {
            model: Theme.compact ? [true, false] : [false, true]
            Pressable {
                id: part
                required property bool modelData
                readonly property bool current: root.showsPlayers === modelData && (!Theme.compact || root.showsColumn)

                objectName: modelData ? "LobbyPlayers" : "LobbySettings"
                text: Texts.of(modelData ? "LobbyRoom/Players" : "LobbyRoom/Settings")
                implicitWidth: Theme.compact ? word.width + 64 : 129
                implicitHeight: Theme.compact ? Theme.touch : 38
                onClicked: root.choose(modelData)

                background: Rectangle {
                    radius: Theme.corner - (Theme.compact ? 0 : 2)
                    color: part.current ? Theme.text : part.hovered ? Theme.hover : Theme.compact ? Theme.raised : "transparent"
                    border { width: Theme.compact ? Theme.thin : 0; color: Theme.edge }
                    FocusRing { shown: part.visualFocus }
                }
                Badge {
                    anchors { horizontalCenter: parent.right; verticalCenter: parent.top }
                    count: part.current ? root.unread : 0
                }
                Row {
                    anchors.centerIn: parent
                    spacing: Theme.gap

                    Sign {
                        anchors.verticalCenter: parent.verticalCenter
                        visible: Theme.compact
                        name: part.modelData ? "friends" : "options"
                        tint: part.current ? Theme.ink : Theme.text
                        size: Theme.signButton
                    }
                    Label {
                        id: word
                        text: part.text
                        color: part.current ? Theme.ink : Theme.text
                        font { pixelSize: Theme.label; weight: Font.DemiBold }
                    }
                }
            }
        }
    }
    Item {
        id: column
        // With the room for the scroll bar of the players
        anchors { right: parent.right; rightMargin: -Theme.pad }
        width: (Theme.compact ? parent.width : 264) + Theme.pad
        height: Theme.compact ? 496 : (status.visible ? status.y : commit.visible ? commit.y : parent.height + root.foot) - Theme.pad
        visible: !Theme.compact || root.showsColumn

        LobbySettings {
            y: Theme.compact ? 0 : -10
            width: parent.width - Theme.pad
            visible: !root.showsPlayers
            manager: root.settings
        }
        PlayersList {
            anchors { fill: parent; rightMargin: Theme.pad; bottomMargin: strangers.visible ? strangers.height + Theme.gap : 0 }
            visible: root.showsPlayers
            manager: root.manager.players
            hasHeading: false
        }
        ActionButton {
            id: strangers
            objectName: "AskStrangers"
            anchors.bottom: parent.bottom
            width: parent.width - Theme.pad
            visible: root.showsPlayers && root.manager.hasStrangers
            text: Texts.of("People/AskAll")
            sign: "plus"
            onClicked: root.manager.askStrangers()
        }
    }
    Status {
        id: status
        anchors { right: parent.right; bottom: commit.visible ? commit.top : main.bottom; bottomMargin: 18 }
        width: 264
        visible: text && !Theme.compact
        horizontalAlignment: Text.AlignHCenter
    }
    Commit {
        id: commit
        anchors { right: parent.right; bottom: parent.bottom; bottomMargin: -root.foot }
        width: 264
        height: 64
        visible: text && !Theme.compact
        font.pixelSize: Theme.body
    }

    // The bar at the foot, on phones
    Item {
        anchors { left: parent.left; right: parent.right }
        y: 512
        height: 91
        visible: Theme.compact

        ThinLine {
            x: -21
            width: root.panel.width
        }
        WayOut {
            x: -Theme.room + 5
            anchors.verticalCenter: parent.verticalCenter
        }
        Status {
            anchors { right: smallCommit.visible ? smallCommit.left : parent.right; rightMargin: smallCommit.visible ? Theme.room : 0; verticalCenter: parent.verticalCenter }
            width: 440
            horizontalAlignment: Text.AlignRight
        }
        Commit {
            id: smallCommit
            anchors { right: parent.right; verticalCenter: parent.verticalCenter }
            width: 244
        }
    }
}
