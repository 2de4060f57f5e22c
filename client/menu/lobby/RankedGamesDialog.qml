import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Menu

DialogBox {
    id: root
    required property RankedGamesManager manager
    // The counter is null at the end of the program, when it is deleted before this dialog.
    readonly property Counter games: manager.games
    readonly property int count: games?.value ?? 0

    component Step: ActionButton {
        anchors.verticalCenter: parent.verticalCenter
        width: 56
        height: width
        signSize: Theme.signSmall
    }

    tweener: manager.tweener
    boxWidth: 600
    text: Texts.of("RankedGames/HowMany")
    onCancelled: manager.cancel()
    buttons: [
        ActionButton {
            objectName: "CancelRankedGames"
            height: Theme.touch + Theme.hair
            leftPadding: 20
            text: Texts.of("Generic/Cancel")
            onClicked: root.manager.cancel()
        },
        ActionButton {
            objectName: "WaitForGames"
            height: Theme.touch + Theme.hair
            leftPadding: 20
            enabled: root.manager.canCommit
            text: root.manager.commit
            kind: ActionButton.Commit
            onClicked: root.manager.submit()
        }
    ]

    Item {
        width: parent.width
        height: 118

        Row {
            anchors.horizontalCenter: parent.horizontalCenter
            height: 96

            Step {
                objectName: "FewerGames"
                sign: "minus"
                enabled: root.count > 0
                onClicked: root.games.minus()
            }
            Label {
                width: 120
                anchors.verticalCenter: parent.verticalCenter
                horizontalAlignment: Text.AlignHCenter
                text: root.count
                font { pixelSize: 56; weight: Font.Light }
            }
            Step {
                objectName: "MoreGames"
                sign: "plus"
                enabled: root.count < root.games?.maxValue
                ControllerSelectable.role: ControllerSelectable.Offered
                onClicked: root.games.plus()
            }
        }
        Row {
            anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 18 }
            spacing: 6

            Repeater {
                model: root.games?.maxValue ?? 0
                Rectangle {
                    required property int index
                    width: 30
                    height: 6
                    radius: 3
                    color: index < root.count ? Theme.text : Theme.line
                }
            }
        }
    }
    ThinLine {
        width: parent.width
    }
    Item {
        width: parent.width
        height: 76

        Column {
            anchors { left: parent.left; right: fast.left; rightMargin: Theme.gap; verticalCenter: parent.verticalCenter }
            spacing: 2

            Label {
                width: parent.width
                text: Texts.of("RankedGames/Fast")
                font { pixelSize: Theme.body; weight: Font.DemiBold }
            }
            Label {
                width: parent.width
                text: Texts.of("RankedGames/FastNote")
                color: Theme.soft
                wrapMode: Text.Wrap
                font.pixelSize: Theme.label
            }
        }
        Switch {
            id: fast
            objectName: "FastGame"
            anchors { right: parent.right; verticalCenter: parent.verticalCenter }
            on: root.manager.fast
            onSwitched: on => root.manager.chooseFast(on)
        }
    }
}
