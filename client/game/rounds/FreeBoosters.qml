import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements
import Ulvar.Game

/// The round boosters that no player has. A player who passes chooses one of them.
Panel {
    id: root
    required property RoundInfoPanelManager manager
    required property GameTabsManager tabs
    readonly property var boosters: manager.freeBoosters
    readonly property real space: boosters.length > 4 ? 5 : 8
    readonly property real inner: width - 2 * x0
    readonly property real x0: Theme.compact ? 8 : 12

    objectName: "FreeBoosters"
    implicitHeight: Theme.compact ? 68 : 112
    border.color: Theme.line

    MouseArea {
        anchors.fill: parent
        enabled: Theme.compact
        onClicked: root.tabs.rounds()
    }
    Heading {
        x: root.x0
        y: Theme.gap
        visible: !Theme.compact
        text: Texts.of("RoundBoosters/Free")
    }
    Label {
        anchors { right: parent.right; rightMargin: root.x0 }
        y: Theme.gap + 1
        visible: !Theme.compact && !Theme.onlyReads
        text: root.manager.boosterNote
        color: Theme.faint
        font.pixelSize: Theme.caption
    }
    Row {
        x: root.x0
        y: Theme.compact ? 8 : 36
        spacing: Theme.compact ? 5 : root.space

        Repeater {
            model: root.boosters.length

            Booster {
                id: booster
                required property int index
                readonly property var entry: root.boosters[index] ?? null
                // On phones the panel of the rounds covers this one, and its boosters have the same names.
                objectName: Theme.compact && root.manager.tweener.open ? "" : `Booster${entry?.booster ?? ""}`
                width: (root.inner - (root.boosters.length - 1) * parent.spacing) / Math.max(1, root.boosters.length)
                height: Theme.compact ? 52 : 60
                booster: entry?.booster ?? -1
                highlight: entry?.highlight ?? HighlightFrame.None
                chosen: entry?.chosen ?? false
                onClicked: {
                    if (Theme.compact && !root.manager.tweener.open)
                        root.tabs.rounds();
                    root.manager.chooseBooster(entry.booster);
                }
            }
        }
    }
}
