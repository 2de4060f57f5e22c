import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Menu

MenuPage {
    id: root
    required property TournamentManager manager

    tweener: manager.tweener
    title: Texts.of(manager.stage === TournamentManager.New ? "Tournament/New" : "Tournament/Title")
    hasBack: true
    contentHeight: 440
    onBack: manager.back()

    Label {
        anchors.centerIn: parent
        text: Texts.of("Tournament/Empty")
        color: Theme.faint
    }
}
