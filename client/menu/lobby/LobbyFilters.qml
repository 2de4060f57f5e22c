import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Menu

Item {
    id: root
    required property LobbyFiltersManager manager

    Label {
        id: title
        height: Theme.touch + Theme.hair
        text: Texts.of("LobbyFilters/Title")
        font.weight: Font.DemiBold
    }
    ActionButton {
        objectName: "ClearFilters"
        anchors { right: parent.right; rightMargin: -rightPadding; verticalCenter: title.verticalCenter }
        visible: root.manager.any
        kind: ActionButton.Aside
        ink: Theme.soft
        text: Texts.of("LobbyFilters/Clear")
        onClicked: root.manager.clear()
    }
    InputField {
        id: field
        objectName: "SearchLobbies"
        anchors { top: title.bottom; topMargin: Theme.gap; left: parent.left; right: parent.right }
        sign: "search"
        maximumLength: 100
        placeholderText: Texts.of("LobbyFilters/Name")
        text: root.manager.text
        onTextEdited: root.manager.search(text)
    }
    ScrollArea {
        id: area
        anchors { top: field.bottom; topMargin: Theme.gap + 2; bottom: parent.bottom; left: parent.left; right: parent.right; rightMargin: -Theme.pad }

        Grid {
            id: grid
            width: area.contentWidth
            columns: Theme.compact ? 2 : 1
            columnSpacing: Theme.wide

            Repeater {
                model: root.manager.rows.length

                Item {
                    id: line
                    required property int index
                    readonly property var row: root.manager.rows[index] ?? {}

                    width: (grid.width - (grid.columns - 1) * grid.columnSpacing) / grid.columns
                    height: Theme.compact ? Theme.touch : 38

                    // A click on the caption switches the filter too.
                    MouseArea {
                        anchors { fill: parent; rightMargin: value.visible ? value.width : 0 }
                        onClicked: root.manager.toggle(line.row.name)
                    }
                    ActionButton {
                        id: button
                        objectName: "Filter" + line.row.name
                        anchors.verticalCenter: parent.verticalCenter
                        width: Theme.compact ? 36 : 24
                        height: width
                        radius: width / 2
                        sign: line.row.on ? "minus" : "plus"
                        signSize: Theme.signMark + 2
                        ink: line.row.on ? Theme.ink : Theme.soft
                        background: Rectangle {
                            radius: width / 2
                            color: line.row.on ? Theme.text : button.hovered ? Theme.hover : "transparent"
                            border { width: line.row.on ? 0 : Theme.thin; color: Theme.edge }

                            FocusRing { shown: button.visualFocus }
                        }
                        onClicked: root.manager.toggle(line.row.name)
                    }
                    Label {
                        anchors { left: button.right; leftMargin: Theme.pad; verticalCenter: parent.verticalCenter }
                        text: line.row.text ?? ""
                        color: line.row.on ? Theme.text : Theme.soft
                        font { pixelSize: Theme.label; weight: line.row.on ? Font.DemiBold : Font.Medium }
                    }
                    Selector {
                        id: value
                        objectName: line.row.name ?? ""
                        anchors { right: parent.right; verticalCenter: parent.verticalCenter }
                        width: 124
                        height: parent.height - 2
                        visible: line.row.options?.length > 0
                        model: line.row.options ?? []
                        chosen: line.row.value ?? 0
                        onPicked: index => root.manager.change(line.row.name, index)
                        // The list also has a tick.
                        popup { x: width - popup.width; width: 160 }
                        contentItem: Item {
                            Label {
                                anchors { right: mark.left; rightMargin: Theme.gap; verticalCenter: parent.verticalCenter }
                                text: value.displayText
                                color: line.row.on ? Theme.text : Theme.faint
                                font { pixelSize: Theme.label; weight: Font.DemiBold }
                            }
                            Sign {
                                id: mark
                                anchors { right: parent.right; verticalCenter: parent.verticalCenter }
                                name: value.popup.visible ? "up" : "down"
                                tint: Theme.soft
                                size: Theme.signSmall
                            }
                        }
                        background: Rectangle {
                            radius: Theme.corner
                            color: value.hovered || value.popup.visible ? Theme.raised : "transparent"

                            FocusRing { shown: value.visualFocus }
                        }
                    }
                }
            }
        }
    }
}
