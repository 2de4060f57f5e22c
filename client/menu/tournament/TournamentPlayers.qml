import QtQuick
import QtQuick.Templates as T
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements
import Ulvar.Menu

/// The players of a tournament that has not begun. The user's friends stand at the right, and can be dragged or clicked
/// to a place.
Item {
    id: root
    required property TournamentManager manager
    required property MenuPage page
    property bool showsColumn: false
    /// Grows with every change of the tournament. Each visible place then asks for its player, because there may be
    /// thousands of places.
    property int changes: 0

    Connections {
        target: root.manager
        function onChanged() {
            root.changes++;
        }
    }
    /// Removes a player who was dragged away from a place. A friend who was dragged from the list goes back by itself.
    function takeBack(item: Draggable): void {
        if (item.place)
            manager.remove(item.place);
    }

    DropElsewhere { onDropped: item => root.takeBack(item) }
    // A list uses its rows again, while a grid makes each place anew that comes into sight.
    ListView {
        id: grid
        objectName: "Places"
        readonly property int columns: Theme.compact ? 3 : 4
        readonly property real cellWidth: Math.floor(width / columns)
        width: (Theme.compact ? parent.width : 1048) + Theme.pad
        height: Math.min(parent.height - y, Theme.compact ? 432 : 372)
        clip: true
        reuseItems: true
        cacheBuffer: 0
        boundsBehavior: Flickable.StopAtBounds
        model: Math.ceil(root.manager.placeCount / columns)
        T.ScrollBar.vertical: ScrollBar {}
        delegate: Row {
            id: row
            required property int index
            height: Theme.compact ? 84 : 76

            Repeater {
                model: grid.columns

                Item {
                    id: cell
                    required property int index
                    readonly property int number: row.index * grid.columns + index
                    readonly property var place: (root.changes, root.manager.placeAt(number))
                    readonly property var person: place.person ?? {}
                    readonly property string state_: place.state ?? ""

                    width: grid.cellWidth
                    visible: number < root.manager.placeCount
                    height: row.height

                    Plate {
                        width: parent.width - Theme.pad
                        height: parent.height - Theme.pad
                        radius: Theme.corner
                        line: cell.state_ === "accepted" || cell.state_ === "placed" ? Plate.Solid : Plate.Dashed
                        color: cell.state_ ? Theme.raised : "transparent"
                        edge: cell.state_ === "placed" ? Theme.text : Theme.edge
                        thickness: cell.state_ === "placed" ? 2 : Theme.thin

                        Label {
                            x: Theme.room
                            anchors.verticalCenter: parent.verticalCenter
                            visible: !cell.state_
                            text: Texts.of("Tournament/Place").arg(cell.number + 1)
                            color: Theme.faint
                            font.pixelSize: Theme.label
                        }
                        Draggable {
                            readonly property string place: cell.person.id ?? ""
                            anchors.fill: parent
                            draggable: cell.place.removable ?? false
                            triggerDirections: grid.contentHeight > grid.height ? Draggable.Horizontal : Draggable.All

                            Pressable {
                                id: card
                                objectName: `Place${cell.number}`
                                anchors.fill: parent
                                visible: cell.state_
                                enabled: cell.place.removable ?? false
                                onClicked: root.manager.remove(cell.person.id)

                                PersonDisc {
                                    id: disc
                                    x: Theme.pad
                                    anchors.verticalCenter: parent.verticalCenter
                                    opacity: cell.state_ === "invited" ? 0.5 : 1
                                    person: cell.person
                                    ground: Theme.raised
                                    size: 40
                                }
                                Column {
                                    anchors { left: disc.right; leftMargin: Theme.pad; right: cross.left; rightMargin: Theme.gap; verticalCenter: parent.verticalCenter }

                                    TextOverflowScroll {
                                        width: parent.width
                                        text: cell.person.name ?? ""
                                        horizontalAlignment: Text.AlignLeft
                                        color: cell.state_ === "invited" ? Theme.soft : Theme.text
                                        font { pixelSize: Theme.readable(Theme.compact ? 16 : 15); weight: Font.DemiBold; italic: cell.state_ === "invited" }
                                    }
                                    Label {
                                        width: parent.width
                                        visible: text
                                        text: cell.person.line ?? ""
                                        elide: Text.ElideRight
                                        color: Theme.soft
                                        font.pixelSize: Theme.compact ? Theme.caption : Theme.readable(13)
                                    }
                                }
                                Sign {
                                    id: cross
                                    anchors { right: parent.right; rightMargin: Theme.room; verticalCenter: parent.verticalCenter }
                                    visible: card.enabled
                                    name: "close"
                                    tint: card.hovered ? Theme.text : Theme.faint
                                    size: Theme.signTiny
                                }
                                FocusRing { shown: card.visualFocus }
                            }
                        }
                    }
                }
            }
        }
    }
    DropTarget {
        id: target
        anchors { left: grid.left; right: grid.right; top: grid.top }
        height: Math.min(grid.height, grid.contentHeight)
        onDropped: item => {
            if (item.friend)
                root.manager.place(item.friend);
        }
    }
    Label {
        anchors { left: grid.left; top: grid.top; topMargin: Math.min(grid.contentHeight, grid.height) + (Theme.compact ? Theme.gap : Theme.wide) }
        width: grid.width - Theme.pad
        visible: !Theme.compact && text
        text: root.manager.hint
        color: Theme.soft
        elide: Text.ElideRight
        font.pixelSize: Theme.label
    }

    TournamentSide {
        page: root.page
        showsColumn: root.showsColumn
        wayOut: root.manager.wayOut
        commit: root.manager.commit
        canCommit: root.manager.canCommit
        onWent: root.manager.go()
        onWentOut: root.manager.goOut()

        // On phones this column lies over the places, so it has to take what is dropped here.
        DropTarget {
            anchors { fill: parent; margins: -Theme.room }
            onDropped: item => root.takeBack(item)
        }
        Label {
            id: heading
            visible: root.manager.invites
            text: Texts.of("Tournament/Friends")
            color: Theme.soft
            font.pixelSize: Theme.label
        }
        ListView {
            id: list
            objectName: "FriendList"
            // The list is wider than its rows, because the scroll bar stands beside them.
            anchors { left: parent.left; right: parent.right; top: heading.bottom; bottom: parent.bottom; rightMargin: -Theme.pad }
            visible: root.manager.invites
            clip: true
            boundsBehavior: Flickable.StopAtBounds
            model: root.manager.friends
            T.ScrollBar.vertical: ScrollBar {}
            delegate: Item {
                id: entry
                required property var modelData

                width: list.width - Theme.pad
                height: Theme.compact ? 64 : 56

                Draggable {
                    readonly property string friend: entry.modelData.person.id
                    anchors.fill: parent
                    draggable: entry.modelData.plays
                    triggerDirections: Draggable.Horizontal

                    PersonRow {
                        objectName: "Friend" + entry.modelData.person.id
                        anchors.fill: parent
                        person: entry.modelData.person
                        dimmed: !entry.modelData.plays
                        discSize: 36
                        lineColor: Theme.soft
                        onClicked: root.manager.place(person.id)

                        Sign {
                            anchors.verticalCenter: parent.verticalCenter
                            visible: entry.modelData.plays
                            name: "plus"
                            tint: Theme.soft
                            size: Theme.signSmall
                        }
                    }
                }
            }
        }
        Label {
            anchors { left: parent.left; right: parent.right; top: heading.bottom; topMargin: Theme.pad }
            // On desktops the hint stands below the places.
            visible: Theme.compact && root.manager.invites && list.model.count === 0
            text: root.manager.hint
            color: Theme.faint
            wrapMode: Text.Wrap
            font.pixelSize: Theme.label
        }
    }
}
