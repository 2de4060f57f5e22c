import QtQuick
import QtQuick.Templates as T
import Ulvar.Stage
import Ulvar.Foundation

/// A round button for the user's account of the publisher. It shows whether the user is signed in.
T.Button {
    id: disc
    property bool signedIn: false

    implicitWidth: 48
    implicitHeight: width
    hoverEnabled: true

    background: Rectangle {
        radius: width / 2
        color: disc.signedIn ? Theme.text : disc.hovered ? Theme.hover : "transparent"
        border { width: disc.signedIn ? 0 : 2; color: Theme.soft }
        FocusRing { shown: disc.visualFocus }
    }
    contentItem: Item {
        Sign {
            anchors.centerIn: parent
            name: "person"
            tint: disc.signedIn ? Theme.ink : Theme.soft
            size: disc.width / 2
        }
    }
    ClickSound {}
}
