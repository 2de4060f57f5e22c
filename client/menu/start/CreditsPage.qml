import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Menu

MenuPage {
    id: root
    required property CreditsManager manager

    tweener: manager.tweener
    title: Texts.of("Menu/Credits")
    contentHeight: Math.min(720, texts.height)
    hasBack: manager.atLicence
    onBack: manager.back()

    AutoScroll {
        id: roll
        anchors { horizontalCenter: parent.horizontalCenter; top: parent.top; bottom: parent.bottom }
        width: 720
        contentHeight: texts.height

        Column {
            id: texts
            width: parent.width
            spacing: Theme.wide

            component Words: Label {
                width: parent.width
                wrapMode: Text.Wrap
                horizontalAlignment: Text.AlignHCenter
                lineHeight: 1.3
            }

            Item { width: 1; height: Theme.wide }
            Wordmark {
                anchors.horizontalCenter: parent.horizontalCenter
                height: 48
            }
            Words { text: Texts.of("Credits/People") }
            Words {
                id: licence
                text: Texts.of("Credits/Licence")
                color: Theme.soft
                font.pixelSize: Theme.label
            }
            Words {
                text: Texts.of("Credits/Version")
                color: Theme.faint
                font.pixelSize: Theme.caption
            }
        }
    }
    Connections {
        target: root.manager
        function onOpened(): void {
            roll.startY = root.manager.atLicence ? licence.y : 0;
            roll.startScrolling();
        }
    }
}
