import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Menu

/// The way into several lobbies at once.
Item {
    id: root
    required property FastJoinManager manager
    readonly property int count: manager.count.value

    implicitHeight: creates.height + Theme.pad + button.height

    Toggle {
        id: creates
        objectName: "CreateIfTooFew"
        width: parent.width
        text: Texts.of("FastJoin/CreateIfTooFew")
        checked: root.manager.creates
        onToggled: root.manager.creates = checked
    }
    CounterBox {
        id: counter
        anchors.verticalCenter: button.verticalCenter
        counter: root.manager.count
        numberWidth: 44
    }
    ActionButton {
        id: button
        objectName: "FastJoin"
        anchors { left: counter.right; leftMargin: Theme.pad; right: parent.right; bottom: parent.bottom }
        height: 56
        kind: ActionButton.Commit
        text: root.count === 1 ? Texts.of("FastJoin/JoinOne") : Texts.of("FastJoin/Join").arg(root.count)
        onClicked: root.manager.join()
    }
}
