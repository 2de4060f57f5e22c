import QtQuick
import QtQuick.Templates as T
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Menu

/// The form for a new tournament. What the platform decides by itself is shown too, but can't be changed.
Item {
    id: form
    required property TournamentManager manager
    required property MenuPage page
    property bool showsColumn: false
    /// Whether the settings are shown in the place of their summary.
    property bool changing: false

    onVisibleChanged: changing = false

    component Line: FormLine { width: parent.width }
    component Fixed: Dropdown {
        width: 220
        height: Theme.touch + Theme.hair
        enabled: false
    }

    Column {
        id: left
        y: -10
        width: Theme.compact ? 480 : 500

        Line {
            text: Texts.of("Tournament/KindLabel")
            Fixed { model: [Texts.of("Tournament/Knockout")] }
        }
        Line {
            text: Texts.of("Tournament/PlayersInGame")
            Fixed { model: ["2"] }
        }
        Line {
            text: Texts.of("Tournament/Fewest")
            CounterBox {
                objectName: "Fewest"
                counter: form.manager.fewest
            }
        }
        Line {
            text: Texts.of("Tournament/Most")
            CounterBox {
                objectName: "Most"
                counter: form.manager.most
            }
        }
        Line {
            text: Texts.of("Tournament/OpenFor")
            Fixed { model: [Texts.of("Tournament/OneDay")] }
        }
    }
    Column {
        anchors { left: left.right; leftMargin: Theme.compact ? 34 : 48; top: left.top }
        width: 500

        Line {
            text: Texts.of("Tournament/OpenToAll")
            note: Texts.of("Tournament/OpenToAllNote")
            Switch {
                objectName: "OpenToAll"
                on: form.manager.forAll
                onSwitched: on => form.manager.openToAll(on)
            }
        }
        Line {
            text: Texts.of("Tournament/PlayersInvite")
            Switch { enabled: false }
        }
        Line {
            text: Texts.of("Tournament/LaunchAutomatically")
            note: Texts.of("Tournament/LaunchAutomaticallyNote")
            Switch { enabled: false }
        }
        Label {
            topPadding: Theme.room
            text: Texts.of("Tournament/PlatformDecides")
            color: Theme.soft
            font.pixelSize: Theme.label
        }
    }

    TournamentSide {
        page: form.page
        showsColumn: form.showsColumn
        commit: Texts.of("Tournament/Create")
        onWent: form.manager.create()

        ActionButton {
            objectName: "CloseSettings"
            anchors.verticalCenter: heading.verticalCenter
            x: -14
            visible: form.changing
            sign: "left"
            signSize: Theme.signSmall
            ink: Theme.soft
            kind: ActionButton.Aside
            onClicked: form.changing = false
        }
        Label {
            id: heading
            x: form.changing ? 28 : 0
            text: Texts.of("Settings/Title")
            color: Theme.soft
            font.pixelSize: Theme.label
        }
        Column {
            anchors { left: parent.left; right: parent.right; top: heading.bottom; topMargin: Theme.gap }
            visible: !form.changing

            SettingSummary {
                width: parent.width
                rows: form.manager.summary
            }
            Item { width: 1; height: Theme.pad }
            ActionButton {
                objectName: "ChangeSettings"
                width: parent.width
                height: 44
                text: Texts.of("Settings/Change")
                sign: "options"
                onClicked: form.changing = true
            }
        }
        Flickable {
            anchors { left: parent.left; right: parent.right; rightMargin: -Theme.pad; top: heading.bottom; bottom: parent.bottom; topMargin: Theme.gap }
            visible: form.changing
            contentHeight: settings.height
            boundsBehavior: Flickable.StopAtBounds
            clip: true
            T.ScrollBar.vertical: ScrollBar {}

            Column {
                id: settings
                width: parent.width - Theme.pad
                spacing: Theme.gap

                Label {
                    width: parent.width
                    text: Texts.of("Tournament/PlatformsSettings")
                    color: Theme.soft
                    wrapMode: Text.Wrap
                    font.pixelSize: Theme.compact ? Theme.caption : Theme.readable(13)
                }
                SettingList {
                    width: parent.width
                    rows: form.manager.settings.rows
                    explains: true
                    onAsked: name => form.manager.settings.explain(name)
                    onChanged: (name, value) => form.manager.settings.change(name, value)
                }
            }
        }
    }
}
