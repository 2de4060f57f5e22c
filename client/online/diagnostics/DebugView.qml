import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Online

/// The panel for developers: the log, and tools to try things out. It lies in a corner, so that the game can be played
/// beside it.
Item {
    id: root
    required property DebugViewManager manager
    anchors.fill: parent

    Label {
        anchors { left: parent.left; bottom: parent.bottom }
        visible: root.manager.showsMarker
        text: root.manager.marker
        color: Theme.can
        font.pixelSize: Theme.caption
    }

    // Opens the panel on phones, which have no keys for it.
    ActionButton {
        objectName: "OpenDeveloper"
        visible: root.manager.developer && Theme.compact && (!root.manager.shown || root.manager.minimized)
        anchors { right: parent.right; bottom: parent.bottom }
        sign: "options"
        kind: ActionButton.Aside
        onClicked: root.manager.toggle()
    }

    Rectangle {
        visible: root.manager.shown
        enabled: !root.manager.minimized
        opacity: enabled ? 1 : 0.75
        anchors { right: parent.right; bottom: parent.bottom; margins: Theme.room }
        width: enabled ? 760 : 480
        height: Math.min(parent.height - 2 * Theme.room, enabled ? tools.height + 2 * Theme.room : 300)
        radius: Theme.cornerLarge
        color: Theme.panel
        border { width: Theme.thin; color: Theme.edgeStrong }

        // Keeps clicks on the panel from reaching the game below.
        MouseArea {
            anchors.fill: parent
        }

        Flickable {
            id: toolArea
            visible: !root.manager.minimized
            anchors { left: parent.left; top: parent.top; bottom: parent.bottom; margins: Theme.room }
            width: tools.width
            contentHeight: tools.height
            interactive: contentHeight > height
            boundsBehavior: Flickable.StopAtBounds
            clip: interactive

            Column {
                id: tools
                width: 260
                spacing: Theme.hair

                Label {
                    text: Texts.of("Developer/Title")
                    font.pixelSize: Theme.title
                    font.weight: Font.Bold
                }
                Label {
                    text: Texts.of("Developer/Version")
                    color: Theme.soft
                    font.pixelSize: Theme.caption
                }
                InputField {
                    objectName: "Seed"
                    width: parent.width
                    placeholderText: Texts.of("Developer/Seed")
                    onTextChanged: root.manager.setSeed(text)
                }
                InputField {
                    id: game
                    objectName: "GameId"
                    width: parent.width
                    visible: root.manager.developer
                    placeholderText: Texts.of("Developer/GameId")
                }
                Repeater {
                    model: [
                        { term: "Heartbeat", forAll: true, run: () => root.manager.sendHeartbeat() },
                        { term: "ToMenu", forAll: true, run: () => root.manager.backToMenu() },
                        { term: "Report", run: () => root.manager.sendReport() },
                        { term: "FillResources", run: () => root.manager.fillResources() },
                        { term: "FillPower", run: () => root.manager.fillPower() },
                        { term: "SwitchSeat", run: () => root.manager.switchSeat() },
                        { term: "Kick", run: () => root.manager.kickPlayer() },
                        { term: "AcceptInvites", run: () => root.manager.acceptInvites() },
                        { term: "JoinFastQueue", run: () => root.manager.setFastQueue(true) },
                        { term: "LeaveFastQueue", run: () => root.manager.setFastQueue(false) },
                        { term: "SpoilToken", run: () => root.manager.spoilToken() },
                        { term: "CopyGame", run: () => root.manager.games.copyGameOnScreen() },
                        { term: "DumpGame", run: () => root.manager.dumpGame() },
                        { term: "ReloadGame", run: () => root.manager.reloadGame() },
                        { term: "ShowLastTurn", run: () => root.manager.games.showLastTurn() },
                        { term: "DeleteGames", run: () => root.manager.games.deleteLocalGames() },
                        { term: "FetchGame", run: () => root.manager.games.fetch(game.text) },
                        { term: "FetchRanked", run: () => root.manager.games.fetchRanked(game.text) },
                        { term: "FetchReported", run: () => root.manager.games.fetchReported(game.text) },
                        { term: "ShowReplay", run: () => root.manager.games.showReplay(game.text) }
                    ]
                    delegate: ActionButton {
                        required property var modelData
                        objectName: "Developer" + modelData.term
                        width: tools.width
                        implicitHeight: 32
                        text: Texts.of("Developer/" + modelData.term)
                        visible: modelData.forAll === true || root.manager.developer
                        onClicked: modelData.run()
                    }
                }
                InputField {
                    objectName: "AppearIn"
                    width: parent.width
                    visible: root.manager.developer
                    placeholderText: Texts.of("Developer/AppearIn")
                    onEditingFinished: root.manager.appearIn(text)
                }
                Switch {
                    width: parent.width
                    visible: root.manager.developer
                    text: Texts.of("Developer/Proxy")
                    on: root.manager.proxy
                    onSwitched: on => root.manager.setProxy(on)
                }
                Switch {
                    width: parent.width
                    visible: root.manager.developer
                    text: Texts.of("Developer/NewAccounts")
                    on: root.manager.newAccounts
                    onSwitched: on => root.manager.setNewAccounts(on)
                }
                Switch {
                    width: parent.width
                    visible: root.manager.developer
                    text: Texts.of("Developer/StoreSignIn")
                    on: root.manager.storeSignIn
                    onSwitched: on => root.manager.setStoreSignIn(on)
                }
                Switch {
                    width: parent.width
                    text: Texts.of("Developer/DesktopView")
                    on: root.manager.desktopView
                    onSwitched: on => root.manager.setDesktopView(on)
                }
                Switch {
                    objectName: "SuperFast"
                    width: parent.width
                    text: Texts.of("Developer/SuperFast")
                    on: root.manager.superFast
                    onSwitched: on => root.manager.playSuperFast(on)
                }
                Switch {
                    width: parent.width
                    text: Texts.of("Developer/LogFocus")
                    on: root.manager.logsFocus
                    onSwitched: on => root.manager.logFocus(on)
                }
                Switch {
                    width: parent.width
                    text: Texts.of("Developer/ShowMarker")
                    on: root.manager.showsMarker
                    onSwitched: on => root.manager.showsMarker = on
                }
                Row {
                    visible: root.manager.developer
                    spacing: Theme.hair

                    InputField {
                        id: host
                        width: tools.width - restart.width - parent.spacing
                        placeholderText: Texts.of("Developer/Platform")
                        text: root.manager.platform
                    }
                    ActionButton {
                        id: restart
                        text: Texts.of("Developer/Restart")
                        kind: ActionButton.Final
                        onClicked: root.manager.restartOn(host.text)
                    }
                }
            }
        }

        LineList {
            id: log
            anchors {
                left: toolArea.visible ? toolArea.right : parent.left
                right: parent.right
                top: heading.bottom
                bottom: trial.visible ? trial.top : parent.bottom
                margins: Theme.room
                topMargin: 0
            }
            model: root.manager.lines
            onModelChanged: if (follows.checked) Qt.callLater(showLast)
            onHeightChanged: if (follows.checked) Qt.callLater(showLast)
            delegate: Rectangle {
                id: line
                required property var modelData
                required property int index
                property bool expanded: false
                width: log.width
                height: words.height
                color: index % 2 ? Theme.panel : Theme.raised

                Label {
                    id: words
                    width: parent.width - Theme.pad
                    text: "[" + line.modelData.time + "] " + line.modelData.text
                          + (line.expanded && line.modelData.trace ? "\n" + line.modelData.trace : "")
                    wrapMode: Text.Wrap
                    color: line.modelData.isError ? Theme.cannot : Theme.soft
                    font.pixelSize: Theme.caption
                }
                TapHandler {
                    onTapped: line.expanded = !line.expanded
                }
            }
        }
        TrialCallForm {
            id: trial
            anchors { left: toolArea.right; right: parent.right; bottom: parent.bottom; margins: Theme.room }
            visible: root.manager.developer && !root.manager.minimized
            manager: root.manager
        }
        Row {
            id: heading
            anchors { right: parent.right; top: parent.top }
            visible: !root.manager.minimized
            spacing: Theme.room

            CheckBox {
                text: Texts.of("Developer/ReadLog")
                checked: root.manager.readsLog
                onToggled: root.manager.readsLog = checked
            }
            CheckBox {
                id: follows
                text: Texts.of("Developer/FollowLog")
                checked: true
            }
            ActionButton {
                objectName: "MinimizeDeveloper"
                sign: "down"
                kind: ActionButton.Aside
                onClicked: root.manager.minimize()
            }
            ActionButton {
                objectName: "CloseDeveloper"
                sign: "close"
                kind: ActionButton.Aside
                onClicked: root.manager.toggle()
            }
        }
    }
}
