import QtQuick
import QtQuick.Templates as T
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Menu

MenuPage {
    id: root
    required property NewGameSetupManager manager
    readonly property var seats: manager.seats
    readonly property var waiting: manager.waiting
    readonly property var factions: manager.factions.map((name, index) => ({
        text: name,
        sign: `planet-${Theme.kinds[Math.floor(index / 2)]}`
    }))
    /// Whether the settings are shown in the place of their summary.
    property bool changing: false
    readonly property Item chosen: Window.activeFocusItem

    tweener: manager.tweener
    title: manager.title
    subject: manager.begun
    filling: manager.loading
    contentHeight: 460
    hasBack: true
    onOpenChanged: {
        changing = false;
        pool.slideTo(0);
    }
    onBack: {
        // The first step back only closes the settings. Leaving the page would forget the seats.
        if (!changing)
            return manager.back();
        changing = false;
        if (Theme.compact)
            gameSettings.forceActiveFocus();
    }
    // On phones the settings lie over the page. They close when the focus of the keys leaves them.
    onChosenChanged: {
        if (Theme.compact && Theme.led && changing && chosen !== root && chosen !== gameSettings
                && holds(root, chosen) && !holds(settingsOverPage, chosen))
            changing = false;
    }
    corner: [
        ActionButton {
            visible: Theme.compact && root.manager.hasScenarios
            text: Texts.of("Menu/Scenarios")
            sign: "scenarios"
            onClicked: root.manager.openScenarios()
        },
        ActionButton {
            id: gameSettings
            objectName: "GameSettings"
            visible: Theme.compact
            text: Texts.of("Settings/Title")
            sign: "options"
            current: root.changing
            onClicked: root.changing = !root.changing
        }
    ]

    function holds(part: Item, item: Item): bool {
        return item !== null && (item === part || holds(part, item.parent));
    }
    /// Gives a candidate a seat. The picture moves there from `place`, where the candidate stood in the list.
    function send(candidate: int, place: point): void {
        const before = seats.map(seat => seat.id);
        manager.seat(candidate);
        const seat = seats.findIndex((seat, i) => seat.id !== before[i]);
        if (seat >= 0)
            cards.itemAt(seat).arriveFrom(root, place);
    }
    component PlayButton: ActionButton {
        objectName: "Play"
        text: Texts.of("Menu/Play")
        sign: "play"
        kind: ActionButton.Commit
        enabled: root.manager.canPlay
        onClicked: root.manager.play()
    }
    component Trouble: Label {
        visible: text
        // The hint says already why nobody can sit down.
        text: root.manager.error || (root.manager.hint ? "" : root.manager.missing)
        color: root.manager.error ? Theme.cannot : Theme.soft
        wrapMode: Text.Wrap
        font.pixelSize: Theme.label
    }
    component Settings: SettingList {
        rows: root.manager.settings.rows
        explains: true
        onAsked: name => root.manager.settings.explain(name)
        onChanged: (name, value) => root.manager.settings.change(name, value)
        onTyped: (name, text) => root.manager.settings.changeText(name, text)
    }

    // A player who is dragged away from the seats goes back to the list.
    DropElsewhere {
        onDropped: item => {
            if (item.seat !== undefined)
                root.manager.getUp(item.seat);
        }
    }

    Item {
        id: table
        width: Theme.compact ? parent.width : 1048
        height: parent.height

        Row {
            id: seatRow
            readonly property real cardWidth: (table.width + spacing) / Math.max(4, root.seats.length) - spacing
            spacing: Theme.compact ? Theme.pad : Theme.room

            Repeater {
                id: cards
                model: root.seats.length
                SeatCard {
                    width: seatRow.cardWidth
                    height: Theme.compact ? 316 : 272
                    sitter: root.seats[index] ?? {}
                    choosesFaction: root.manager.factionsAssigned
                    factions: root.factions
                    onVacated: root.manager.getUp(index)
                    onDroppedOn: item => item.seat !== undefined ? root.manager.move(item.seat, index)
                                                                 : root.manager.seatAt(item.candidate, index)
                    onFactionChosen: faction => root.manager.chooseFaction(index, faction)
                }
            }
        }
        Label {
            y: (Theme.compact ? 346 : 324) - height / 2
            text: Texts.of("Matchmaking/Players")
            color: Theme.soft
            font { pixelSize: Theme.label; weight: Font.Medium }
        }
        Row {
            y: (Theme.compact ? 402 : 378) - height / 2
            spacing: Theme.room

            Label {
                anchors.verticalCenter: parent.verticalCenter
                visible: text
                text: root.manager.hint
                color: Theme.faint
                font.pixelSize: Theme.label
            }
            ActionButton {
                objectName: "LoadFriends"
                visible: root.manager.failed
                text: Texts.of("Generic/TryAgain")
                onClicked: root.manager.loadFriends()
            }
        }
        SidewaysList {
            id: pool
            y: Theme.compact ? 368 : 348
            width: parent.width
            height: Theme.compact ? 84 : 68

            Row {
                spacing: Theme.pad

                Repeater {
                    model: root.waiting.length

                    Item {
                        id: token
                        required property int index
                        readonly property var person: root.waiting[index] ?? {}
                        width: Theme.compact ? 244 : 200
                        height: pool.height

                        Draggable {
                            id: plate
                            readonly property int candidate: token.person.id ?? -1
                            anchors.fill: parent
                            // Dragging sideways scrolls the list.
                            triggerDirections: pool.scrolls ? Draggable.Vertical : Draggable.All

                            PersonPlate {
                                objectName: `Candidate${token.person.id}`
                                anchors.fill: parent
                                person: token.person
                                // The way up leads to the settings, and not to the seats' buttons.
                                ControllerSelectable.up: gameSettings
                                onClicked: root.send(plate.candidate, token.mapToItem(root, 0, 0))
                            }
                        }
                    }
                }
            }
        }
    }

    // The right column, on desktops
    Item {
        x: 1112
        width: 264
        height: parent.height
        visible: !Theme.compact

        ThinLine {
            x: -32
            y: -92
            height: root.panel.height
        }
        ActionButton {
            objectName: "CloseSettings"
            x: -14
            y: -48 - height / 2
            visible: root.changing
            sign: "left"
            signSize: Theme.signSmall
            ink: Theme.soft
            kind: ActionButton.Aside
            onClicked: root.changing = false
        }
        Label {
            x: root.changing ? 24 : 0
            y: -48 - height / 2
            text: Texts.of("Settings/Title")
            color: Theme.soft
            font.pixelSize: Theme.label
        }
        Settings {
            y: -30
            width: parent.width
            visible: root.changing
        }
        Column {
            y: -20
            width: parent.width
            visible: !root.changing

            SettingSummary {
                width: parent.width
                rows: root.manager.summary
            }
            Item { width: 1; height: Theme.pad }
            ActionButton {
                width: parent.width
                height: 44
                text: Texts.of("Settings/Change")
                sign: "options"
                onClicked: root.changing = true
            }
            Item { width: 1; height: 18 }
            Switch {
                objectName: "ShuffleSeats"
                width: parent.width
                text: Texts.of("Settings/Shuffle")
                on: root.manager.settings.shuffle
                onSwitched: on => root.manager.settings.change("Shuffle", on ? 1 : 0)
            }
            Item { width: 1; height: 18 }
            ActionButton {
                width: parent.width
                height: 44
                visible: root.manager.hasScenarios
                text: Texts.of("Menu/Scenarios")
                sign: "scenarios"
                onClicked: root.manager.openScenarios()
            }
        }
        Trouble {
            anchors { bottom: playWide.top; bottomMargin: Theme.pad }
            width: parent.width
            // The open settings leave room only for what is wrong with themselves.
            visible: text && (!root.changing || text === root.manager.settingsError)
        }
        PlayButton {
            id: playWide
            anchors.bottom: parent.bottom
            width: parent.width
            height: 64
            font.pixelSize: Theme.body
        }
    }

    // The bar at the foot, on phones
    Item {
        anchors { left: parent.left; right: parent.right }
        y: 500
        height: 96
        visible: Theme.compact

        ThinLine {
            x: -21
            width: root.panel.width
        }
        Switch {
            id: shuffle
            anchors.verticalCenter: parent.verticalCenter
            on: root.manager.settings.shuffle
            onSwitched: on => root.manager.settings.change("Shuffle", on ? 1 : 0)
        }
        Label {
            anchors { left: shuffle.right; leftMargin: Theme.room; verticalCenter: parent.verticalCenter }
            text: Texts.of("Settings/Shuffle")
            font.pixelSize: Theme.label
        }
        Label {
            anchors { right: playSmall.left; rightMargin: Theme.room; verticalCenter: parent.verticalCenter }
            visible: root.manager.canPlay
            text: root.manager.outline
            color: Theme.soft
            font.pixelSize: Theme.label
        }
        Trouble {
            anchors { right: playSmall.left; rightMargin: Theme.room; verticalCenter: parent.verticalCenter }
            width: 420
            horizontalAlignment: Text.AlignRight
        }
        PlayButton {
            id: playSmall
            anchors { right: parent.right; verticalCenter: parent.verticalCenter }
            width: 244
        }
    }
    Panel {
        id: settingsOverPage
        anchors { right: parent.right; top: parent.top; rightMargin: -Theme.pad }
        width: 440
        height: 490
        visible: Theme.compact && root.changing
        border.color: Theme.soft

        Flickable {
            anchors { fill: parent; margins: Theme.room; rightMargin: Theme.hair }
            contentHeight: smallSettings.height
            T.ScrollBar.vertical: ScrollBar {}
            boundsBehavior: Flickable.StopAtBounds
            clip: true

            Settings {
                id: smallSettings
                width: parent.width - Theme.pad
            }
        }
    }
}
