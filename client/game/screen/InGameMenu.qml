import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Game

Modal {
    id: root
    required property InGameMenuManager manager

    component Entry: ActionButton {
        required property string name
        width: root.column
        text: Texts.of("InGameMenu/" + name)
    }
    component Setting: Switch { width: (content.width + settings.columnSpacing) / settings.columns - settings.columnSpacing }

    /// The width of a button. Phones are too low for one column, so they have two.
    readonly property real column: Theme.compact ? (content.width - Theme.pad) / 2 : content.width

    anchors.fill: parent
    open: manager.tweener.open
    onCancelled: manager.close()

    Tweened {
        tweener: root.manager.tweener
        PanelLayout { name: "Enter"; seconds: Theme.normal / 1000 }
        PanelLayout { name: "Exit"; seconds: Theme.normal / 1000; opacity: 0 }

        Veil { anchors.fill: parent; onClicked: root.manager.close() }
    }
    Tweened {
        tweener: root.manager.tweener
        PanelLayout { name: "Enter"; seconds: Theme.normal / 1000; easing: Theme.easeIn }
        PanelLayout { name: "Exit"; seconds: Theme.normal / 1000; easing: Theme.easeOut; y: Theme.wide; opacity: 0 }

        Panel {
            anchors.centerIn: parent
            width: Theme.compact ? 40 * Theme.label : 320
            height: content.height + 2 * Theme.wide
            border.color: Theme.soft

            Flow {
                id: content
                anchors { left: parent.left; right: parent.right; top: parent.top; margins: Theme.wide }
                spacing: Theme.pad

                Item {
                    width: parent.width + Theme.gap
                    height: Theme.touch

                    Label {
                        anchors.verticalCenter: parent.verticalCenter
                        text: Texts.of("InGameMenu/Title")
                        font { pixelSize: Theme.title; weight: Font.DemiBold }
                    }
                    ActionButton {
                        objectName: "close"
                        anchors.right: parent.right
                        sign: "close"
                        kind: ActionButton.Aside
                        onClicked: root.manager.close()
                    }
                }
                Entry {
                    name: root.manager.wayOut
                    sign: ({ RunningGames: "left", Replays: "person", Chapters: "help" })[root.manager.wayOut]
                    onClicked: root.manager.leave()
                }
                Entry {
                    name: "Notes"
                    visible: root.manager.hasNotes
                    sign: "notes"
                    onClicked: root.manager.openNotes()
                }
                Entry {
                    name: "SaveCopy"
                    visible: root.manager.canSaveCopy
                    sign: "copy"
                    onClicked: root.manager.saveCopy()
                }
                Entry {
                    name: "RankedGame"
                    visible: root.manager.canPlayRanked
                    sign: "trophy"
                    onClicked: root.manager.playRanked()
                }
                Grid {
                    id: settings
                    columns: Theme.compact ? 2 : 1
                    // The space makes clear that each switch belongs to the name at its left.
                    columnSpacing: 2 * Theme.wide
                    rowSpacing: Theme.compact ? Theme.pad : 0

                    Setting {
                        text: Texts.of("InGameMenu/Music")
                        on: root.manager.music
                        onSwitched: on => root.manager.switchMusic(on)
                    }
                    Setting {
                        text: Texts.of("InGameMenu/Sounds")
                        on: root.manager.sounds
                        onSwitched: on => root.manager.switchSounds(on)
                    }
                    Setting {
                        text: Texts.of("InGameMenu/AutoConfirm")
                        on: root.manager.autoConfirm
                        onSwitched: on => root.manager.switchAutoConfirm(on)
                    }
                    Setting {
                        text: Texts.of("InGameMenu/TiltedBoard")
                        on: root.manager.tiltedBoard
                        onSwitched: on => root.manager.tiltBoard(on)
                    }
                    Setting {
                        text: Texts.of("InGameMenu/RetroLook")
                        on: root.manager.retroLook
                        onSwitched: on => root.manager.switchRetroLook(on)
                    }
                }
                Entry {
                    name: "ReportBug"
                    visible: root.manager.canReport
                    sign: "messages"
                    onClicked: root.manager.reportBug()
                }
                Entry {
                    name: "Surrender"
                    visible: root.manager.canSurrender
                    sign: "warning"
                    kind: ActionButton.Final
                    onClicked: root.manager.surrender()
                }
            }
        }
    }
}
