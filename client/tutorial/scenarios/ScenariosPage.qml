import QtQuick
import QtQuick.Templates as T
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements
import Ulvar.Tutorial

ColumnPage {
    id: root
    required property ScenariosManager manager
    readonly property int chosen: manager.selected
    /// Whether a phone shows the best scores and rewards in the place of the description.
    property bool showsMore: false

    tweener: manager.tweener
    title: Texts.of("Scenarios/Scenarios")
    hasBack: true
    mainHeight: 816
    // Wide enough for the longest title and its stars.
    columnWidth: Theme.compact ? Math.max(0.303 * panel.width, 92 + 14.2 * Theme.label) : 373
    onChosenChanged: {
        showsMore = false;
        list.positionViewAtIndex(chosen, ListView.Contain);
    }
    onOpenChanged: showsMore = false
    onBack: manager.back()
    corner: [
        ActionButton {
            objectName: "BestScores"
            visible: Theme.compact
            sign: "trophy"
            current: root.showsMore
            onClicked: root.showsMore = !root.showsMore
        }
    ]

    column: ListView {
        id: list
        y: Theme.compact ? 0 : -3
        width: parent.width
        height: parent.height - y - Theme.gap
        clip: true
        interactive: contentHeight > height
        boundsBehavior: Flickable.StopAtBounds
        T.ScrollBar.vertical: ScrollBar {}
        model: root.manager.scenarios.length
        delegate: ColumnEntry {
            id: row
            required property int index
            readonly property var scenario: root.manager.scenarios[index] ?? {}

            width: list.width
            text: scenario.title ?? ""
            sign: scenario.sign ?? ""
            current: index === root.manager.selected
            onClicked: root.manager.select(index)

            Stars {
                anchors.verticalCenter: parent.verticalCenter
                count: row.scenario.stars ?? 0
            }
            ClickSound {}
        }
    }
    Item {
        id: page
        anchors.fill: parent
        readonly property int sideWidth: 294
        readonly property var scenario: root.manager.scenarios[root.manager.selected] ?? {}
        readonly property var earned: scenario.earned ?? []

        ScenarioPicture {
            id: picture
            y: Theme.thin
            width: parent.width
            height: Theme.compact ? 170 : 356
            planets: root.manager.planets
            painted: root.manager.picture
            middle: Theme.compact ? 0.7 : 0.672

            Column {
                x: 30
                y: Theme.compact ? 22 : 24
                spacing: Theme.hair + 2

                Label {
                    text: page.scenario.title ?? ""
                    font { pixelSize: Theme.display; weight: Font.Light }
                }
                Row {
                    spacing: Theme.gap
                    Sign { anchors.verticalCenter: parent.verticalCenter; name: "person"; tint: Theme.soft; size: Theme.signSmall }
                    Label {
                        text: root.manager.opponents
                        color: Theme.soft
                        font.pixelSize: Theme.label
                    }
                }
            }
        }
        ThinLine {
            anchors.top: picture.bottom
            width: parent.width
        }

        Column {
            x: 30
            anchors { top: picture.bottom; topMargin: Theme.compact ? Theme.room : 30 }
            width: Theme.compact ? parent.width - 60 : 640
            visible: !Theme.compact || !root.showsMore
            spacing: Theme.pad

            Heading {
                text: Texts.of("Scenarios/Difficulty")
            }
            Row {
                id: difficulty
                spacing: 22

                ActionButton {
                    objectName: "Easier"
                    width: 44
                    height: 44
                    sign: "minus"
                    enabled: root.manager.canDecrease
                    onClicked: root.manager.setLevel(root.manager.level - 1)
                }
                Stars {
                    anchors.verticalCenter: parent.verticalCenter
                    count: root.manager.level
                    size: 30
                    spacing: 10
                }
                ActionButton {
                    objectName: "Harder"
                    width: 44
                    height: 44
                    sign: "plus"
                    enabled: root.manager.canIncrease
                    onClicked: root.manager.setLevel(root.manager.level + 1)
                }
                Label {
                    anchors.verticalCenter: parent.verticalCenter
                    width: Math.min(implicitWidth, difficulty.parent.width - x)
                    visible: root.manager.isNextLocked
                    wrapMode: Text.Wrap
                    text: Texts.of("Scenarios/WinForNext")
                    color: Theme.soft
                    font.pixelSize: Theme.label
                }
            }
            Item { width: 1; height: Theme.compact ? 0 : Theme.gap }
            Repeater {
                model: root.manager.description.length
                Label {
                    required property int index
                    width: parent.width
                    wrapMode: Text.Wrap
                    lineHeight: 1.15
                    text: root.manager.description[index] ?? ""
                    color: index === 0 ? Theme.text : Theme.soft
                    font.pixelSize: Theme.compact ? Theme.body : 18
                }
            }
        }

        Column {
            anchors { right: parent.right; rightMargin: 30; top: picture.bottom; topMargin: Theme.compact ? Theme.room : 30 }
            width: Theme.compact ? page.width - 60 : page.sideWidth
            visible: !Theme.compact || root.showsMore

            Heading {
                height: Theme.sign
                text: Texts.of("Scenarios/BestScores")
            }
            Repeater {
                model: root.manager.bestScores.length
                Item {
                    id: score
                    required property int index
                    readonly property string points: root.manager.bestScores[index] ?? ""
                    width: parent.width
                    height: 36

                    Stars {
                        anchors.verticalCenter: parent.verticalCenter
                        count: score.index + 1
                        total: count
                        size: Theme.signSmall
                    }
                    Label {
                        anchors { right: parent.right; verticalCenter: parent.verticalCenter }
                        text: score.points
                        color: score.points === "–" ? Theme.faint : Theme.text
                        font.weight: Font.Bold
                    }
                    Rectangle {
                        anchors.bottom: parent.bottom
                        width: parent.width
                        height: Theme.thin
                        color: Theme.edge
                    }
                }
            }
            Item { width: 1; height: Theme.wide }
            Row {
                height: Theme.signLarge + Theme.hair
                spacing: Theme.gap

                Heading {
                    text: Texts.of("Scenarios/Rewards")
                }
                Label {
                    text: Texts.of("Generic/OutOf").replace("%1", page.earned.filter(each => each).length).replace("%2", page.earned.length)
                    font { pixelSize: Theme.label; weight: Font.Bold }
                }
            }
            Repeater {
                model: 2
                RewardEntry {
                    required property int index
                    width: parent.width
                    reward: index
                    scenario: page.scenario
                    earned: page.earned[index] ?? false
                    onClicked: root.manager.showRewards(root.manager.selected)
                }
            }
        }
        ActionButton {
            objectName: "StartScenario"
            anchors { right: parent.right; bottom: parent.bottom; rightMargin: 30; bottomMargin: Theme.compact ? Theme.room : 24 }
            width: Theme.compact ? 240 : page.sideWidth
            height: 64
            text: Texts.of("Scenarios/Play")
            sign: "play"
            kind: ActionButton.Commit
            enabled: root.manager.selected >= 0
            onClicked: root.manager.play()
        }
    }
}
