import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Menu

MenuPage {
    id: root
    required property RunningGamesManager manager

    function toggleMoves() {
        if (manager.online)
            manager.showMoves(!manager.showsMoves);
    }
    function refresh() {
        if (manager.online)
            manager.refresh();
    }

    component Hint: ControllerHint {
        anchors { horizontalCenter: parent.horizontalCenter; verticalCenter: parent.top }
    }

    tweener: manager.tweener
    title: Texts.of("Menu/Running games")
    ControllerSelectable.onXPressed: toggleMoves()
    ControllerSelectable.onYPressed: refresh()
    filling: manager.loading
    subject: manager.arrivals
    contentHeight: list.y + Math.max(200, list.contentHeight)
    corner: [
        Label {
            anchors.verticalCenter: parent.verticalCenter
            visible: root.manager.online
            text: Texts.of("Games/ShowMoves")
            font.pixelSize: Theme.label
        },
        Switch {
            objectName: "ShowMoves"
            anchors.verticalCenter: parent.verticalCenter
            visible: root.manager.online
            on: root.manager.showsMoves
            onSwitched: on => root.manager.showMoves(on)
            Hint { button: "X" }
        },
        Item { width: 1; height: 1 },
        ActionButton {
            objectName: "Refresh"
            width: Theme.touch + Theme.hair
            height: width
            visible: root.manager.online
            sign: "refresh"
            onClicked: root.refresh()
            Hint { button: "Y" }
        }
    ]

    PageTabs {
        id: tabs
        y: Theme.compact ? -4 : -11
        width: parent.width
        visible: root.manager.online
        tabs: root.manager.tabs
        current: root.manager.tab
        onChosen: index => root.manager.chooseTab(index)
    }
    Connections {
        target: root.manager
        function onOpens(): void {
            list.start = list.contentY;
        }
        function onLed(row: int): void {
            // Whoever has scrolled meanwhile stays there. A list that has become shorter moves to its new end by itself.
            const hasShrunk = list.atYEnd && list.contentY < list.start;
            if (list.atYBeginning || hasShrunk || list.contentY === list.start)
                list.positionViewAtIndex(row, ListView.Contain);
        }
    }
    RowList {
        id: list
        objectName: "GameRows"
        y: tabs.visible ? tabs.y + tabs.height + Theme.wide : 0
        width: parent.width
        height: parent.height - y
        spacing: Theme.compact ? 10 : 8
        /// Where the list stood when it opened.
        property real start: 0
        /// Whether a game controller steers the list. Its buttons then press the buttons of the current row.
        readonly property bool steered: Theme.usesPad && Window.activeFocusItem === currentItem
        ControllerSelectable.onSubmitted: if (currentItem) root.manager.open(currentItem.game.id)
        // B on a game controller presses a row's button, but Escape on a keyboard must not remove a game.
        ControllerSelectable.canCancel: steered && (currentItem?.game.action ?? false)
        ControllerSelectable.onCancelled: {
            const game = currentItem.game;
            game.action === "answer" ? root.manager.answer(game.id, false) : root.manager.act(game.id);
        }
        ControllerSelectable.onXPressed: root.toggleMoves()
        ControllerSelectable.onYPressed: root.refresh()
        model: root.manager.games
        delegate: GameEntry {
            required property var modelData
            required property int index

            width: ListView.view.width
            game: modelData
            isFirst: index === 0
            steered: ListView.isCurrentItem && list.steered
            onActiveFocusChanged: if (activeFocus) list.currentIndex = index
            onClicked: steered && game.action === "answer" ? root.manager.answer(game.id, true) : root.manager.open(game.id)
            onActed: root.manager.act(game.id)
            onAnswered: accept => root.manager.answer(game.id, accept)
        }
    }
    EmptyList {
        anchors.fill: list
        visible: list.model.count === 0 || loading
        loading: root.manager.loading
        text: root.manager.problem || Texts.of("Games/None")
    }
}
