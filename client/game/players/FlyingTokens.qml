import QtQuick
import Ulvar.Stage
import Ulvar.Game

/// Shows what a player gains or pays: tokens fly to the player's numbers and away from them.
/// `FlyingTokens { strip: manager.strip; placeOf: place => Qt.point(…); brainstoneAt: place => Qt.point(…) }`.
Item {
    id: root
    property PlayerStrip strip: null
    /// Returns where the sign of a resource stands. -1 stands for the points, and numbers from 5 on for the bowls.
    required property var placeOf
    /// Returns where the brainstone lies in a bowl or, for PlayerStrip.BrainstoneInVessaArea, beside them.
    required property var brainstoneAt

    anchors.fill: parent

    Component {
        id: token
        Sign {
            id: moving
            property point from
            property point to
            property real seconds
            property bool arrives
            /// Whether the token is to be seen before and after its flight.
            property bool stays: false
            size: Theme.signSmall

            ParallelAnimation {
                running: true
                onFinished: moving.destroy()
                NumberAnimation { target: moving; property: "x"; from: moving.from.x; to: moving.to.x; duration: 1000 * moving.seconds; easing.type: Theme.easeMove }
                NumberAnimation { target: moving; property: "y"; from: moving.from.y; to: moving.to.y; duration: 1000 * moving.seconds; easing.type: Theme.easeMove }
                NumberAnimation { target: moving; property: "opacity"; from: moving.arrives ? 0 : 1; to: moving.arrives || moving.stays ? 1 : 0; duration: 1000 * moving.seconds }
            }
        }
    }
    Connections {
        target: root.strip
        function onTokenMoves(sign: string, place: int, gain: bool, seconds: real) {
            const at = root.placeOf(Math.min(place, 7));
            const beside = Qt.point(at.x + 60, at.y);
            token.createObject(root, { name: sign, from: gain ? beside : at, to: gain ? at : beside, seconds: seconds, arrives: gain });
        }
        function onPowerMoves(fromBowl: int, toBowl: int, seconds: real) {
            token.createObject(root, { name: "power", from: root.placeOf(5 + fromBowl), to: root.placeOf(5 + toBowl), seconds: seconds, arrives: true });
        }
        function onBrainstoneFlies(from: int, to: int, seconds: real) {
            token.createObject(root, { name: "brainstone", size: Theme.signTiny, from: root.brainstoneAt(from), to: root.brainstoneAt(to), seconds: seconds, stays: true });
        }
    }
}
