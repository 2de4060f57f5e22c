import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements

/// A federation token, by its number in the rules. `green` is false after it has been spent: then it has a grey bar.
Piece {
    id: root
    property int token: -1
    property bool green: true
    property real size: 86

    readonly property var gains: Effects.federationToken(token)[0]?.gain ?? []

    implicitWidth: size * 0.895
    implicitHeight: size
    form: Plate.Token
    edge: green ? Theme.can : Theme.faint
    thickness: green ? 2.5 : 1.5

    Column {
        anchors.centerIn: parent
        spacing: root.size * 0.02
        Repeater {
            model: root.gains.length
            Amount {
                required property int index
                anchors.horizontalCenter: parent.horizontalCenter
                part: root.gains[index]
                size: Math.round(root.size * (root.gains.length > 2 ? 0.19 : 0.25))
            }
        }
    }
    Tip {
        // The tip stands above, because the bar below speaks about the chosen token.
        preferred: Floating.Above
        text: root.green || root.chosen || !root.enabled ? "" : Texts.of("FederationTokens/TurnedOver")
    }
    Rectangle {
        anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: root.size * 0.12 }
        visible: !root.green
        width: root.size * 0.25
        height: 3
        color: Theme.faint
    }
}
