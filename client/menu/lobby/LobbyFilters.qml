import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Menu

/// What people look for among the public lobbies, and the way into several at once.
Item {
    id: root
    required property LobbyFiltersManager manager

    Label {
        height: Theme.touch + Theme.hair
        text: Texts.of("LobbyFilters/Title")
        font.weight: Font.DemiBold
    }
}
