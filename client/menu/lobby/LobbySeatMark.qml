import QtQuick
import Ulvar.Stage
import Ulvar.Elements

/// A lobby's seat in a list: dashed if it is free, ringed for a friend, white for the user.
Plate {
    id: mark
    /// Who sits there: own, friend, computer, other or nobody.
    property string who
    readonly property bool isFree: who === "nobody"

    implicitWidth: 26
    implicitHeight: 26
    radius: width / 2
    line: isFree ? Plate.Dashed : Plate.Solid
    color: isFree ? "transparent" : who === "own" ? Theme.text : Theme.edge
    edge: who === "friend" ? Theme.text : Theme.edge
    thickness: isFree || who === "friend" ? 2 : 0

    Sign {
        anchors.centerIn: parent
        visible: !mark.isFree
        name: mark.who === "computer" ? "computer" : "person"
        tint: mark.who === "own" ? Theme.ink : Theme.text
        size: Theme.signTiny
    }
}
