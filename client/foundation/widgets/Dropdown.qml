import QtQuick
import QtQuick.Templates as T
import Ulvar.Stage
import Ulvar.Foundation

/// A choice from a list that opens below:
///
///     Dropdown { model: ["Easy", "Medium"]; onActivated: index => ... }
///     Dropdown { model: [{ text: "Derarid", sign: "planet-terra" }, { text: "Rurud", sign: "planet-oxide" }] }
T.ComboBox {
    id: dropdown
    property bool wrong: false

    function signOf(entry: var): string {
        return entry?.sign ?? "";
    }

    implicitWidth: 200
    implicitHeight: Theme.touch
    textRole: typeof model?.[0] === "object" ? "text" : ""
    hoverEnabled: true
    opacity: enabled ? 1 : 0.45

    contentItem: DropdownEntry {
        text: dropdown.displayText
        sign: dropdown.signOf(dropdown.model?.[dropdown.currentIndex])
        mark: dropdown.wrong ? "warning" : dropdown.popup.visible ? "up" : "down"
        markColor: dropdown.wrong ? Theme.cannot : Theme.soft
    }
    background: Rectangle {
        radius: Theme.corner
        color: dropdown.popup.visible || dropdown.hovered ? Theme.hover : Theme.raised
        border {
            width: dropdown.popup.visible ? 2 : Theme.thin
            color: dropdown.popup.visible ? Theme.chosen : dropdown.wrong ? Theme.cannot : Theme.edge
        }
        FocusRing { shown: dropdown.visualFocus && !dropdown.popup.visible }
    }
    delegate: T.ItemDelegate {
        id: entry
        required property var modelData
        required property int index

        width: ListView.view.width
        implicitHeight: Theme.touch
        highlighted: dropdown.highlightedIndex === index
        contentItem: DropdownEntry {
            text: entry.modelData.text ?? entry.modelData
            sign: dropdown.signOf(entry.modelData)
            mark: dropdown.currentIndex === entry.index ? "check" : ""
        }
        background: Rectangle {
            radius: Theme.hair
            color: entry.highlighted ? Theme.hover : Theme.raised
        }
    }
    popup: DropPopup {
        contentItem: ListView {
            clip: true
            implicitHeight: contentHeight
            model: dropdown.delegateModel
            currentIndex: dropdown.highlightedIndex
            boundsBehavior: Flickable.StopAtBounds
            T.ScrollBar.vertical: ScrollBar {}
        }
    }
    ClickSound {}
}
