import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Tutorial

MenuPage {
    id: root
    required property LearnManager manager
    readonly property int columns: Theme.compact ? 2 : 3
    readonly property real gap: Theme.compact ? Theme.gap : Theme.pad

    tweener: manager.tweener
    title: Texts.of("Tutorial/Learn")
    contentHeight: tabs.height + Theme.wide + list.contentHeight

    component Title: Heading { height: Theme.sign + Theme.hair }
    component Cards: Grid {
        id: cards
        property var entries: []
        signal chosen(int index)

        columns: root.columns
        columnSpacing: root.gap
        rowSpacing: root.gap

        Repeater {
            model: cards.entries.length
            LearnCard {
                required property int index
                width: (list.contentWidth - (root.columns - 1) * root.gap) / root.columns
                entry: cards.entries[index] ?? {}
                onClicked: cards.chosen(index)
            }
        }
    }

    PageTabs {
        id: tabs
        x: -18
        y: Theme.compact ? -4 : -11
        width: parent.width + 18
        tabs: ["Rules", "Controls", "Questions"].map(name => ({ text: Texts.of("Tutorial/" + name) }))
        current: root.manager.filter
        onChosen: index => root.manager.choose(index)
    }
    ThinLine {
        anchors.bottom: tabs.bottom
        x: -root.margin
        width: parent.width + 2 * root.margin
    }
    ScrollArea {
        id: list
        anchors { left: parent.left; right: parent.right; top: tabs.bottom; bottom: parent.bottom; topMargin: Theme.wide; rightMargin: -Theme.pad }
        contentHeight: content.height

        Column {
            id: content
            width: list.contentWidth
            spacing: Theme.gap

            Title {
                visible: rules.visible
                text: Texts.of("Tutorial/PlayTheTutorial")
            }
            Cards {
                id: rules
                visible: entries.length > 0
                entries: root.manager.chapters
                onChosen: index => root.manager.startChapter(index)
            }
            Item {
                visible: references.visible
                width: 1
                height: Theme.pad
            }
            Title {
                visible: references.visible
                text: Texts.of("Tutorial/LookItUp")
            }
            Cards {
                id: references
                visible: entries.length > 0
                entries: root.manager.references
                onChosen: index => root.manager.openReference(index)
            }

            Grid {
                visible: root.manager.filter === 1
                columns: 2
                flow: Grid.TopToBottom
                rows: Math.ceil(root.manager.controls.length / 2)
                columnSpacing: Theme.wide
                rowSpacing: 0

                Repeater {
                    model: root.manager.controls.length
                    Item {
                        id: control
                        required property int index
                        readonly property var entry: root.manager.controls[index] ?? {}
                        width: (list.contentWidth - Theme.wide) / 2
                        height: Theme.touch + Theme.gap

                        Label {
                            anchors.verticalCenter: parent.verticalCenter
                            width: meaning.x - Theme.gap
                            wrapMode: Text.Wrap
                            text: control.entry.title ?? ""
                            font.weight: Font.Bold
                        }
                        Label {
                            id: meaning
                            x: parent.width * (Theme.compact ? 0.42 : 0.36)
                            anchors.verticalCenter: parent.verticalCenter
                            width: parent.width - x
                            wrapMode: Text.Wrap
                            text: control.entry.text ?? ""
                            color: Theme.soft
                        }
                        ThinLine {
                            anchors.bottom: parent.bottom
                            width: parent.width
                        }
                    }
                }
            }

            Column {
                visible: root.manager.filter === 2
                width: parent.width
                spacing: Theme.gap

                Repeater {
                    model: root.manager.questions.length
                    QuestionEntry {
                        required property int index
                        width: list.contentWidth
                        entry: root.manager.questions[index] ?? {}
                        onHeightChanged: if (open) list.reveal(this)
                        onPlay: root.manager.playVideo(entry.url)
                    }
                }
            }
        }
    }
}
