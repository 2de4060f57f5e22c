import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Menu

/// A player's profile: who it is at the left, and four tabs with results, friends, ranking and replays.
ColumnPage {
    id: root
    required property ProfileManager manager
    required property FriendsManager friends
    required property StatisticsManager statistics
    required property RankingManager ranking
    required property AchievementsManager achievements
    required property ReplaysManager replays
    required property AvatarEditorManager avatarEditor
    readonly property bool known: manager.known

    tweener: manager.tweener
    filling: manager.loading || (manager.tab === 3 && !replays.line)
    mainHeight: manager.tab === 0 ? 715 : 619

    column: ProfileHead {
        anchors.fill: parent
        visible: root.known
        manager: root.manager
        statistics: root.statistics
        ranking: root.ranking
        avatarEditor: root.avatarEditor
    }
    PageTabs {
        id: tabs
        y: Theme.compact ? 12 : 30
        width: parent.width
        inset: 11
        visible: root.known
        tabs: [
            { text: Texts.of("Profile/Profile") },
            { text: Texts.of("Profile/Friends"), waiting: root.manager.own ? root.friends.waiting : 0 },
            { text: Texts.of("Profile/Ranking") },
            { text: Texts.of("Profile/Replays") }
        ]
        current: root.manager.tab
        onChosen: index => root.manager.chooseTab(index)
    }
    Item {
        anchors { fill: parent; leftMargin: 29; rightMargin: root.margin; topMargin: tabs.y + tabs.height + Theme.wide; bottomMargin: root.margin }
        visible: root.known

        StatisticsTab {
            anchors { fill: parent; rightMargin: -Theme.pad }
            visible: root.manager.tab === 0
            manager: root.statistics
            achievements: root.achievements
        }
        FriendsTab {
            anchors.fill: parent
            visible: root.manager.tab === 1
            manager: root.friends
            own: root.manager.own
        }
        RankingTab {
            anchors.fill: parent
            visible: root.manager.tab === 2
            manager: root.ranking
            own: root.manager.own
            name: root.manager.person.name
        }
        ReplayList {
            id: replayList
            anchors { fill: parent; rightMargin: -Theme.pad }
            visible: root.manager.tab === 3
            manager: root.replays
        }
        Label {
            anchors.centerIn: parent
            visible: root.manager.tab === 3 && replayList.model.count === 0
            text: root.replays.line
            color: Theme.faint
        }
    }
    NotSignedIn {
        visible: !root.known && reason
        reason: root.manager.problem
        onWanted: root.manager.backToOwn()

        // The user can sign out also while the platform is out of reach.
        ActionButton {
            objectName: "Account"
            anchors.horizontalCenter: parent.horizontalCenter
            visible: root.manager.hasAccount
            text: Texts.of("Account/Title")
            onClicked: root.manager.showAccount()
        }
    }
    WaitingOrbit {
        anchors.centerIn: parent
        visible: !root.known && root.manager.loading
    }
}
