import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// What stands in the place of an empty list: the reason, or an orbit while the list is being loaded. A list that is
/// loaded anew can have the orbit over its rows:
///
///     EmptyList { anchors.fill: list; visible: list.model.count === 0; loading: manager.loading; text: "No games" }
Item {
    property bool loading: false
    property alias text: reason.text

    Label {
        id: reason
        anchors { left: parent.left; right: parent.right; verticalCenter: parent.verticalCenter }
        visible: !parent.loading
        horizontalAlignment: Text.AlignHCenter
        wrapMode: Text.Wrap
        color: Theme.faint
    }
    WaitingOrbit {
        anchors.centerIn: parent
        visible: parent.loading
    }
}
