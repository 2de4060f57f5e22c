import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Menu

MenuPage {
    id: root
    required property TournamentManager manager
    readonly property int stage: manager.stage

    tweener: manager.tweener
    title: Texts.of(stage === TournamentManager.New ? "Tournament/New" : "Tournament/Title")
    hasBack: true
    contentHeight: stage === TournamentManager.New ? 314 : stage === TournamentManager.Players ? 443 : matches.wantedHeight
    onStageChanged: showsColumn = false
    onBack: manager.back()
    besideTitle: [
        Label {
            anchors.verticalCenter: parent.verticalCenter
            text: root.stage === TournamentManager.Matches ? root.manager.host : root.manager.count
            width: Math.min(implicitWidth, 360)
            elide: Text.ElideRight
            color: Theme.soft
            font.pixelSize: Theme.label
        }
    ]
    corner: [
        Row {
            spacing: 28

            Repeater {
                model: root.manager.facts
                Label {
                    required property int index
                    required property string modelData
                    readonly property bool isState: index === 2
                    text: modelData
                    color: isState ? Theme.text : Theme.soft
                    font { pixelSize: Theme.label; weight: isState ? Font.Bold : Font.Medium }
                }
            }
        },
        ActionButton {
            objectName: "ShowColumn"
            visible: Theme.compact && (root.stage === TournamentManager.New
                                       || (root.stage === TournamentManager.Players && root.manager.invites))
            text: Texts.of(root.stage === TournamentManager.New ? "Settings/Title" : "Tournament/Friends")
            sign: root.stage === TournamentManager.New ? "options" : "person"
            current: root.showsColumn
            onClicked: root.showsColumn = !root.showsColumn
        }
    ]

    TournamentForm {
        anchors.fill: parent
        visible: root.stage === TournamentManager.New
        manager: root.manager
        page: root
        showsColumn: root.showsColumn
    }
    TournamentPlayers {
        anchors.fill: parent
        visible: root.stage === TournamentManager.Players
        manager: root.manager
        page: root
        showsColumn: root.showsColumn
    }
    TournamentMatches {
        id: matches
        anchors.fill: parent
        visible: root.stage === TournamentManager.Matches
        manager: root.manager
    }
}
