import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Menu

/// What a new lobby is like.
Item {
    id: root
    required property NewLobbyManager manager

    implicitHeight: 260

    Label {
        anchors.bottom: parent.bottom
        height: Theme.touch
        text: Texts.of("NewLobby/SettingsLater")
        color: Theme.soft
        font.pixelSize: Theme.label
    }
}
