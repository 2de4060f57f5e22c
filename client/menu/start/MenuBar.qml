import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Menu

/// The way to every page: a bar at the top, or on phones a rail under each thumb.
Item {
    id: root
    required property MenuScreenManager manager
    required property ControllerMenuTabManager bumpers
    required property RankedGamesManager ranked
    readonly property var entries: manager.entries

    anchors.fill: parent

    component Awaited: AwaitedGames {
        count: root.ranked.awaitedGames
        fast: root.ranked.fastAwaited
        onClicked: root.ranked.open()
    }
    component Entry: MenuTab {
        required property int index
        required property var places
        readonly property var place: places[index] ?? {}
        objectName: `Menu${place.sign}`
        sign: place.sign ?? ""
        count: place.count ?? 0
        news: place.news ?? false
        current: place.current ?? false
        hint: root.bumpers.hints[place.tab] ?? ""
        onClicked: root.manager.open(place.tab)
    }
    component Rail: Rectangle {
        id: rail
        property var places
        property bool atLeft: false
        default property alias more: column.data
        width: column.width + 1
        height: parent.height
        color: Theme.space
        ControllerSelectable.group: true

        ThinLine {
            x: rail.atLeft ? rail.width - width : 0
            height: parent.height
        }
        Column {
            id: column
            anchors { bottom: parent.bottom; bottomMargin: 28 }
            spacing: 40

            Repeater {
                model: rail.places.length
                Entry {
                    places: rail.places
                    text: place.shortText ?? ""
                    edge: rail.atLeft ? Qt.RightEdge : Qt.LeftEdge
                }
            }
        }
    }

    Tweened {
        tweener: root.manager.bars
        PanelLayout { name: "Enter"; seconds: Theme.normal / 1000; easing: Theme.easeIn }
        PanelLayout { name: "Exit"; seconds: Theme.quick / 1000; opacity: 0 }

        Item {
            width: parent.width
            height: 88
            visible: !Theme.compact
            ControllerSelectable.group: true

            Rectangle {
                anchors.fill: parent
                color: Theme.space
                opacity: 0.85
            }
            ThinLine {
                anchors.bottom: parent.bottom
                width: parent.width
            }
            Wordmark {
                x: 48
                anchors.verticalCenter: parent.verticalCenter
                height: 36
            }
            Row {
                x: 310
                spacing: 20

                Repeater {
                    model: root.entries.length
                    Entry {
                        places: root.entries
                        text: place.text ?? ""
                    }
                }
            }
            Awaited {
                anchors { right: quit.left; rightMargin: Theme.wide; verticalCenter: parent.verticalCenter }
            }
            ActionButton {
                id: quit
                objectName: "Quit"
                anchors { right: parent.right; rightMargin: 40; verticalCenter: parent.verticalCenter }
                text: Texts.of("Menu/Quit")
                sign: "quit"
                kind: ActionButton.Aside
                onClicked: root.manager.quit()
            }
        }
        Rail {
            visible: Theme.compact
            atLeft: true
            places: root.entries.filter(entry => entry.left)
        }
        Rail {
            id: rightRail
            anchors.right: parent.right
            visible: Theme.compact
            places: root.entries.filter(entry => !entry.left)

            MenuTab {
                text: Texts.of("Menu/Quit")
                sign: "quit"
                edge: Qt.LeftEdge
                onClicked: root.manager.quit()
            }
        }
        Awaited {
            anchors { horizontalCenter: rightRail.horizontalCenter; top: parent.top; topMargin: Theme.room }
            visible: Theme.compact
            columns: 1
        }
    }

    Tweened {
        tweener: root.manager.notice
        PanelLayout { name: "Enter"; seconds: Theme.normal / 1000; easing: Theme.easeIn }
        PanelLayout { name: "Exit"; seconds: Theme.quick / 1000; y: 16; opacity: 0 }

        Panel {
            // On phones the page leaves room beside its title only.
            x: parent.width - width - (Theme.compact ? 133 : Theme.wide)
            y: Theme.compact ? 57 - height / 2 : parent.height - height - Theme.wide
            width: notice.width + 2 * Theme.room
            height: Theme.touch + (Theme.compact ? 1 : 2) * Theme.room

            Row {
                id: notice
                anchors.centerIn: parent
                spacing: Theme.pad

                Label {
                    anchors.verticalCenter: parent.verticalCenter
                    text: Texts.of("Menu/NewScenarios")
                    font.pixelSize: Theme.label
                }
                ActionButton {
                    text: Texts.of("Menu/ShowMe")
                    onClicked: root.manager.closeNotice(true)
                }
                ActionButton {
                    objectName: "CloseNotice"
                    sign: "close"
                    kind: ActionButton.Aside
                    onClicked: root.manager.closeNotice(false)
                }
            }
        }
    }
}
