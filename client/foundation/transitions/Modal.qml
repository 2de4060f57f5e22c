import QtQuick

/// Takes the keyboard while it is open, and gives it back to whoever had it.
FocusScope {
    id: modal
    property bool open: false
    property Item before: null

    onOpenChanged: {
        if (open) {
            before = Window.activeFocusItem;
            forceActiveFocus();
        } else if (activeFocus && before) {
            before.forceActiveFocus();
        }
    }
}
