import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Menu

Item {
    id: root
    required property PlayerSearchManager manager
    /// The user wants to see the profile of this player.
    signal opened(string id)

    function focusField() { field.forceActiveFocus(); }

    // Each search begins anew, also after a look at somebody whom the last one has found.
    onVisibleChanged: {
        if (!visible)
            return;
        field.clear();
        manager.clear();
    }

    Heading {
        id: heading
        // On phones a button stands beside the heading.
        height: Theme.compact ? Theme.touch : Theme.sign
        text: Texts.of("Profile/FindPlayers")
    }
    ActionButton {
        objectName: "HowToFindPlayers"
        x: Theme.compact ? heading.width + Theme.pad : parent.width - width
        anchors.verticalCenter: heading.verticalCenter
        visible: root.manager.hasHelp
        text: Texts.of("Profile/HowToFindPlayers")
        sign: "play"
        kind: ActionButton.Aside
        onClicked: root.manager.showHelp()
    }
    InputField {
        id: field
        objectName: "PlayerName"
        anchors { left: parent.left; right: searchButton.left; rightMargin: 10; top: heading.bottom; topMargin: Theme.pad - 1 }
        leftPadding: 42
        onAccepted: root.manager.search(text)

        Sign {
            x: Theme.room
            anchors.verticalCenter: parent.verticalCenter
            name: "search"
            tint: Theme.soft
            size: Theme.signSmall
        }
    }
    ActionButton {
        id: searchButton
        objectName: "SearchPlayers"
        anchors { right: parent.right; top: field.top }
        height: field.height
        leftPadding: Theme.sign
        text: Texts.of("Profile/Search")
        onClicked: root.manager.search(field.text)
    }
    RowList {
        id: list
        anchors { left: parent.left; right: parent.right; top: field.bottom; bottom: parent.bottom; topMargin: Theme.hair + 2; rightMargin: -Theme.pad }
        model: root.manager.found
        delegate: PersonRow {
            id: row
            required property var modelData

            objectName: "Found" + person.id
            width: ListView.view.width - Theme.pad
            person: modelData
            onClicked: root.opened(person.id)

            GameBadges {
                anchors.verticalCenter: parent.verticalCenter
                games: row.person.games
            }
            ActionButton {
                objectName: "Add" + row.person.id
                visible: row.person.stranger
                height: Theme.touch + Theme.hair
                leftPadding: Theme.sign
                text: Texts.of("Profile/Add")
                sign: "plus"
                onClicked: root.manager.add(row.person.id)
            }
            Sign {
                anchors.verticalCenter: parent.verticalCenter
                visible: !row.person.stranger
                name: "right"
                tint: row.hovered ? Theme.text : Theme.soft
                size: Theme.signSmall
            }
        }
    }
    Label {
        anchors { horizontalCenter: list.horizontalCenter; top: list.top; topMargin: Theme.wide }
        width: Math.min(implicitWidth, list.width)
        horizontalAlignment: Text.AlignHCenter
        wrapMode: Text.Wrap
        text: root.manager.line
        color: Theme.faint
    }
    WaitingOrbit {
        anchors { horizontalCenter: list.horizontalCenter; top: list.top; topMargin: Theme.wide }
        visible: root.manager.searching
    }
}
