import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Menu

/// A card with a player's picture, name and results, and buttons for what the user can do.
Modal {
    id: root
    required property SmallProfileManager manager
    readonly property var person: manager.person
    readonly property var results: manager.results
    readonly property int won: results.ranked[1] ?? 0
    readonly property int lost: results.ranked[2] ?? 0
    /// Over a game the card stands in the middle of the board.
    readonly property rect area: manager.overBoard ? GameAreas.board(width, height) : Qt.rect(0, 0, width, height)

    objectName: "SmallProfile"
    anchors.fill: parent
    open: manager.tweener.open
    onCancelled: manager.close()

    Tweened {
        tweener: root.manager.tweener
        PanelLayout { name: "Enter"; seconds: Theme.normal / 1000; easing: Theme.easeIn }
        PanelLayout { name: "Exit"; seconds: Theme.quick / 1000; easing: Theme.easeOut; opacity: 0 }

        Veil {
            anchors.fill: parent
            onClicked: root.manager.close()
        }
        Panel {
            x: root.area.x + (root.area.width - width) / 2
            y: root.area.y + (root.area.height - height) / 2
            width: Theme.compact ? 420 : 354
            height: content.height + content.y + Theme.wide
            border.color: Theme.edgeStrong

            Column {
                id: content
                x: Theme.wide
                y: 36
                width: parent.width - 2 * x

                PersonDisc {
                    anchors.horizontalCenter: parent.horizontalCenter
                    person: root.person
                    outlined: role === "guest" || role === "computer"
                    size: 120
                }
                Item { width: 1; height: Theme.room + 2 }
                TextOverflowScroll {
                    objectName: "SmallProfileName"
                    width: parent.width
                    horizontalAlignment: Text.AlignHCenter
                    text: root.person.name
                    font { pixelSize: Theme.display; weight: Font.Light }
                }
                // The results have their room even before the platform has told them.
                Item {
                    width: parent.width
                    height: Theme.compact ? 88 : 80
                    visible: !root.manager.local

                    Row {
                        anchors.horizontalCenter: parent.horizontalCenter
                        height: Theme.wide + Theme.hair
                        visible: root.results.known
                        spacing: Theme.gap

                        Label {
                            objectName: "SmallProfileRank"
                            anchors.verticalCenter: parent.verticalCenter
                            visible: text
                            text: root.manager.rankName
                            font { pixelSize: Theme.label; weight: Font.DemiBold }
                        }
                        Sign { anchors.verticalCenter: parent.verticalCenter; name: "points"; tint: Theme.points; size: Theme.signSmall }
                        Label {
                            objectName: "SmallProfileRating"
                            anchors.verticalCenter: parent.verticalCenter
                            text: root.results.rating
                            font { pixelSize: Theme.label; weight: Font.Bold }
                        }
                        Label {
                            anchors.verticalCenter: parent.verticalCenter
                            text: root.manager.place ? Texts.of("Profile/RatingAndPlace").replace("%1", root.manager.place) : Texts.of("Profile/Rating")
                            color: Theme.soft
                            font.pixelSize: Theme.label
                        }
                    }
                    WonBar {
                        y: 48
                        width: parent.width
                        won: root.won
                        lost: root.lost
                    }
                    Label {
                        y: 62
                        visible: root.results.known
                        text: Theme.compact ? root.won : Texts.of("Profile/Won").replace("%1", root.won)
                        font { pixelSize: Theme.caption; weight: Font.DemiBold }
                    }
                    Label {
                        anchors.horizontalCenter: parent.horizontalCenter
                        y: 62
                        visible: root.results.known
                        text: Texts.of("Profile/Played").replace("%1", root.results.ranked[0])
                        color: Theme.soft
                        font { pixelSize: Theme.caption; weight: Font.DemiBold }
                    }
                    Label {
                        anchors.right: parent.right
                        y: 62
                        visible: root.results.known
                        text: Theme.compact ? root.lost : Texts.of("Profile/Lost").replace("%1", root.lost)
                        color: Theme.soft
                        font { pixelSize: Theme.caption; weight: Font.DemiBold }
                    }
                }
                Item { width: 1; height: Theme.wide; visible: buttons.height > 0 }
                FriendButtons {
                    id: buttons
                    width: parent.width
                    manager: root.manager.friendship
                }
            }
            ActionButton {
                objectName: "CloseProfile"
                anchors { right: parent.right; top: parent.top; margins: Theme.pad }
                sign: "close"
                kind: ActionButton.Aside
                onClicked: root.manager.close()
            }
        }
    }
}
