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
    readonly property real lineHeight: Theme.compact ? 72 : 64

    onVisibleChanged: changing = false

    component Line: Item {
        property string text
        property string note

        width: parent.width
        height: form.lineHeight

        Column {
            anchors.verticalCenter: parent.verticalCenter
            spacing: 2

            Label {
                text: parent.parent.text
                font { pixelSize: Theme.readable(Theme.compact ? 16 : 15); weight: Font.DemiBold }
            }
            Label {
                visible: text
                text: parent.parent.note
                color: Theme.soft
                font.pixelSize: Theme.compact ? Theme.caption : Theme.readable(13)
            }
        }
        ThinLine {
            anchors.bottom: parent.bottom
            width: parent.width
        }
    }
    component Fixed: Dropdown {
        anchors { right: parent.right; verticalCenter: parent.verticalCenter }
        width: 220
        height: Theme.touch + Theme.hair
        enabled: false
    }
    component Rule: Switch {
        anchors { right: parent.right; verticalCenter: parent.verticalCenter }
    }
    component Number: CounterBox {
        anchors { right: parent.right; verticalCenter: parent.verticalCenter }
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
            Number {
                objectName: "Fewest"
                counter: form.manager.fewest
            }
        }
        Line {
            text: Texts.of("Tournament/Most")
            Number {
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
            Rule {
                objectName: "OpenToAll"
                on: form.manager.forAll
                onSwitched: on => form.manager.openToAll(on)
            }
        }
        Line {
            text: Texts.of("Tournament/PlayersInvite")
            Rule { enabled: false }
        }
        Line {
            text: Texts.of("Tournament/LaunchAutomatically")
            note: Texts.of("Tournament/LaunchAutomaticallyNote")
            Rule { enabled: false }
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
            anchors { left: parent.left; right: parent.right; top: heading.bottom; bottom: parent.bottom; topMargin: Theme.gap }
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
