import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Menu

SettingList {
    required property LobbySettingsManager manager

    rows: manager.rows
    explains: true
    onChanged: (name, value) => manager.change(name, value)
    onAsked: name => manager.explain(name)
}
