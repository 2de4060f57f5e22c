import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Menu

/// The list of players on the platform, for the right column of a page.
Item {
    id: root
    required property PlayersManager manager
    /// Whether the list has a heading. It needs none if the page says already what it is.
    property bool hasHeading: true

    Label {
        id: heading
        height: refresh.height
        visible: root.hasHeading
        text: Texts.of("People/Players")
        font.weight: Font.DemiBold
    }
    ActionButton {
        id: refresh
        objectName: "RefreshPlayers"
        anchors.right: parent.right
        width: Theme.touch + Theme.hair
        height: width
        visible: root.hasHeading
        sign: "refresh"
        onClicked: root.manager.refresh()
    }
    Row {
        id: search
        anchors { left: parent.left; right: parent.right }
        y: root.hasHeading ? refresh.height + Theme.gap : 0
        spacing: 10

        InputField {
            objectName: "SearchPlayers"
            width: parent.width - parent.spacing - filter.width
            sign: "search"
            placeholderText: Texts.of("People/Name")
            text: root.manager.text
            onTextEdited: root.manager.search(text)
        }
        Selector {
            id: filter
            objectName: "FilterPlayers"
            width: Theme.compact ? 240 : root.hasHeading ? 150 : 126
            height: Theme.touch + Theme.hair
            model: [Texts.of("People/Online"), Texts.of("People/Friends"), Texts.of("People/LookingOnly")]
            chosen: root.manager.filter
            onPicked: index => root.manager.chooseFilter(index)
        }
    }
    // When other players are loaded, the list begins at its top.
    Connections {
        target: root.manager.players
        function onLayoutChanged(): void {
            list.positionViewAtBeginning();
        }
    }
    RowList {
        id: list
        objectName: "PlayerRows"
        // The list is wider than its rows, because the scroll bar stands beside them.
        anchors { left: parent.left; right: parent.right; top: search.bottom; bottom: parent.bottom; topMargin: Theme.gap; rightMargin: -Theme.pad }
        model: root.manager.players
        delegate: Item {
            id: entry
            required property var modelData
            readonly property bool isHeading: modelData.heading

            width: root.width
            height: isHeading ? Theme.touch : row.height

            Label {
                anchors { bottom: parent.bottom; bottomMargin: Theme.gap }
                visible: entry.isHeading
                text: entry.modelData.heading
                color: Theme.soft
                font.pixelSize: Theme.caption + 1
            }
            PersonRow {
                id: row
                objectName: "Player" + person.id
                width: parent.width
                height: Theme.touch + Theme.pad
                visible: !entry.isHeading
                dimmed: !(person.online ?? false)
                discSize: Theme.compact ? 44 : 36
                lineColor: Theme.soft
                person: entry.modelData.person
                onClicked: root.manager.choose(person.id)

                Sign {
                    anchors.verticalCenter: parent.verticalCenter
                    visible: name
                    name: entry.modelData.sign
                    tint: Theme.soft
                    size: Theme.signSmall
                }
            }
            ClickSound {}
        }
    }
    EmptyList {
        anchors.fill: list
        visible: list.model.count === 0 || loading
        loading: root.manager.loading
        text: Texts.of(root.manager.failed ? "People/NotLoaded" : "People/Nobody")
    }
}
