import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements
import Ulvar.Menu

/// The left column of a profile: the player's picture, name and rating, and buttons for what the user can do.
Item {
    id: root
    required property ProfileManager manager
    required property StatisticsManager statistics
    required property RankingManager ranking
    required property AvatarEditorManager avatarEditor
    readonly property var person: manager.person

    // The way from another player's profile back to the own one
    Pressable {
        objectName: "BackToOwnProfile"
        x: Theme.room
        y: Theme.room
        implicitWidth: 44
        implicitHeight: 44
        visible: !root.manager.own
        onClicked: root.manager.backToOwn()

        PersonDisc {
            // The user's picture is read whenever another profile opens, because it may have changed.
            elements: root.manager.own ? [] : AvatarKeys.own()
            rank: root.manager.own ? -1 : AvatarKeys.ownRank()
            role: "own"
            size: 44
        }
        FocusRing { radius: width / 2; shown: parent.visualFocus }
    }
    Column {
        anchors { left: parent.left; right: parent.right; top: parent.top; margins: Theme.compact ? 21 : 32; topMargin: Theme.compact ? 32 : 45 }

        Avatar {
            anchors.horizontalCenter: parent.horizontalCenter
            elements: root.person.elements
            rank: root.ranking.rank
            own: root.manager.own
            size: Theme.compact ? 140 : 176

            MouseArea {
                anchors.fill: parent
                enabled: root.manager.own
                onClicked: root.avatarEditor.open()
            }
        }
        Item { width: 1; height: Theme.wide + 3 }
        Item {
            width: parent.width
            height: root.manager.renaming ? nameField.height : nameLabel.implicitHeight

            TextOverflowScroll {
                id: nameLabel
                objectName: "ProfileName"
                width: parent.width
                visible: !root.manager.renaming
                horizontalAlignment: Text.AlignHCenter
                text: root.person.name || Texts.of("Profile/NoName")
                color: root.person.name ? Theme.text : Theme.faint
                font { pixelSize: Theme.display; weight: Font.Light }
            }
            InputField {
                id: nameField
                objectName: "NewName"
                readonly property bool begun: root.manager.renaming
                anchors.verticalCenter: parent.verticalCenter
                width: parent.width
                visible: root.manager.renaming
                horizontalAlignment: Text.AlignHCenter
                // The field is only filled when the renaming begins. The user can leave the page, and go on later.
                onBegunChanged: {
                    text = root.person.name;
                    selectAll();
                }
                onVisibleChanged: if (visible) forceActiveFocus()
                onTextEdited: root.manager.typeName()
                onAccepted: root.manager.rename(text)
                ControllerSelectable.onCancelled: root.manager.keepName()
            }
        }
        Row {
            anchors.horizontalCenter: parent.horizontalCenter
            height: Theme.wide + Theme.hair
            visible: root.statistics.results.known
            spacing: Theme.gap

            Label {
                objectName: "RankName"
                anchors.verticalCenter: parent.verticalCenter
                visible: text
                text: root.ranking.rankName
                font { pixelSize: Theme.label; weight: Font.DemiBold }
            }
            Sign { anchors.verticalCenter: parent.verticalCenter; name: "points"; tint: Theme.points; size: Theme.signSmall }
            Label {
                anchors.verticalCenter: parent.verticalCenter
                text: root.statistics.results.rating
                font { pixelSize: Theme.label; weight: Font.Bold }
            }
            Label {
                anchors.verticalCenter: parent.verticalCenter
                text: root.ranking.place ? Texts.of("Profile/RatingAndPlace").replace("%1", root.ranking.place) : Texts.of("Profile/Rating")
                color: Theme.soft
                font.pixelSize: Theme.label
            }
        }
        Label {
            width: parent.width
            height: Theme.wide
            horizontalAlignment: Text.AlignHCenter
            visible: !root.manager.own
            text: root.person.line
            color: root.person.online ? Theme.text : Theme.soft
            font.pixelSize: Theme.label
        }
        Item { width: 1; height: Theme.wide + Theme.hair }
        FriendButtons {
            width: parent.width
            visible: !root.manager.own
            manager: root.manager.friendship
        }
        Column {
            width: parent.width
            visible: root.manager.own
            spacing: 10

            component Entry: ActionButton {
                width: parent.width
                height: Theme.touch + Theme.hair
            }
            Entry {
                objectName: "SaveName"
                visible: root.manager.renaming
                text: Texts.of("Profile/SaveName")
                kind: ActionButton.Commit
                onClicked: root.manager.rename(nameField.text)
            }
            Entry {
                objectName: "KeepName"
                visible: root.manager.renaming
                text: Texts.of("Generic/Cancel")
                onClicked: root.manager.keepName()
            }
            Entry {
                objectName: "ChangeAvatar"
                visible: !root.manager.renaming
                text: Texts.of("Profile/ChangeAvatar")
                onClicked: root.avatarEditor.open()
            }
            Entry {
                objectName: "ChangeName"
                visible: !root.manager.renaming
                text: Texts.of("Profile/ChangeName")
                onClicked: root.manager.changeName()
            }
            Entry {
                objectName: "Account"
                visible: !root.manager.renaming
                text: Texts.of("Account/Title")
                onClicked: root.manager.showAccount()
            }
        }
    }
}
