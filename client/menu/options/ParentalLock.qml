import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Menu

/// The question of the parental lock, which can be opened for as long as the program runs.
ParentalGate {
    id: root
    required property ParentalLockManager lock
    manager: lock

    CheckBox {
        text: Texts.of("Legal/OpenForGood")
        checked: root.lock.opensForGood
        onToggled: root.lock.opensForGood = checked
    }
}
