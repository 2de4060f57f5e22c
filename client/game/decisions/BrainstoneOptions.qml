import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Game

Column {
    id: root
    required property BrainstoneSwitches switches

    Switch {
        width: root.width
        text: Texts.of("Actions/SpendBrainstoneTitle")
        on: root.switches.spends
        onSwitched: on => root.switches.spends = on
    }
    Switch {
        width: root.width
        text: Texts.of("Actions/UseBrainstoneAsTokenTitle")
        on: root.switches.burns
        onSwitched: on => root.switches.burns = on
    }
}
