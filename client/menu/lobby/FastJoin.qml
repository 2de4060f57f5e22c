import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Menu

Item {
    id: root
    required property FastJoinManager manager
    readonly property int count: manager.count.value

    implicitHeight: Theme.compact ? button.height : creates.height + Theme.pad + button.height

    Switch {
        id: creates
        objectName: "CreateIfTooFew"
        y: Theme.compact ? (parent.height - height) / 2 : 0
        width: Theme.compact ? 300 : parent.width
        text: Texts.of("FastJoin/CreateIfTooFew")
        on: root.manager.creates
        onSwitched: on => root.manager.creates = on
    }
    CounterBox {
        id: counter
        anchors { right: button.left; rightMargin: Theme.pad; verticalCenter: button.verticalCenter }
        counter: root.manager.count
        numberWidth: 44
    }
    ActionButton {
        id: button
        objectName: "FastJoin"
        anchors { right: parent.right; bottom: parent.bottom }
        width: Theme.compact ? 280 : 190
        height: 56
        kind: ActionButton.Commit
        text: Texts.counted("FastJoin/Join", root.count)
        enabled: root.manager.canJoin
        onClicked: root.manager.join()
    }
}
