import QtQuick
import QtQuick.Templates as T
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements
import Ulvar.Menu

Modal {
    id: root
    required property IntroManager manager

    anchors.fill: parent
    visible: name.opacity > 0 || !manager.over
    open: !manager.over

    // An emblem without a name. The intro shows two of them.
    component Emblem: Item {
        property string planet
        property real turns: 1
        anchors.centerIn: parent
        width: 180
        height: 180

        Sign {
            anchors.centerIn: parent
            name: `planet-${parent.planet}`
            size: 84
        }
        Orbit {
            anchors.fill: parent
            seat: parent.turns
            color: Theme.text
            thickness: 3
        }
    }

    Rectangle {
        anchors.fill: parent
        color: Theme.space
        opacity: root.manager.background
    }
    Emblem {
        planet: "ice"
        turns: 1
        opacity: root.manager.first
    }
    Emblem {
        planet: "terra"
        turns: 3
        opacity: root.manager.second
    }
    Column {
        id: name
        anchors.centerIn: parent
        spacing: Theme.wide
        opacity: root.manager.name

        Wordmark { height: Theme.compact ? 80 : 112 }
        ContinueHint {
            anchors.horizontalCenter: parent.horizontalCenter
            visible: root.manager.ready
        }
    }
    T.AbstractButton {
        objectName: "Intro"
        anchors.fill: parent
        enabled: !root.manager.over
        focusPolicy: Qt.StrongFocus
        ControllerSelectable.role: ControllerSelectable.Commits
        onClicked: root.manager.click()
    }
}
