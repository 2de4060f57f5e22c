import QtQuick
import QtQuick.Templates as T
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Menu

/// All achievements; those that the player has earned are brighter. The one under the pointer is explained.
Column {
    id: root
    required property AchievementsManager manager
    readonly property var achievements: manager.achievements
    readonly property var counts: manager.counts
    property int current: -1
    spacing: Theme.pad

    Item {
        width: parent.width
        // Phones have no room for the heading and the achievement's title in one line.
        height: heading.height * (Theme.compact ? 2 : 1)

        Row {
            id: heading
            spacing: 6

            Heading {
                text: Texts.of("Profile/Achievements")
            }
            Label {
                text: Texts.of("Generic/OutOf").replace("%1", root.manager.earned).replace("%2", root.achievements.length)
                font { pixelSize: Theme.label; weight: Font.Bold }
            }
            // The planets gain colour with the share of the achievements.
            Repeater {
                model: 7
                Rectangle {
                    required property int index
                    anchors.verticalCenter: parent.verticalCenter
                    width: Theme.gap
                    height: width
                    radius: width / 2
                    color: 7 * root.manager.earned >= (index ? (index + 1) * root.achievements.length : 1) ? Theme.kindColors[index] : Theme.line
                }
            }
        }
        Row {
            x: Theme.compact ? 0 : parent.width - width
            y: parent.height - height
            visible: root.current >= 0
            spacing: 10

            Label {
                objectName: "AchievementTitle"
                text: root.achievements[root.current]?.title ?? ""
                font { pixelSize: Theme.label; weight: Font.Bold }
            }
            Label {
                text: root.achievements[root.current]?.text ?? ""
                color: Theme.soft
                font.pixelSize: Theme.label
            }
        }
    }
    Grid {
        id: grid
        readonly property int place: Theme.compact ? Theme.touch : 46
        columns: Math.floor((width + 10) / (place + 10))
        width: parent.width
        columnSpacing: (width - columns * place) / (columns - 1)
        rowSpacing: 10

        Repeater {
            model: root.achievements.length
            T.Button {
                id: entry
                required property int index
                readonly property var achievement: root.achievements[index]
                readonly property int count: root.counts[index] ?? 0

                objectName: "Achievement" + index
                text: achievement.title
                implicitWidth: grid.place
                implicitHeight: grid.place
                hoverEnabled: true
                focusPolicy: Qt.StrongFocus
                onHoveredChanged: if (hovered && !InputTypeHelper.touches) root.current = index
                onVisualFocusChanged: root.current = visualFocus ? index : -1
                // The first tap on an achievement shows what it is for. The next tap opens its scenario.
                onClicked: root.current === index ? root.manager.open(index) : root.current = index

                background: Rectangle {
                    readonly property bool current: entry.index === root.current
                    radius: entry.achievement.portrait ? width / 2 : Theme.corner
                    color: entry.count ? current ? Theme.hover : Theme.raised : "transparent"
                    border { width: current ? 2 : Theme.thin; color: current ? Theme.chosen : entry.count ? Theme.edge : Theme.line }
                    FocusRing { anchors.margins: 0; shown: entry.visualFocus }
                }
                contentItem: Item {
                    Sign {
                        anchors.centerIn: parent
                        name: entry.achievement.sign
                        tint: entry.count ? Theme.text : Theme.edge
                        size: Theme.sign + 2
                    }
                    Label {
                        anchors { right: parent.right; bottom: parent.bottom; rightMargin: 5; bottomMargin: 2 }
                        visible: entry.count > 1
                        text: entry.count
                        font { pixelSize: Theme.caption; weight: Font.Bold }
                    }
                }
            }
        }
    }
}
