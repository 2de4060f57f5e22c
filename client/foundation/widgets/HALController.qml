import QtQuick
import Ulvar.Stage

/// The face of a computer player, which blinks now and then.
Sign {
    id: face
    /// The average time between two blinks, in seconds.
    property real blinkDelay: 5
    property real blinkDuration: 0.25
    property bool eyesClosed: false
    readonly property bool awake: visible && Theme.motion > 0

    name: eyesClosed ? "computer-blink" : "computer"

    function blink(): void {
        eyesClosed = awake && !eyesClosed;
        untilNext.duration = 1000 * (eyesClosed ? blinkDuration : blinkDelay) * (2 + 2 * Math.random()) / 3;
        untilNext.running = awake;
    }
    onAwakeChanged: blink()
    Component.onCompleted: blink()

    PauseAnimation {
        id: untilNext
        onFinished: face.blink()
    }
}
