import QtQuick
import QtQuick.Templates as T
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements
import Ulvar.Game

SidePanel {
    id: root
    required property FactionBidPanelManager manager

    panel: manager
    title: Texts.of("Factions/BidTitle")
    isQuestion: true
    // Enter would send bids before the player has made any.
    commitFirst: false
    sign: "points"
    spacing: 0

    component Link: T.AbstractButton {
        id: link
        implicitWidth: words.implicitWidth
        implicitHeight: words.implicitHeight + 2
        focusPolicy: Qt.StrongFocus
        ControllerSelectable.role: ControllerSelectable.Beside
        contentItem: Label {
            id: words
            text: link.text
            color: link.hovered || link.visualFocus ? Theme.text : Theme.soft
            font { pixelSize: Theme.compact ? Theme.caption : Theme.caption + 1; underline: true }
        }
    }

    Label {
        width: parent.width
        text: Texts.of("Factions/BidText")
        color: Theme.soft
        font.pixelSize: Theme.label
        wrapMode: Text.Wrap
    }
    Link {
        text: Texts.of("Factions/BiddingRules")
        onClicked: root.manager.openRules()
    }
    Item { width: 1; height: Theme.pad }
    Repeater {
        model: root.manager.factions.length

        Item {
            id: row
            required property int index
            readonly property var profile: Factions.profile(root.manager.factions[index] ?? -1)
            width: parent.width
            height: 64

            ThinLine { width: parent.width }
            Planet {
                anchors.verticalCenter: parent.verticalCenter
                kind: row.profile.home
                size: 36
            }
            Column {
                x: 48
                anchors.verticalCenter: parent.verticalCenter
                Label {
                    text: row.profile.name
                    font.weight: Font.DemiBold
                }
                Link {
                    objectName: "SeeBoard" + row.index
                    text: Texts.of("Factions/SeeBoard")
                    onClicked: root.manager.viewBoard(row.index)
                }
            }
            CounterBox {
                anchors { right: parent.right; verticalCenter: parent.verticalCenter }
                objectName: "Bid" + row.index
                answer: "Counter" + row.index
                counter: root.manager.bid(row.index)
                sign: "points"
            }
        }
    }
    Item { width: 1; height: Theme.wide }
    ActionButton {
        anchors.right: parent.right
        objectName: "SendBids"
        height: 48
        text: Texts.of("Factions/SendBids")
        sign: "check"
        kind: ActionButton.Commit
        onClicked: root.manager.confirm()
    }
}
