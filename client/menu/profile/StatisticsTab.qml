import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Menu

ScrollArea {
    id: root
    required property StatisticsManager manager
    required property AchievementsManager achievements

    Column {
        width: parent.width
        spacing: 28

        Label {
            visible: root.manager.failed || root.achievements.failed
            text: Texts.of("Profile/ResultsNotLoaded")
            color: Theme.soft
        }
        ResultCards {
            width: parent.width
            visible: root.manager.plays
            results: root.manager.results
        }
        Label {
            visible: root.manager.newcomer
            text: Texts.of("Profile/NoGames")
            color: Theme.faint
        }
        ComputersTable {
            width: parent.width
            manager: root.manager
        }
        AchievementsBoard {
            width: parent.width
            manager: root.achievements
        }
        Repeater {
            model: root.manager.otherGames
            Column {
                id: other
                required property var modelData
                width: parent.width
                spacing: Theme.pad

                Item {
                    width: parent.width
                    height: Theme.wide

                    CloudImage {
                        id: badge
                        width: pictureSize.width > 0 ? height : 0
                        height: parent.height
                        path: `products/${other.modelData.game}/badge`
                    }
                    Label {
                        anchors { left: badge.right; leftMargin: badge.width > 0 ? Theme.gap : 0; verticalCenter: parent.verticalCenter }
                        text: other.modelData.title
                        font { pixelSize: Theme.label; weight: Font.DemiBold }
                    }
                    Label {
                        anchors { right: parent.right; verticalCenter: parent.verticalCenter }
                        visible: other.modelData.known
                        text: Texts.of("Profile/EarnedOf").replace("%1", other.modelData.earned).replace("%2", other.modelData.toEarn)
                        color: Theme.soft
                        font.pixelSize: Theme.label
                    }
                }
                ResultCards {
                    width: parent.width
                    results: other.modelData
                }
            }
        }
    }
}
