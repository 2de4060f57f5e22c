import QtQuick
import Ulvar.Stage

/// Lets a button jump to draw attention: `Jumping on y { running: waits }`. When stopped, it still finishes the jump.
SequentialAnimation {
    id: jumping
    /// The y of the button when it rests
    property real ground: 0
    property real height: 15

    running: Theme.motion > 0
    loops: Animation.Infinite
    alwaysRunToEnd: true

    NumberAnimation { to: jumping.ground - jumping.height; duration: 200; easing.type: Easing.OutSine }
    NumberAnimation { to: jumping.ground; duration: 600; easing.type: Easing.OutBounce }
    PauseAnimation { duration: 400 }
}
