import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Menu

/// The ways to all pages of the menu: a bar at the top, or on phones a rail under each thumb.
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
    /// The line at the entry of the current page. It moves there from the entry of the page before.
    component Mark: Rectangle {
        id: mark
        required property var places
        required property Repeater tabs
        readonly property int index: places.findIndex(place => place.current)
        readonly property Item current: index < tabs.count ? tabs.itemAt(index) : null
        /// The entry at which the hidden line stays while the current page's entry is in the other rail.
        property Item tab

        onCurrentChanged: if (current) tab = current
        opacity: current ? 1 : 0
        radius: 1.5
        color: Theme.text
        Behavior on opacity { NumberAnimation { duration: Theme.slow } }
        Behavior on x { Move {} }
        Behavior on y { Move {} }
        Behavior on width { Move {} }
    }
    component Move: NumberAnimation {
        duration: Theme.slow
        easing.type: Theme.easeMove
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
                id: railTabs
                model: rail.places.length
                Entry {
                    places: rail.places
                    text: place.shortText ?? ""
                    inRail: true
                }
            }
        }
        Mark {
            places: rail.places
            tabs: railTabs
            x: rail.atLeft ? column.width - width : 0
            y: column.y + (tab?.y ?? 0)
            width: 3
            height: tab?.height ?? 0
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
                id: bar
                x: 310
                spacing: 20

                Repeater {
                    id: barTabs
                    model: root.entries.length
                    Entry {
                        places: root.entries
                        text: place.text ?? ""
                    }
                }
            }
            Mark {
                places: root.entries
                tabs: barTabs
                x: bar.x + (tab?.x ?? 0)
                y: parent.height - 13
                width: tab?.width ?? 0
                height: 3
            }
            Awaited {
                anchors { right: asides.left; rightMargin: Theme.wide; verticalCenter: parent.verticalCenter }
            }
            Row {
                id: asides
                anchors { right: parent.right; rightMargin: 40; verticalCenter: parent.verticalCenter }
                spacing: Theme.gap

                ActionButton {
                    objectName: "ControlsHelp"
                    text: Texts.of("Tutorial/Controls")
                    sign: "help"
                    kind: ActionButton.Aside
                    onClicked: root.manager.openControls()
                }
                ActionButton {
                    objectName: "Quit"
                    text: Texts.of("Menu/Quit")
                    sign: "quit"
                    kind: ActionButton.Aside
                    onClicked: root.manager.quit()
                }
            }
        }
        Rail {
            id: leftRail
            visible: Theme.compact
            atLeft: true
            places: root.entries.filter(entry => entry.left)

            MenuTab {
                text: Texts.of("Tutorial/Controls")
                sign: "help"
                inRail: true
                onClicked: root.manager.openControls()
            }
        }
        Rail {
            anchors.right: parent.right
            visible: Theme.compact
            places: root.entries.filter(entry => !entry.left)

            MenuTab {
                text: Texts.of("Menu/Quit")
                sign: "quit"
                inRail: true
                onClicked: root.manager.quit()
            }
        }
        // The right rail has more entries, and no room above them.
        Awaited {
            anchors { horizontalCenter: leftRail.horizontalCenter; top: parent.top; topMargin: Theme.room }
            visible: Theme.compact
            columns: 1
        }
    }

    Tweened {
        tweener: root.manager.notice
        PanelLayout { name: "Enter"; seconds: Theme.normal / 1000; easing: Theme.easeIn }
        PanelLayout { name: "Exit"; seconds: Theme.quick / 1000; y: 16; opacity: 0 }

        Panel {
            // On phones the page leaves room for the notice only beside its title.
            x: parent.width - width - (Theme.compact ? Math.max(112, (parent.width - Theme.pageWidth) / 2) + 21 : Theme.wide)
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
