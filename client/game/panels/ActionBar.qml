import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements
import Ulvar.Game

/// The action bar at the foot of the screen: the question and its explanation above, the choices below, and at the
/// right the buttons that take back or commit. The right edge of the mint button never moves.
Item {
    id: root
    required property ActionBarManager manager
    /// The height of the time line between the bar and the board
    property real timeLine: 0
    /// What stands in the upper right corner of the bar, or on phones before the explanation
    property Component corner
    readonly property rect area: GameAreas.bar(width, height)
    readonly property bool hasRow: manager.choices.length > 0 || manager.counters.length > 0
    /// Whether the question stands beside the row of choices, in a few short lines. This is so on phones.
    readonly property bool besideRow: Theme.compact && hasRow
    /// Whether a very long row of choices leaves no room for the question.
    readonly property bool onlyRow: besideRow && choices.width > right.x - 220
    /// Whether the panel of the exchanges is open, which has a mint button of its own.
    readonly property bool exchanges: manager.asides.some(button => button.name === "Exchange" && button.current)
    readonly property var ways: manager.choices.filter(choice => !choice.text)
    readonly property bool tight: ways.length > 2 && ways.reduce((signs, way) => signs + way.price.length, 0) > 12
    /// Whether the buttons at the right have one line, so that the choice fits beside its question. This is so on phones.
    readonly property bool slim: Theme.compact && (!hasRow || manager.selecting)
    /// The buttons are high enough for fingers, which need 40 pixels on phones, too.
    readonly property real buttonHeight: Theme.compact ? 76 : 72

    readonly property real buttonY: Theme.compact ? (area.height - buttonHeight) / 2 : area.height - buttonHeight - Theme.pad

    /// The width for each button. Buttons with long words get more of it, so that no word is cut off.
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
        // Reading the font here makes the width follow it, because FontMetrics doesn't say when its widths change.
        const font = type.font;
        return Math.max(type.advanceWidth(button.text) + 2 * Theme.gap, isOfTurn(button) ? commit.implicitWidth : 0);
    }
    /// Whether the button ends a turn, takes it back, or opens a panel to look at meanwhile. These buttons look alike
    /// and keep their places whatever is asked, so that nobody presses the wrong one.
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

    /// The question and the player's time, when a long row of choices leaves no room for them on phones. They stand in
    /// the corner of the board, beside its round button.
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
            /// Whether the explanation has two lines, for which phones have just enough room.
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
                    // On phones the explanation also says what is missing, because there is no other place for it.
                    text: !Theme.compact || root.hasRow || root.manager.commit.enabled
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
            // On phones the buttons end at a fixed place, even when the question beside them becomes too long.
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
                        // Enter would send several numbers before the player has set any. A single one is proposed.
                        isAside: root.manager.counters.length > 1
                        onClicked: root.manager.choose(index, modelData.name)
                    }
                }
                Repeater {
                    model: root.manager.counters.length

                    Column {
                        id: number
                        required property int index
                        leftPadding: Theme.pad

                        SignText {
                            anchors.horizontalCenter: box.horizontalCenter
                            text: root.manager.counterTexts[number.index] ?? ""
                            font.pixelSize: Theme.label
                        }
                        CounterBox {
                            id: box
                            answer: "Counter" + number.index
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
                // After a click it turns into the next mint button, which the space bar must not press. On phones it
                // takes the focus from the notes, so that they don't cover the next question.
                focusPolicy: Theme.compact ? Qt.StrongFocus : Qt.TabFocus
                height: root.buttonHeight
                room: root.isOfTurn(root.manager.commit) ? leastRoom : root.buttonRoom
                leastRoom: root.leastRoom(root.manager.commit)
                visible: root.manager.commit.text
                slim: root.slim && !root.isOfTurn(root.manager.commit)
                tight: root.tight
                pays: root.manager.pays && !root.tight
                commits: true
                // A player who reads about something by keys, or exchanges by gamepad, and presses once more, doesn't want to
                // end the turn.
                readonly property bool waits: objectName === "EndTurn" && (root.manager.selecting || (root.exchanges && Theme.usesPad))
                ControllerSelectable.role: off && root.manager.wait ? ControllerSelectable.Elsewhere
                                           : off || waits ? ControllerSelectable.Beside : ControllerSelectable.Commits
                kind: enabled && !off ? ActionButton.Commit : ActionButton.Choice
                choice: root.manager.commit
                // The button may turn into another one before the player releases it, so the pressed one is noted.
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
