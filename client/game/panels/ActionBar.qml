import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements
import Ulvar.Game

/// The bar at the foot: question and explanation above, choices below, and at the right what takes back or commits. The
/// mint button's right edge never moves.
Item {
    id: root
    required property ActionBarManager manager
    /// What lies between the bar and the board
    property real timeLine: 0
    /// What stands in the upper right corner, on phones before the explanation
    property Component corner
    readonly property rect area: GameAreas.bar(width, height)
    readonly property bool hasRow: manager.choices.length > 0 || manager.counters.length > 0
    /// On phones the question stands beside the row, in a few short lines.
    readonly property bool besideRow: Theme.compact && hasRow
    /// A very long row leaves no room for it.
    readonly property bool onlyRow: besideRow && choices.width > right.x - 220
    readonly property bool tight: {
        const ways = manager.choices.filter(choice => !choice.text);
        return ways.length > 2 && ways.reduce((signs, way) => signs + way.price.length, 0) > 12;
    }
    /// On phones what has been chosen stands beside its question, and the buttons have one line.
    readonly property bool slim: Theme.compact && !hasRow
    /// Fingers need 40 pixels, on phones, too.
    readonly property real buttonHeight: Theme.compact ? 76 : 72

    readonly property real buttonY: Theme.compact ? (area.height - buttonHeight) / 2 : area.height - buttonHeight - Theme.pad

    /// What each button gets. Long words take more of it, so that none is cut off.
    readonly property real buttonRoom: {
        const words = [...manager.choices, ...manager.asides, manager.commit].map(leastRoom);
        let room = area.width - 2 * Theme.pad - 7 * (words.length - 2) - Theme.pad;
        let buttons = words.length;
        for (const longest of words.sort((one, other) => other - one)) {
            if (longest * buttons <= room) break;
            room -= longest;
            buttons--;
        }
        return room / Math.max(1, buttons);
    }
    function leastRoom(button: var): real {
        // What it measures changes with its font, but doesn't say so.
        const font = type.font;
        return Math.max(type.advanceWidth(button.text) + 2 * Theme.gap, isOfTurn(button) ? commit.implicitWidth : 0);
    }
    /// What ends a turn, what takes it back and what can be looked at meanwhile look alike and keep their places, whatever
    /// is asked. Nobody hits one who means the other.
    function isOfTurn(button: var): bool {
        return ["Federations", "Exchange", "Undo", "EndTurn"].includes(button.name);
    }

    anchors.fill: parent

    Connections {
        target: InputTypeHelper
        function onPressed() { root.manager.forgetReason(); }
    }
    FontMetrics {
        id: type
        font { family: Theme.family; pixelSize: Theme.compact ? Theme.caption : Theme.readable(Theme.label - 1); weight: Font.DemiBold }
    }

    /// A long row of choices leaves no room for the question on phones, nor for people's time. They stand in the board's
    /// corner, beside its round button.
    Panel {
        readonly property rect board: GameAreas.board(root.width, root.height)

        anchors { bottom: bar.top; bottomMargin: Theme.gap + root.timeLine }
        x: board.x + 62
        width: overRow.width + 2 * Theme.pad
        height: 48
        visible: root.onlyRow && overRow.width > 0

        Row {
            id: overRow
            anchors.centerIn: parent
            spacing: Theme.gap

            Label {
                objectName: "QuestionOverRow"
                anchors.verticalCenter: parent.verticalCenter
                visible: text
                text: root.manager.title
                font { pixelSize: Theme.label; weight: Font.DemiBold }
            }
            Loader {
                id: cornerOverRow
                anchors.verticalCenter: parent.verticalCenter
                active: root.onlyRow
                visible: item?.shown ?? false
                sourceComponent: root.corner
            }
        }
    }
    Panel {
        id: bar
        objectName: "ActionBar"
        ControllerSelectable.group: true
        x: root.area.x
        y: root.area.y
        width: root.area.width
        height: root.area.height

        Column {
            id: words
            /// Phones have just enough room for two lines below the question.
            readonly property bool full: Theme.compact && explanation.lineCount > 1
            x: Theme.compact ? Theme.pad + 2 : Theme.pad
            y: Theme.compact ? (parent.height - height) / 2 - (full ? 4 : 1) : Theme.pad
            width: (!Theme.compact ? note.x : root.hasRow ? row.x : right.x) - x - Theme.pad
            visible: !root.onlyRow
            spacing: full ? -4 : Theme.compact ? 2 : Theme.hair + 2

            ScrollText {
                id: question
                objectName: "question"
                transformOrigin: Item.Left
                width: parent.width
                visible: !root.besideRow
                text: root.manager.title
                font { pixelSize: Theme.title; weight: Font.DemiBold }
            }
            Label {
                width: parent.width
                visible: root.besideRow
                text: root.manager.title
                wrapMode: Text.Wrap
                maximumLineCount: 3
                elide: Text.ElideRight
                font { pixelSize: question.implicitWidth > width ? Theme.label : Theme.title; weight: Font.DemiBold }
            }
            Row {
                width: parent.width
                spacing: Theme.gap
                visible: (explanation.text || cornerOnPhones.width > 0) && (Theme.compact || !root.hasRow)

                Loader {
                    id: cornerOnPhones
                    active: Theme.compact
                    sourceComponent: root.corner
                    width: item?.shown ? item.implicitWidth : 0
                }
                Sign {
                    id: warning
                    visible: root.manager.warning
                    name: "warning"
                    tint: Theme.cannot
                }
                SignText {
                    id: explanation
                    objectName: "explanation"
                    transformOrigin: Item.Left
                    width: Math.min(Theme.compact ? Infinity : right.x - words.x - Theme.wide, parent.width)
                           - (warning.visible ? warning.width + parent.spacing : 0)
                           - (cornerOnPhones.width > 0 ? cornerOnPhones.width + parent.spacing : 0)
                    maximumLineCount: Theme.compact ? 2 : 3
                    elide: Text.ElideRight
                    lineHeight: Theme.compact ? 0.82 : 1
                    color: root.manager.warning ? Theme.text : Theme.soft
                    // Phones have no other place for what is missing.
                    text: !root.slim || root.manager.commit.enabled || root.manager.note === root.manager.text
                          ? root.manager.text : [root.manager.text, root.manager.note].filter(part => part).join(" · ")
                    font.pixelSize: Theme.compact ? Theme.label : Theme.body - 1
                }
            }
        }
        SignText {
            id: note
            anchors {
                right: corner.left
                rightMargin: corner.width > 0 ? Theme.room : 0
                verticalCenter: words.top
                verticalCenterOffset: Theme.pad + 2
            }
            width: Math.min(implicitWidth, parent.width / 2)
            visible: !Theme.compact
            color: Theme.soft
            text: root.manager.note
            font.pixelSize: Theme.label
        }

        Loader {
            id: corner
            active: !Theme.compact
            sourceComponent: root.corner
            width: item?.shown ? item.implicitWidth : 0
            anchors { right: parent.right; rightMargin: Theme.room; verticalCenter: note.verticalCenter }
        }

        SidewaysList {
            id: row
            // On phones buttons keep their places when the question beside them becomes too long.
            x: Theme.compact ? Math.max(10, right.x - Theme.gap - choices.width) : Theme.pad
            y: root.buttonY
            width: right.x - x - Theme.gap
            height: root.buttonHeight
            footHeight: root.area.height - root.buttonY - root.buttonHeight
            visible: root.hasRow

            Row {
                id: choices
                spacing: 7

                Repeater {
                    model: root.manager.choiceRows

                    BarChoice {
                        required property int index
                        required property var modelData
                        height: root.buttonHeight
                        room: root.buttonRoom
                        leastRoom: root.leastRoom(modelData)
                        tight: root.tight
                        choice: modelData
                        onClicked: root.manager.choose(index, modelData.name)
                    }
                }
                Repeater {
                    model: root.manager.counters.length

                    Row {
                        id: number
                        required property int index
                        height: root.buttonHeight
                        spacing: Theme.pad

                        SignText {
                            anchors.verticalCenter: parent.verticalCenter
                            text: root.manager.counterTexts[number.index] ?? ""
                        }
                        CounterBox {
                            anchors.verticalCenter: parent.verticalCenter
                            counter: root.manager.counters[number.index]
                        }
                    }
                }
            }
        }

        Row {
            id: right
            anchors { right: parent.right; rightMargin: Theme.compact ? 10 : Theme.pad }
            y: root.buttonY
            spacing: 7

            Repeater {
                model: root.manager.asideRows

                BarChoice {
                    required property int index
                    required property var modelData
                    height: root.buttonHeight
                    room: root.isOfTurn(modelData) ? leastRoom : root.buttonRoom
                    leastRoom: root.leastRoom(modelData)
                    choice: modelData
                    isAside: true
                    isTab: root.manager.wait && ["Federations", "Exchange"].includes(modelData.name)
                    isChoice: root.hasRow && !root.manager.selecting
                    slim: root.slim && !root.isOfTurn(modelData)
                    onClicked: root.manager.chooseAside(index, modelData.name)
                }
            }
            BarChoice {
                id: commit
                objectName: root.manager.commit.name
                height: root.buttonHeight
                room: root.isOfTurn(root.manager.commit) ? leastRoom : root.buttonRoom
                leastRoom: root.leastRoom(root.manager.commit)
                visible: root.manager.commit.text
                slim: root.slim && !root.isOfTurn(root.manager.commit)
                tight: root.tight
                commits: true
                // Whoever reads about something by keys, and presses once more, doesn't mean the turn.
                ControllerSelectable.role: off && root.manager.wait ? ControllerSelectable.Elsewhere
                                           : off || (root.manager.selecting && objectName === "EndTurn")
                                           ? ControllerSelectable.Beside : ControllerSelectable.Commits
                kind: enabled && !off ? ActionButton.Commit : ActionButton.Choice
                choice: root.manager.commit
                // It may turn into another one between two frames, or before it is let go.
                property string pressedName
                onPressed: pressedName = objectName
                onClicked: {
                    root.manager.confirm(pressedName || objectName);
                    pressedName = "";
                }
            }
        }
    }
}
