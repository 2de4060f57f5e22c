import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Menu

/// The dialog of the parental lock. A right answer can open the lock until the program ends.
ParentalGate {
    id: root
    required property ParentalLockManager lock
    manager: lock

    CheckBox {
        width: parent.width
        text: Texts.of("Legal/OpenForGood")
        checked: root.lock.opensForGood
        onToggled: root.lock.opensForGood = checked
    }
}
