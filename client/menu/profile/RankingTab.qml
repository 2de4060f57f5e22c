import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Menu

/// The best players, and those around this one.
Item {
    id: root
    required property RankingManager manager

    Label {
        anchors.centerIn: parent
        text: Texts.of("Profile/NoRanking")
        color: Theme.faint
    }
}
