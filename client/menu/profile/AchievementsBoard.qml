import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Menu

/// What somebody has earned, and what there is to earn.
Item {
    id: root
    required property AchievementsManager manager
    implicitHeight: heading.height

    Row {
        id: heading
        spacing: Theme.gap

        Label {
            text: Texts.of("Profile/Achievements")
            color: Theme.soft
            font { pixelSize: Theme.label; weight: Font.DemiBold }
        }
        Label {
            text: root.manager.earned
            font { pixelSize: Theme.label; weight: Font.Bold }
        }
    }
}
