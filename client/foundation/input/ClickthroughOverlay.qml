import QtQuick

/// Notices where people press without keeping the press from what lies below.
MouseArea {
    signal passed

    onPressed: mouse => {
        mouse.accepted = false;
        passed();
    }
}
