import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Menu

/// How somebody has played, and what they have earned.
Item {
    id: root
    required property StatisticsManager manager
    required property AchievementsManager achievements

    Label {
        anchors.centerIn: parent
        visible: !root.manager.rating
        text: Texts.of("Profile/NoGames")
        color: Theme.faint
    }
    AchievementsBoard {
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom }
        manager: root.achievements
    }
}
