import QtQuick
import QtQuick.Templates as T
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements
import Ulvar.Game

/// The log of the game, the newest line on top. With details each line has a second row that says where, or what for.
Panel {
    id: root
    required property HistoryPanelManager manager
    property bool detailed: manager.open && !Theme.compact
    /// Whether names are left out for lack of room. The planet then says who it was.
    property bool brief: Theme.compact

    objectName: "Log"
    // The log goes back to the newest line. It would lie out of sight after the rows have changed their height, or
    // after lines have come while the log was hidden.
    onDetailedChanged: list.positionViewAtBeginning()
    onVisibleChanged: list.positionViewAtBeginning()

    FontMetrics {
        id: type
        font { family: Theme.family; pixelSize: Theme.readable(14) }
    }
    Heading {
        id: heading
        x: Theme.pad + 1
        y: 10
        height: 20
        visible: !root.brief
        text: Texts.of("History/Title")
    }
    LineList {
        id: list
        objectName: "LogLines"
        anchors {
            fill: parent
            topMargin: root.brief ? 8 : root.detailed ? 41 : 36
            bottomMargin: 6
            leftMargin: root.brief ? 8 : Theme.pad
            rightMargin: 3
        }
        interactive: contentHeight > height
        // When a player opens the log, the focus begins here.
        ControllerSelectable.role: ControllerSelectable.Answer
        model: root.manager.lines
        T.ScrollBar.vertical: ScrollBar { visible: root.detailed && list.interactive }

        delegate: Item {
            id: row
            required property int index
            required property var modelData
            readonly property bool hasDetails: root.detailed && modelData.details !== ""
            // The newest lines stand out, and older lines are fainter.
            readonly property real freshness: root.detailed || root.brief && index < 2 ? 1 : Math.max(0.7, Math.min(1, 1.2 - 0.1 * index))
            // Signs that have no room beside the words stand below them.
            readonly property bool isLong: !root.detailed && words.x + words.implicitWidth + 8 + signs.width > width

            width: list.width - Theme.pad + 3
            height: modelData.isRound ? 32 : root.brief ? 9 + summary.height : isLong ? 16 + words.height + signs.height
                    : !root.detailed ? 36 : 10 + words.height + (hasDetails ? 1 + details.height : 0)
            // A line that would be cut in half is hidden.
            opacity: !root.detailed && y + height > list.contentY + list.height ? 0 : 1

            Row {
                anchors.verticalCenter: parent.verticalCenter
                visible: row.modelData.isRound
                spacing: Theme.pad
                ThinLine { anchors.verticalCenter: parent.verticalCenter; width: (row.width - round.width) / 2 - Theme.pad }
                Label {
                    id: round
                    text: row.modelData.text
                    color: Theme.soft
                    font { pixelSize: Theme.caption + 0.5; weight: Font.DemiBold }
                }
                ThinLine { anchors.verticalCenter: parent.verticalCenter; width: (row.width - round.width) / 2 - Theme.pad }
            }
            Item {
                // The width isn't set by an anchor, because an anchor takes effect only after the words have been laid
                // out.
                width: row.width
                height: row.height
                visible: !row.modelData.isRound
                opacity: row.freshness

                Planet {
                    y: root.detailed ? 4 : root.brief ? summary.y + (summary.line - size) / 2 : (36 - size) / 2
                    kind: row.modelData.kind
                    size: Theme.signSmall
                }
                SignText {
                    id: words
                    x: row.modelData.name ? 25 : 0
                    y: root.detailed ? 2 : row.isLong ? 8 : (parent.height - height) / 2
                    width: parent.width - x
                    visible: !root.brief
                    color: Theme.soft
                    text: (root.detailed ? row.modelData.text : row.modelData.shortText)
                          .replace("%1", `${Texts.colorTag(Theme.text)}<b>%1</b></font>`)
                    inserted: [row.modelData.name]
                    font.pixelSize: Theme.readable(root.detailed ? 14 : 13)
                }
                Flow {
                    id: summary
                    readonly property var amounts: root.brief ? row.modelData.unsaid : []
                    readonly property real line: said.height / said.lineCount
                    x: row.modelData.kind < 0 ? 0 : 22
                    y: 4
                    width: parent.width - x
                    visible: root.brief
                    spacing: 6

                    Label {
                        id: said
                        width: Math.min(implicitWidth, summary.width)
                        // Before a player has a planet, only the name says who it was.
                        text: !root.brief ? "" : row.modelData.kind < 0 ? row.modelData.text.replace("%1", row.modelData.name)
                                                                       : row.modelData.text.replace(/^%1\s*:?\s*/, "")
                        wrapMode: Text.Wrap
                        color: Theme.soft
                        font.pixelSize: Theme.readable(16)
                    }
                    Repeater {
                        model: summary.amounts.length
                        Amount {
                            required property int index
                            part: summary.amounts[index]
                            height: summary.line
                            size: Theme.signSmall
                            tint: Theme.text
                        }
                    }
                }
                Flow {
                    id: details
                    x: words.x
                    y: words.y + words.height + 1
                    width: parent.width - x
                    visible: row.hasDetails
                    spacing: type.advanceWidth(" ")

                    // Each word is an item of its own, because a line of text could end between a sign and its number.
                    Repeater {
                        model: row.hasDetails ? row.modelData.details.split(/(?:&nbsp;)? /) : []
                        Item {
                            required property string modelData
                            width: piece.width
                            height: Math.round(1.5 * type.font.pixelSize)
                            baselineOffset: Math.round(1.1 * type.font.pixelSize)

                            SignText {
                                id: piece
                                // Signs make their line higher, so all words stand on the same baseline.
                                anchors.baseline: parent.baseline
                                color: Theme.soft
                                text: parent.modelData
                                signSize: Math.max(Theme.signSmall, Math.round(1.1 * font.pixelSize))
                                font: type.font
                            }
                        }
                    }
                }
                Amounts {
                    id: signs
                    x: parent.width - width
                    y: row.isLong ? parent.height - height - 6 : (parent.height - height) / 2
                    visible: !root.brief && !root.detailed
                    parts: visible ? row.modelData.signs : []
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
        visible: root.brief && list.count > 0
        focusPolicy: Qt.StrongFocus
        onClicked: root.manager.toggle()

        FocusRing { anchors.margins: 0; shown: openLog.visualFocus }
    }
}
