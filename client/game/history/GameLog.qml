import QtQuick
import QtQuick.Templates as T
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements
import Ulvar.Game

/// What has happened, the newest on top. With details each thing has a second row that says where, or what for.
Panel {
    id: root
    required property HistoryPanelManager manager
    property bool detailed: manager.open && !Theme.compact
    /// In a small place names are left out: the planet says who it was.
    property bool brief: Theme.compact

    objectName: "Log"

    Label {
        id: heading
        x: Theme.pad + 1
        y: 10
        height: 20
        visible: !root.brief
        text: Texts.of("History/Title")
        color: Theme.soft
        font { pixelSize: Theme.label; weight: Font.DemiBold }
    }
    ListView {
        id: list
        anchors {
            fill: parent
            topMargin: root.brief ? 8 : root.detailed ? 41 : 36
            // No line is cut in half.
            bottomMargin: 6 + (root.brief || root.detailed ? 0 : (root.height - 42) % 36)
            leftMargin: root.brief ? 8 : Theme.pad
            rightMargin: 3
        }
        clip: true
        interactive: contentHeight > height
        boundsBehavior: Flickable.StopAtBounds
        // Rows that are made ahead can be gone before they are ready: another game has a shorter log.
        cacheBuffer: 0
        model: root.manager.lines
        T.ScrollBar.vertical: ScrollBar { visible: root.detailed && list.interactive }

        delegate: Item {
            id: row
            required property int index
            required property var modelData
            readonly property bool hasDetails: root.detailed && modelData.details !== ""
            // What has just happened stands out.
            readonly property real freshness: root.detailed || root.brief && index < 2 ? 1 : Math.max(0.7, Math.min(1, 1.2 - 0.1 * index))

            width: list.width - Theme.pad + 3
            height: modelData.isRound ? 32 : root.brief ? 9 + 20 * Math.max(1, words.lineCount) : !root.detailed ? 36 : hasDetails ? 50 : 30

            Row {
                anchors.verticalCenter: parent.verticalCenter
                visible: row.modelData.isRound
                spacing: Theme.pad
                Rectangle { anchors.verticalCenter: parent.verticalCenter; width: (row.width - round.width) / 2 - Theme.pad; height: Theme.thin; color: Theme.line }
                Label {
                    id: round
                    text: row.modelData.text
                    color: Theme.soft
                    font { pixelSize: Theme.caption + 0.5; weight: Font.DemiBold }
                }
                Rectangle { anchors.verticalCenter: parent.verticalCenter; width: (row.width - round.width) / 2 - Theme.pad; height: Theme.thin; color: Theme.line }
            }
            Item {
                anchors.fill: parent
                visible: !row.modelData.isRound
                opacity: row.freshness

                Planet {
                    y: root.detailed ? 4 : (parent.height - size) / 2
                    kind: row.modelData.kind
                    size: Theme.signSmall
                }
                SignText {
                    id: words
                    x: root.brief ? 22 : row.modelData.name ? 25 : 0
                    y: root.detailed ? 2 : (parent.height - height) / 2
                    width: (root.detailed || root.brief ? parent.width : signs.x) - x
                    // Phones have no room beside a long word, but below it.
                    maximumLineCount: root.brief ? 2 : 1
                    wrapMode: root.brief ? Text.Wrap : Text.NoWrap
                    elide: Text.ElideRight
                    color: Theme.soft
                    text: {
                        const line = root.detailed || root.brief ? row.modelData.text : row.modelData.shortText;
                        return root.brief ? line.replace(/^%1:? /, "") : line.replace("%1", `<font color="${Theme.text}"><b>%1</b></font>`);
                    }
                    inserted: [row.modelData.name]
                    font.pixelSize: root.brief ? 16 : root.detailed ? 14 : 13
                }
                SignText {
                    x: words.x
                    y: 22
                    width: parent.width - x
                    visible: row.hasDetails
                    maximumLineCount: 1
                    wrapMode: Text.NoWrap
                    elide: Text.ElideRight
                    color: Theme.soft
                    text: row.hasDetails ? row.modelData.details.replace(/ </g, "&nbsp; <") : ""
                    signSize: Theme.signSmall
                    font.pixelSize: 14
                }
                Amounts {
                    id: signs
                    anchors { right: parent.right; verticalCenter: parent.verticalCenter }
                    // Phones show amounts alone, where they fit beside the words.
                    visible: !root.brief || words.x + words.implicitWidth + 8 + width <= parent.width
                    parts: root.detailed ? [] : root.brief ? row.modelData.signs.filter(part => part.number) : row.modelData.signs
                    size: Theme.signSmall
                    tint: Theme.text
                    spacing: 8
                }
            }
        }
    }
    T.AbstractButton {
        id: openLog
        objectName: "OpenLog"
        anchors.fill: parent
        visible: root.brief
        focusPolicy: Qt.StrongFocus
        onClicked: root.manager.toggle()

        FocusRing { anchors.margins: 0; shown: openLog.visualFocus }
    }
}
