import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Publisher

/// The details of a game, with buttons that lead to its shops.
Item {
    id: root
    required property CrossPromoView view
    /// The distance from the left edge to the back button, to the icon and to the text beside it.
    property real inset: 0
    readonly property var product: view.product
    readonly property real textX: inset + icon.width + (Theme.compact ? Theme.wide : 32)
    readonly property var paragraphs: product.description.split(/\n\s*\n/)

    onProductChanged: area.contentY = screenshots.contentX = 0

    ActionButton {
        objectName: "BackToGames"
        anchors.verticalCenter: heading.verticalCenter
        x: root.inset - 11
        visible: root.view.hasBack
        sign: "left"
        signSize: Theme.compact ? 24 : 20
        ink: Theme.soft
        kind: ActionButton.Aside
        onClicked: root.view.back()
    }
    Label {
        id: heading
        x: root.view.hasBack ? root.inset + (Theme.compact ? 48 : 32) : root.inset
        y: (Theme.compact ? 41 : 46) - height / 2
        width: root.width - x - root.inset
        elide: Text.ElideRight
        text: root.product.name
        font { pixelSize: Theme.display; weight: Font.Light }
    }

    ScrollArea {
        id: area
        y: Theme.compact ? 85 : 92
        width: parent.width
        height: foot.y - y
        contentWidth: width

        Item {
            width: area.width
            height: screenshots.y + screenshots.height + Theme.room

            WebPicture {
                id: icon
                x: root.inset
                y: Theme.pad
                width: 112
                height: width
                radius: Theme.cornerLarge
                address: root.product.icon

                Rectangle {
                    objectName: "NoIcon"
                    anchors.fill: parent
                    visible: icon.empty
                    radius: icon.radius
                    color: Theme.raised
                    border { width: Theme.thin; color: Theme.line }

                    WaitingOrbit {
                        anchors.centerIn: parent
                        visible: icon.loading
                    }
                    Sign {
                        anchors.centerIn: parent
                        visible: !icon.loading
                        name: "more-games"
                        tint: Theme.edge
                        size: 72
                    }
                }
            }
            Grid {
                id: awards
                anchors { left: icon.left; top: icon.bottom; topMargin: Theme.room }
                columns: 2
                columnSpacing: Theme.gap
                rowSpacing: Theme.pad

                Repeater {
                    model: root.product.awards
                    WebPicture {
                        required property string modelData
                        width: 52
                        height: width
                        address: modelData
                    }
                }
            }
            Column {
                id: words
                x: root.textX
                y: Theme.gap + 1
                width: Math.min(760, parent.width - x - root.inset)
                spacing: Theme.pad

                Repeater {
                    model: root.paragraphs
                    Label {
                        required property string modelData
                        required property int index
                        width: parent.width
                        wrapMode: Text.Wrap
                        text: modelData
                        color: index === 0 ? Theme.text : Theme.soft
                        lineHeight: 1.14
                        font.pixelSize: Theme.readable(18)
                    }
                }
            }
            ListView {
                id: screenshots
                x: root.textX
                y: Math.max(Theme.compact ? 0 : 208, words.y + words.height + Theme.wide)
                width: parent.width - x
                height: Theme.compact ? 225 : 315
                orientation: ListView.Horizontal
                clip: true
                spacing: Theme.pad
                boundsBehavior: Flickable.StopAtBounds
                rightMargin: root.inset
                // The keys only find pictures that are there.
                cacheBuffer: 100 * height
                model: root.product.screenshots
                delegate: WebPicture {
                    id: shot
                    required property string modelData
                    required property int index
                    // A very wide screenshot is cropped to its middle.
                    width: height * (pictureSize.height > 0 ? Math.min(3, pictureSize.width / pictureSize.height) : 16 / 9)
                    height: screenshots.height
                    radius: Theme.corner
                    address: modelData

                    WaitingOrbit {
                        anchors.centerIn: parent
                        visible: shot.loading
                    }
                    Pressable {
                        objectName: "Screenshot" + shot.index
                        anchors.fill: parent
                        onClicked: root.view.screenshotChosen(shot.index)

                        // The list cuts off what lies outside the picture.
                        FocusRing { anchors.margins: 0; radius: shot.radius; shown: parent.visualFocus }
                    }
                }
            }
        }
    }
    Item {
        id: foot
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom }
        height: !shops.visible ? 0 : Theme.compact ? 80 : 104

        ThinLine {
            width: parent.width
            visible: Theme.compact
        }
        Row {
            id: shops
            anchors { right: parent.right; rightMargin: root.inset + Theme.thin; bottom: parent.bottom; bottomMargin: Theme.compact ? Theme.pad : 23 }
            visible: root.product.hasShop || root.product.hasBoardGame
            spacing: Theme.pad

            ActionButton {
                objectName: "BoardGame"
                width: 200
                height: Theme.compact ? Theme.touch : 64
                visible: root.product.hasBoardGame
                text: Texts.of("Publisher/BoardGame")
                onClicked: root.view.openBoardGame()
            }
            ActionButton {
                objectName: "PlayNow"
                width: 294
                height: Theme.compact ? Theme.touch : 64
                visible: root.product.hasShop
                text: Texts.of("Publisher/PlayNow")
                sign: "play"
                kind: ActionButton.Commit
                onClicked: root.view.openShop()
            }
        }
    }
}
