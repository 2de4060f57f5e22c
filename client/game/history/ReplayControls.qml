import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Game

/// The controls of a recorded game. They take the place of the action bar, because there is nothing to decide.
Panel {
    id: root
    required property ReplayManager manager
    required property ActionBarManager actionBar
    readonly property rect area: GameAreas.bar(parent?.width ?? 0, parent?.height ?? 0)

    x: area.x
    y: area.y
    width: area.width
    height: area.height
    visible: manager.shown

    Column {
        x: Theme.room + 4
        anchors.verticalCenter: parent.verticalCenter
        visible: !root.actionBar.describing
        spacing: 4

        Label {
            text: Texts.of("History/Replay")
            font { pixelSize: Theme.display; weight: Font.Light }
        }
        Label {
            objectName: "ReplayState"
            text: Texts.of(root.manager.ended ? "CallToAction/GameOver"
                           : root.manager.playing ? "History/ReplayRuns" : "History/ReplayRests")
            color: Theme.soft
            font.pixelSize: Theme.label
        }
    }
    Description {
        anchors { left: parent.left; leftMargin: Theme.room + 4; right: buttons.left; rightMargin: Theme.room }
        bar: root.actionBar
    }
    Row {
        id: buttons
        anchors { right: wayOut.left; rightMargin: Theme.wide; verticalCenter: parent.verticalCenter }
        spacing: Theme.gap

        TallButton {
            objectName: "Pause"
            visible: root.manager.playing
            text: Texts.of("History/Pause")
            sign: "pause"
            onClicked: root.manager.pause()
        }
        TallButton {
            objectName: "Step"
            visible: !root.manager.playing
            text: Texts.of("History/Step")
            sign: "right"
            onClicked: root.manager.step()
        }
        TallButton {
            objectName: "Play"
            visible: !root.manager.playing
            text: Texts.of("History/Play")
            sign: "play"
            onClicked: root.manager.play()
        }
    }
    TallButton {
        id: wayOut
        objectName: "ToMenu"
        anchors { right: parent.right; rightMargin: Theme.pad; verticalCenter: parent.verticalCenter }
        text: Texts.of("Scoring/ToMenu")
        sign: "quit"
        kind: ActionButton.Aside
        onClicked: root.manager.leave()
    }
}
