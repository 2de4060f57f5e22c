import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Menu

MenuPage {
    id: root
    required property OptionsManager manager
    readonly property var speeds: ["Slow", "Normal", "Fast", "VeryFast", "AtOnce"]

    tweener: manager.tweener
    title: Texts.of("Menu/Options")
    panelWidth: 680
    contentHeight: area.y + rows.height + foot.height + 2 * Theme.wide

    component OptionRow: Item {
        id: row
        property string text
        property string note
        property real margin: Theme.pad
        default property alias control: place.data

        width: rows.width
        height: Math.max(Theme.touch, place.height) + 10

        Row {
            anchors.verticalCenter: parent.verticalCenter
            spacing: Theme.room

            Label {
                id: words
                text: row.text
                font.pixelSize: Theme.label + 1
            }
            Label {
                anchors.baseline: words.baseline
                width: Math.min(implicitWidth, place.x - words.width - 2 * Theme.room)
                wrapMode: Text.WordWrap
                text: row.note
                color: Theme.faint
                font.pixelSize: Theme.label
            }
        }
        Row {
            id: place
            anchors { right: parent.right; rightMargin: row.margin; verticalCenter: parent.verticalCenter }
            spacing: Theme.gap
        }
    }
    // The slider's line is as long as the lists below it. The handle juts out, and can be pressed there, too.
    component LongSlider: ValueSlider {
        width: leftPadding + 280 + Theme.pad
        rightPadding: Theme.pad + (Theme.compact ? Theme.gap : 0)
    }
    component Divider: Item {
        width: rows.width
        height: 21

        ThinLine {
            anchors.verticalCenter: parent.verticalCenter
            width: parent.width - Theme.pad
        }
    }

    ScrollArea {
        id: area
        y: Theme.compact ? 0 : 1 - Theme.pad
        width: parent.width + Theme.pad
        height: parent.height - y - foot.height - (Theme.compact ? Theme.pad : Theme.wide)

        Column {
            id: rows
            // Nothing can be pressed outside its row, so the rows also take the room beside the scroll bar.
            width: area.width

            OptionRow {
                text: Texts.of("Options/Music")
                Switch { objectName: "MusicSwitch"; on: root.manager.music; onSwitched: on => root.manager.switchMusic(on) }
            }
            OptionRow {
                text: Texts.of("Options/Sounds")
                Switch { objectName: "SoundsSwitch"; on: root.manager.sounds; onSwitched: on => root.manager.switchSounds(on) }
            }
            OptionRow {
                text: Texts.of("Options/Volume")
                margin: 0
                LongSlider {
                    objectName: "VolumeSlider"
                    to: 20
                    stepSize: 1
                    value: root.manager.volume
                    onMoved: root.manager.setVolume(Math.round(value))
                }
            }
            Divider {}
            OptionRow {
                text: Texts.of("Options/Speed")
                margin: 0
                LongSlider {
                    objectName: "SpeedSlider"
                    to: root.speeds.length - 1
                    stepSize: 1
                    showsSteps: true
                    value: root.manager.speed
                    onMoved: root.manager.chooseSpeed(Math.round(value))

                    Label {
                        anchors { right: parent.left; rightMargin: Theme.room - parent.leftPadding; verticalCenter: parent.verticalCenter }
                        text: Texts.of("Options/" + (root.speeds[root.manager.speed] ?? "Normal"))
                        color: Theme.soft
                        font.pixelSize: Theme.label
                    }
                }
            }
            OptionRow {
                text: Texts.of("Options/AutoConfirm")
                note: Texts.of("Options/AutoConfirmNote")
                Switch { objectName: "AutoConfirmSwitch"; on: root.manager.autoConfirm; onSwitched: on => root.manager.switchAutoConfirm(on) }
            }
            OptionRow {
                text: Texts.of("Options/FastPanels")
                note: Texts.of("Options/FastPanelsNote")
                Switch { objectName: "FastPanelsSwitch"; on: root.manager.fastPanels; onSwitched: on => root.manager.switchFastPanels(on) }
            }
            OptionRow {
                text: Texts.of("Options/FineGraphics")
                Switch { objectName: "FineGraphicsSwitch"; on: root.manager.fineGraphics; onSwitched: on => root.manager.switchFineGraphics(on) }
            }
            OptionRow {
                visible: root.manager.canEnlargeControls
                text: Texts.of("Options/LargeControls")
                note: Texts.of("Options/LargeControlsNote")
                // The window's size decides until the user has chosen.
                Switch { objectName: "LargeControlsSwitch"; on: Theme.compact; onSwitched: on => root.manager.switchLargeControls(on) }
            }
            Divider {}
            OptionRow {
                visible: root.manager.canChangeWindow
                text: Texts.of("Options/FullScreen")
                Switch { objectName: "FullScreenSwitch"; on: root.manager.fullScreen; onSwitched: on => root.manager.switchFullScreen(on) }
            }
            OptionRow {
                visible: root.manager.canChangeWindow
                text: Texts.of("Options/Resolution")
                Selector {
                    objectName: "ResolutionList"
                    width: 280
                    enabled: !root.manager.fullScreen
                    model: root.manager.resolutions
                    chosen: root.manager.resolution
                    onPicked: index => root.manager.chooseResolution(index)
                }
            }
            Divider { visible: root.manager.canChangeWindow }
            OptionRow {
                text: Texts.of("Options/Language")
                Grid {
                    columns: 4
                    spacing: Theme.gap
                    Repeater {
                        model: root.manager.languages
                        ActionButton {
                            required property string modelData
                            objectName: "Language" + modelData
                            width: Theme.compact ? 140 : 110
                            text: Texts.of("Options/Language" + modelData)
                            current: root.manager.language === modelData
                            onClicked: root.manager.chooseLanguage(modelData)
                        }
                    }
                }
            }
        }
    }
    Item {
        id: foot
        anchors.bottom: parent.bottom
        width: parent.width
        height: Theme.touch + Theme.hair

        Row {
            height: parent.height
            spacing: Theme.gap

            ActionButton {
                objectName: "ReportProblem"
                visible: root.manager.canReport
                height: parent.height
                text: Texts.of("Options/ReportProblem")
                sign: "warning"
                kind: root.manager.problemHappened ? ActionButton.Final : ActionButton.Choice
                onClicked: root.manager.reportProblem()
            }
            ActionButton {
                objectName: "SignIn"
                height: parent.height
                visible: root.manager.canSignIn
                text: Texts.of("Account/SignIn")
                sign: "person"
                onClicked: root.manager.signIn()
            }
        }
        Row {
            anchors { right: parent.right; rightMargin: -Theme.room; verticalCenter: parent.verticalCenter }

            ActionButton {
                objectName: "Licence"
                text: Texts.of("Options/Licence")
                kind: ActionButton.Aside
                ink: Theme.soft
                onClicked: root.manager.showLicence()
            }
            ActionButton {
                objectName: "Privacy"
                text: Texts.of("Options/Privacy")
                kind: ActionButton.Aside
                ink: Theme.soft
                onClicked: root.manager.showPrivacy()
            }
        }
    }
}
