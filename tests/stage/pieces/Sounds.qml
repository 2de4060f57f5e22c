import QtQuick
import Ulvar.Stage
import Ulvar.Commands
import Ulvar.Pieces

/// Silent until something is clicked.
Item {
    id: piece
    property SoundManager sounds: null

    function speakers(): SoundManager {
        if (!sounds)
            sounds = manager.createObject(piece);
        return sounds;
    }

    Component {
        id: manager
        SoundManager {}
    }
    Column {
        anchors { fill: parent; margins: Theme.wide }
        spacing: Theme.wide

        Row {
            spacing: Theme.gap

            ActionButton {
                text: !piece.sounds || piece.sounds.music ? "Music on" : "Music off"
                onClicked: piece.speakers().switchMusic(!piece.sounds.music)
            }
            ActionButton {
                text: !piece.sounds || piece.sounds.effects ? "Sounds on" : "Sounds off"
                onClicked: piece.speakers().switchEffects(!piece.sounds.effects)
            }
        }
        Flow {
            width: parent.width
            spacing: Theme.gap

            Repeater {
                model: SoundList.effects
                ActionButton {
                    required property string modelData
                    text: modelData
                    kind: ActionButton.Aside
                    onClicked: piece.speakers().play(modelData)
                }
            }
        }
        Flow {
            width: parent.width
            spacing: Theme.gap

            Repeater {
                model: SoundList.music
                ActionButton {
                    required property string modelData
                    text: modelData
                    kind: ActionButton.Choice
                    onClicked: piece.speakers().playTrack(modelData)
                }
            }
        }
    }
}
