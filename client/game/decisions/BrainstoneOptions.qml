import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Game

Column {
    id: root
    required property BrainstoneSwitches switches

    Toggle {
        width: root.width
        text: Texts.of("Actions/SpendBrainstoneTitle")
        checked: root.switches.spends
        onToggled: root.switches.spends = checked
    }
    Toggle {
        width: root.width
        text: Texts.of("Actions/UseBrainstoneAsTokenTitle")
        checked: root.switches.burns
        onToggled: root.switches.burns = checked
    }
}
