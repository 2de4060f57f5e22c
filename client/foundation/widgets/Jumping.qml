import QtQuick
import Ulvar.Stage

/// Lets a button hop until people have seen it: `Jumping on y { running: waits }`. It ends the hop that it has begun.
SequentialAnimation {
    id: jumping
    /// Where it stands
    property real ground: 0
    property real height: 15

    running: Theme.motion > 0
    loops: Animation.Infinite
    alwaysRunToEnd: true

    NumberAnimation { to: jumping.ground - jumping.height; duration: 200; easing.type: Easing.OutSine }
    NumberAnimation { to: jumping.ground; duration: 600; easing.type: Easing.OutBounce }
    PauseAnimation { duration: 400 }
}
