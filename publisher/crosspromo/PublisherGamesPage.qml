import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Publisher

/// The page of the menu with the publisher's games: the tabs, the details of one game, and the user's account.
ColumnPage {
    id: root
    required property PublisherGamesManager manager
    readonly property AccountFlow account: manager.account
    readonly property bool hasDetails: manager.view.details.current === "Enter"
    readonly property var tabs: [
        { text: Texts.of("Publisher/Tab featured"), sign: "star" },
        { text: Texts.of("Publisher/Tab gamer"), sign: "trophy" },
        { text: Texts.of("Publisher/Tab family"), sign: "friends" },
        { text: Texts.of("Publisher/Tab board"), sign: "sector" }
    ]

    tweener: manager.tweener
    title: Theme.compact && hasDetails ? "" : Texts.of("Menu/More games")
    columnWidth: Theme.compact ? 0 : 373
    mainHeight: 860
    leadsBack: hasDetails
    onBack: manager.view.back()
    corner: AccountDisc {
        objectName: "AccountDisc"
        visible: Theme.compact && !root.hasDetails
        signedIn: root.account.signedIn
        enabled: !root.account.busy
        onClicked: root.account.signedIn ? root.account.showPerson() : root.account.login()
    }

    column: [
        Column {
            y: -3
            width: parent.width
            visible: !Theme.compact

            Repeater {
                model: root.tabs
                ColumnEntry {
                    required property var modelData
                    required property int index
                    width: parent.width
                    text: modelData.text
                    sign: modelData.sign
                    current: index === root.manager.tab
                    onClicked: root.manager.chooseTab(index)
                }
            }
        },
        Item {
            anchors { left: parent.left; right: parent.right; bottom: parent.bottom }
            height: 88
            visible: !Theme.compact

            ThinLine {
                width: parent.width
            }
            AccountDisc {
                id: disc
                x: 32
                anchors.verticalCenter: parent.verticalCenter
                width: 44
                visible: root.account.signedIn
                signedIn: true
                focusPolicy: Qt.NoFocus
            }
            Label {
                anchors { left: disc.right; leftMargin: 14; right: signButton.left; rightMargin: Theme.pad; verticalCenter: parent.verticalCenter }
                visible: disc.visible
                elide: Text.ElideRight
                text: root.account.person
                font { pixelSize: Theme.label; weight: Font.DemiBold }
            }
            ActionButton {
                id: signButton
                objectName: "Account"
                anchors { right: parent.right; rightMargin: Theme.wide; verticalCenter: parent.verticalCenter }
                width: root.account.signedIn ? implicitWidth : parent.width - 32 - Theme.wide
                height: 44
                enabled: !root.account.busy
                text: Texts.of(root.account.signedIn ? "Publisher/SignOut" : root.account.busy ? "Publisher/SigningIn" : "Account/SignIn")
                onClicked: root.account.signedIn ? root.account.logout() : root.account.login()
            }
        }
    ]

    PageTabs {
        id: compactTabs
        x: root.margin - Theme.thin
        y: 85
        width: parent.width - 2 * x
        visible: Theme.compact && games.visible
        opacity: games.opacity
        tabs: root.tabs
        current: root.manager.tab
        onChosen: index => root.manager.chooseTab(index)
    }
    Item {
        id: games
        readonly property int inset: Theme.compact ? 20 : 30
        y: Theme.compact ? compactTabs.y + compactTabs.height : Theme.thin
        width: parent.width
        height: parent.height - y - Theme.thin
        opacity: root.hasDetails ? 0 : 1
        visible: opacity > 0

        Behavior on opacity { NumberAnimation { duration: Theme.quick } }

        ProductGrid {
            anchors.fill: parent
            list: root.manager
            inset: games.inset
            topInset: Theme.compact ? 20 : 31
            tilesWidth: width - 2 * inset
        }
        WaitingOrbit {
            anchors.centerIn: parent
            visible: root.manager.loading && root.manager.tiles.length === 0
        }
        Label {
            objectName: "NoGames"
            anchors.centerIn: parent
            width: parent.width - 2 * games.inset
            horizontalAlignment: Text.AlignHCenter
            wrapMode: Text.Wrap
            visible: !root.manager.loading && root.manager.tiles.length === 0
            text: Texts.of("Publisher/NoGames")
            color: Theme.faint
        }
    }
    Tweened {
        tweener: root.manager.view.details
        PanelLayout { name: "Enter"; seconds: Theme.normal / 1000; easing: Theme.easeIn }
        PanelLayout { name: "Exit"; seconds: Theme.quick / 1000; y: 16; opacity: 0 }

        ProductView {
            anchors.fill: parent
            view: root.manager.view
            inset: games.inset
        }
    }
}
