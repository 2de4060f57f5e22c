import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Commands
import Ulvar.Pieces

Page {
    id: piece
    /// Silent until something is clicked.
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

    Section {
        title: "Sounds"

        Toggle {
            width: 240
            text: "Play them"
            checked: piece.sounds?.effects ?? true
            onClicked: piece.speakers().switchEffects(checked)
        }
        Repeater {
            model: SoundList.effects
            ActionButton {
                required property string modelData
                text: modelData
                onClicked: piece.speakers().play(modelData)
            }
        }
    }
    Section {
        title: "Music"

        Toggle {
            width: 240
            text: "Play it"
            checked: piece.sounds?.music ?? true
            onClicked: piece.speakers().switchMusic(checked)
        }
        Sample {
            caption: "Fades to this volume"
            ValueSlider {
                value: 1
                onPressedChanged: if (!pressed) piece.speakers().fadeTrack(value)
            }
        }
        Repeater {
            model: SoundList.music
            ActionButton {
                required property string modelData
                text: modelData
                onClicked: piece.speakers().playTrack(modelData)
            }
        }
    }
}
