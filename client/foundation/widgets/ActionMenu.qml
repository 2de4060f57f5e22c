import QtQuick
import QtQuick.Templates as T
import Ulvar.Stage
import Ulvar.Foundation

/// A menu that opens at an item, with what can be done with that item:
///
///     ActionMenu { id: menu; onChosen: index => seats.act(index) }
///     menu.openAt(seat, [{ text: "Invite players", sign: "friends" }, { text: "Add a computer", sign: "computer" }])
DropPopup {
    id: menu
    property var entries: []
    signal chosen(int index)

    function openAt(item: Item, offered: var) {
        parent = item;
        entries = offered;
        list.currentIndex = 0;
        open();
        list.forceActiveFocus();
    }
    function choose(index: int) {
        close();
        chosen(index);
    }

    focus: true
    contentItem: ListView {
        id: list
        clip: true
        focus: true
        implicitHeight: contentHeight
        model: menu.entries.length
        boundsBehavior: Flickable.StopAtBounds
        keyNavigationWraps: true
        ControllerSelectable.onSubmitted: menu.choose(currentIndex)
        T.ScrollBar.vertical: ScrollBar {}

        delegate: T.ItemDelegate {
            id: entry
            required property int index
            readonly property var offer: menu.entries[index] ?? {}

            width: ListView.view.width
            implicitHeight: Theme.touch + Theme.hair
            hoverEnabled: true
            text: offer.text ?? ""
            onHoveredChanged: if (hovered) ListView.view.currentIndex = index
            onClicked: menu.choose(index)
            contentItem: DropdownEntry {
                text: entry.text
                sign: entry.offer.sign ?? ""
            }
            background: Rectangle {
                radius: Theme.hair
                color: entry.ListView.isCurrentItem ? Theme.hover : "transparent"
            }
            ClickSound {}
        }
    }
}
