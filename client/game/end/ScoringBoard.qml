import QtQuick
import QtQuick.Templates as T
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements
import Ulvar.Game

/// The ranking: a column for each player, best first, and a row for each source of points.
LargePanel {
    id: root
    required property ScoringBoardPanelManager manager
    required property BoardButtons buttons
    readonly property real namesWidth: Theme.compact ? 250 : 285
    readonly property real columnWidth: Theme.compact ? 185 : 197
    /// Whether the columns show the time that players have left, which takes a line. Only online games have it.
    readonly property bool timed: manager.columns.some(column => column.time !== "")
    readonly property real headHeight: !Theme.compact ? 190 : timed ? 138 : 118
    // Rows begin on whole pixels of the window. Elsewhere parts of a row get lost without a graphics card.
    readonly property real rowHeight: Math.floor(Math.min(Theme.compact ? 30 : 36, (winner.parent.height - headHeight)
                                                          / Math.max(1, manager.categories.length)) * Theme.zoom) / Theme.zoom
    readonly property real firstRow: Math.ceil((area.y + winner.parent.y + 5 + headHeight) * Theme.zoom) / Theme.zoom
                                     - area.y - winner.parent.y

    function best(category: int): int {
        return Math.max(0, ...manager.columns.map(column => column.points[category]));
    }

    objectName: "ScoringBoard"
    panel: manager
    title: Texts.of(manager.title)
    // The button opens the chat, because players talk about a game after its end, and the board's button is covered.
    corner: RoundButton {
        objectName: "ChatFromRanking"
        visible: root.buttons.hasChat
        sign: "messages"
        count: root.buttons.unread
        current: root.buttons.chatOpen
        Accessible.name: Texts.of("InGameMenu/Chat")
        onClicked: root.buttons.chat()
    }

    Rectangle {
        id: winner
        x: root.namesWidth
        y: 5
        width: root.columnWidth * Math.max(1, root.manager.columns.filter(column => column.place === 1).length)
        height: root.headHeight + root.manager.categories.length * root.rowHeight + 9
        radius: Theme.corner
        color: Theme.raised
    }
    Repeater {
        model: root.manager.columns.length

        Item {
            id: head
            required property int index
            readonly property var column: root.manager.columns[index] ?? null
            readonly property real ballSize: Theme.compact ? 40 : 58

            x: root.namesWidth + index * root.columnWidth
            y: 5
            width: root.columnWidth
            height: root.headHeight

            T.AbstractButton {
                id: ball
                objectName: `Ranked${head.index}`
                x: (parent.width - width) / 2
                y: Theme.compact ? 4 : 12
                width: head.ballSize
                height: width
                focusPolicy: Qt.StrongFocus
                onClicked: root.manager.showProfile(head.column.seat)
                background: Item {
                    readonly property real radius: width / 2
                    FocusRing { shown: ball.visualFocus }
                }
                contentItem: SeatPicture { kind: head.column?.kind ?? -1; seat: head.column?.seat ?? -1; size: head.ballSize }
            }
            Sign {
                x: ball.x - size - 12
                y: ball.y + (ball.height - size) / 2
                visible: head.column?.place === 1 && !root.manager.lost
                name: "trophy"
                tint: Theme.text
                size: Theme.signLarge
            }
            Label {
                x: ball.x - width - 14
                y: ball.y
                height: ball.height
                visible: head.column?.place > 1 || root.manager.lost
                text: head.column?.place ?? ""
                color: Theme.soft
                font.pixelSize: Theme.title
            }
            ActionButton {
                objectName: `AddFriend${head.index}`
                x: ball.x + ball.width + 4
                y: ball.y + (ball.height - height) / 2
                visible: head.column?.stranger ?? false
                kind: ActionButton.Aside
                sign: "friends"
                onClicked: root.manager.addFriend(head.column.seat)
            }
            Column {
                y: ball.y + ball.height + (Theme.compact ? 2 : 7)
                width: parent.width

                Row {
                    anchors.horizontalCenter: parent.horizontalCenter
                    spacing: 6

                    Avatar {
                        id: picture
                        anchors.verticalCenter: parent.verticalCenter
                        elements: head.column?.avatarElements ?? []
                        rank: head.column?.avatarRank ?? 0
                        size: Theme.sign
                    }
                    TextOverflowScroll {
                        anchors.verticalCenter: parent.verticalCenter
                        width: Math.min(implicitWidth, head.width - picture.width - parent.spacing - Theme.gap)
                        text: head.column?.name ?? ""
                        font { pixelSize: Theme.body; weight: Font.DemiBold }
                    }
                }
                Row {
                    anchors.horizontalCenter: parent.horizontalCenter
                    visible: !Theme.compact
                    spacing: 5
                    Sign {
                        anchors.verticalCenter: parent.verticalCenter
                        visible: name
                        name: head.column?.faction >= 0 ? Factions.profile(head.column.faction).sign : ""
                        tint: Theme.soft
                        size: Theme.signMark
                    }
                    Label {
                        text: head.column?.faction >= 0 ? Factions.profile(head.column.faction).name : ""
                        color: Theme.soft
                        font.pixelSize: Theme.caption + 1
                    }
                }
                Label {
                    width: parent.width
                    horizontalAlignment: Text.AlignHCenter
                    visible: text
                    text: head.column?.time ?? ""
                    color: Theme.faint
                    font.pixelSize: Theme.caption
                }
                Label {
                    width: parent.width
                    height: Theme.compact ? 36 : 60
                    horizontalAlignment: Text.AlignHCenter
                    text: head.column?.total ?? ""
                    font { pixelSize: (Theme.compact ? 26 : 34) + (head.column?.place === 1 ? 10 : 0); weight: Font.Bold }
                }
            }
        }
    }
    Repeater {
        model: root.manager.categories.length

        T.AbstractButton {
            id: row
            required property int index
            readonly property int best: root.best(index)

            objectName: `Category${index}`
            y: root.firstRow + index * root.rowHeight
            width: root.namesWidth + 4 * root.columnWidth
            height: root.rowHeight
            focusPolicy: Qt.StrongFocus
            hoverEnabled: true
            onClicked: root.manager.choose(index)

            background: Rectangle {
                color: row.hovered || root.manager.chosen === row.index ? Qt.alpha(Theme.hover, 0.5) : "transparent"
                ThinLine { width: parent.width }
                FocusRing { anchors.margins: 0; shown: row.visualFocus }
            }
            contentItem: Item {
                Sign {
                    x: 2
                    anchors.verticalCenter: parent.verticalCenter
                    name: root.manager.signs[row.index]
                    tint: Theme.soft
                    size: Theme.signSmall
                }
                Label {
                    x: 30
                    height: parent.height
                    text: root.manager.categories[row.index] ?? ""
                    font.pixelSize: Theme.compact ? Theme.label : 15
                }
                Repeater {
                    model: root.manager.columns.length
                    Label {
                        required property int index
                        readonly property int points: root.manager.columns[index]?.points[row.index] ?? 0
                        x: root.namesWidth + index * root.columnWidth
                        width: root.columnWidth
                        height: parent.height
                        horizontalAlignment: Text.AlignHCenter
                        text: points === 0 ? "–" : points < 0 ? "−" + -points : points
                        color: points !== 0 && points === row.best && row.index > 0 ? Theme.text
                               : points === 0 ? Theme.faint : Theme.soft
                        font { pixelSize: Theme.readable(17); weight: points !== 0 && points === row.best && row.index > 0 ? Font.Bold : Font.Medium }
                    }
                }
            }
        }
    }
}
