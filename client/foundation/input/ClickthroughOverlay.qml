import QtQuick

/// Emits `passed` when it is pressed, and lets the press go on to the items below.
MouseArea {
    signal passed

    onPressed: mouse => {
        mouse.accepted = false;
        passed();
    }
}
