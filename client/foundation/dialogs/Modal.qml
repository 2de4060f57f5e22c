import QtQuick
import Ulvar.Foundation

/// Takes the keyboard and the controller while it is open, and gives them back to whoever had them. Folded it leaves the
/// keyboard to what lies below.
FocusScope {
    id: modal
    property bool open: false
    property bool folded: false
    readonly property bool takesKeyboard: open && !folded
    readonly property bool takesFocus: takesKeyboard
    property Item before: null

    onOpenChanged: open ? ControllerSelectable.requestFocus() : ControllerSelectable.revokeAllFocus()
    onTakesKeyboardChanged: {
        if (takesKeyboard) {
            before = Window.activeFocusItem;
            forceActiveFocus();
        } else if (activeFocus && before) {
            before.forceActiveFocus();
        }
    }
}
