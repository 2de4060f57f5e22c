import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements
import Ulvar.Game

/// The dialog that tells how a scenario has ended. Nothing below it can be used until the player goes on.
GameDialog {
    id: root
    required property ChallengeCompletePanelManager manager

    panel: manager
    dialogWidth: 520
    blocks: true

    ScenarioPicture {
        width: parent.width
        height: Theme.compact ? 130 : 170
        planets: root.manager.planets
    }
    Label {
        width: parent.width
        horizontalAlignment: Text.AlignHCenter
        text: root.manager.title
        font { pixelSize: Theme.display; weight: Font.Light }
    }
    Row {
        anchors.horizontalCenter: parent.horizontalCenter
        visible: root.manager.success
        spacing: Theme.room
        topPadding: Theme.pad
        bottomPadding: Theme.pad

        Repeater {
            model: Math.max(3, root.manager.stars)

            Sign {
                id: star
                required property int index
                readonly property bool won: index < root.manager.stars
                name: won ? "star" : "star-empty"
                tint: won ? Theme.points : Theme.faint
                size: 56
                scale: won && root.manager.tweener.shown ? 1 : won ? 0 : 1

                Behavior on scale {
                    SequentialAnimation {
                        PauseAnimation { duration: star.index * 500 * Theme.motion }
                        NumberAnimation { duration: Theme.slow; easing.type: Easing.OutBack }
                    }
                }
            }
        }
    }
    SignText {
        width: parent.width
        horizontalAlignment: Text.AlignHCenter
        text: root.manager.text
        color: Theme.soft
    }
    PanelButtons {
        PanelButton {
            visible: !root.manager.success
            text: Texts.of("Generic/TryAgain")
            onClicked: root.manager.tryAgain()
        }
        PanelButton {
            text: Texts.of("Scenarios/SeeScores")
            kind: ActionButton.Commit
            enabled: root.manager.canClose
            onClicked: root.manager.showScores()
        }
    }
}
