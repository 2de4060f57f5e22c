import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements

/// A button of the action bar: a sign above its word, and beside them the price. A choice with a price stands in one
/// line. A price without a word is a way to pay.
TallButton {
    id: button
    property var choice: null
    property bool isAside: false
    /// Whether the button is one of the choices, and not a way back.
    property bool isChoice: true
    /// The width that the button may take. Where there are many buttons, each gets less.
    property real room: implicitWidth
    /// The width that the button's word needs.
    property real leastRoom: 0
    /// Whether everything stands in one line, in large letters.
    property bool slim: false
    /// Whether long ways to pay fill the bar. Then the mint button leaves out the price, which the chosen way shows.
    property bool tight: false
    /// Whether this is the button that commits. It keeps its width while it is off, so that nothing beside it moves.
    property bool commits: kind === ActionButton.Commit
    /// Whether a payment ends with this button. It is as wide in each step, so that nothing beside it moves. Its middle
    /// lies where the button to end the turn comes next, and not the one to take it back.
    property bool pays: false
    /// Whether the button's word would be cut off at the usual width.
    readonly property bool isLong: commits && words.width + 2 * Theme.pad > implicitWidth
    readonly property bool hasPrice: choice !== null && choice.price.length > 0 && !(tight && commits)
    readonly property bool inLine: choice !== null && (hasPrice || !choice.sign || slim)
    readonly property bool isWay: hasPrice && !choice.text
    /// Whether the button can do nothing at the moment. A tap then says why.
    readonly property bool off: choice?.faint ?? false
    readonly property bool explains: choice?.explains ?? false
    /// Whether the button takes back the turn, or begins or drops a plan. Arrows lead to it only along the bar.
    readonly property bool takesBack: ["Undo", "Plan"].includes(choice?.name)
    /// The button's word, if a press at the wrong moment can cost a turn. The Gate reads it. All answers to questions have
    /// one word, because players may give several in a row.
    readonly property string atStake: commits || takesBack ? choice?.text ?? "" : choice?.answers ? "answer" : ""

    /// Whether the button only opens a panel to look at.
    property bool isTab: false
    /// Whether the button is a switch, which stays on or off and does nothing else.
    readonly property bool isSwitch: choice?.name === "KeepReplay"

    objectName: choice?.name ?? ""
    ControllerSelectable.subject: objectName
    ControllerSelectable.role: choice?.sign === "undo" || isTab ? ControllerSelectable.Elsewhere
                               : isAside || off ? ControllerSelectable.Beside
                               : commits ? ControllerSelectable.Commits : ControllerSelectable.Offered
    ControllerSelectable.chosen: current && !choice.sign
    text: inLine || isSwitch ? "" : choice?.text ?? ""
    sign: inLine || isSwitch ? "" : choice?.sign ?? ""
    background.visible: !isSwitch
    enabled: choice !== null && (choice.enabled || choice.explains)
    current: choice?.current ?? false
    sound: choice?.sound ?? ""
    open: isChoice && kind === ActionButton.Choice && enabled && !inLine && !off
    opacity: off || Theme.resting === button ? 0.5 : 1
    width: isSwitch ? keeps.width + 2 * Theme.pad : pays ? 2 * implicitWidth - 4 : slim ? line.width + 2 * (hasPrice ? Theme.room : commits ? Theme.wide : 18)
           : inLine ? Math.max(implicitWidth, line.width + 2 * Theme.room)
           : Math.max(leastRoom, Math.min(isLong ? words.width + 2 * Theme.wide : implicitWidth, room))

    ControllerHint {
        anchors { horizontalCenter: parent.horizontalCenter; verticalCenter: parent.top }
        visible: button.filled && button.ControllerSelectable.role === ControllerSelectable.Commits && Theme.usesPad
        button: "X"
    }
    Tip {
        preferred: Floating.Above
        open: button.choice?.reason ?? ""

        SignText { text: button.choice?.reason ?? "" }
    }
    TextMetrics {
        id: words
        font { family: Theme.family; pixelSize: Theme.label; weight: Font.DemiBold }
        text: button.text
    }
    Row {
        id: keeps
        anchors.centerIn: parent
        visible: button.isSwitch
        spacing: Theme.pad

        Toggle {
            anchors.verticalCenter: parent.verticalCenter
            checked: button.current
            // The switch takes no taps, because the whole button does.
            enabled: false
            opacity: 1
        }
        Label {
            anchors.verticalCenter: parent.verticalCenter
            text: button.isSwitch ? button.choice.text : ""
            font.pixelSize: Theme.label
        }
    }
    Row {
        id: line
        anchors.centerIn: parent
        scale: button.pays ? Math.min(1, (button.width - 2 * Theme.gap) / width) : 1
        visible: button.inLine && !button.isSwitch
        spacing: button.slim && !button.hasPrice ? Theme.gap : Theme.pad

        Grid {
            anchors.verticalCenter: parent.verticalCenter
            visible: !button.isWay
            // An empty column would push the sign or the word out of the middle.
            columns: button.commits && !button.slim || !mark.visible || !word.visible ? 1 : 2
            horizontalItemAlignment: Grid.AlignHCenter
            verticalItemAlignment: Grid.AlignVCenter
            columnSpacing: Theme.pad
            rowSpacing: 2

            Sign {
                id: mark
                visible: name && (!button.slim || button.commits && !button.hasPrice)
                name: button.choice?.sign ?? ""
                tint: button.ink
                size: button.slim ? Theme.sign : Theme.signLarge
                opacity: button.enabled ? 1 : 0.6
            }
            Label {
                id: word
                visible: text
                text: button.choice?.text ?? ""
                color: button.ink
                font { pixelSize: button.slim ? Theme.body : Theme.label; weight: Font.DemiBold }
            }
        }
        Rectangle {
            anchors.verticalCenter: parent.verticalCenter
            visible: button.isWay && !button.tight
            width: Theme.sign
            height: width
            radius: width / 2
            color: "transparent"
            border { width: 2; color: button.current ? Theme.text : Theme.faint }

            Rectangle {
                anchors.centerIn: parent
                visible: button.current
                width: Theme.sign / 2
                height: width
                radius: width / 2
                color: Theme.text
            }
        }
        Row {
            anchors.verticalCenter: parent.verticalCenter
            visible: signs.count > 0
            spacing: Theme.hair

            Repeater {
                id: signs
                model: button.choice?.signs ?? []

                Sign {
                    required property string modelData
                    name: modelData
                    tint: button.ink
                    size: Theme.sign
                }
            }
        }
        PricePlate {
            anchors.verticalCenter: parent.verticalCenter
            visible: button.hasPrice
            price: button.choice?.price ?? []
            afterExchange: button.choice?.afterExchange ?? false
            dark: !button.isWay
            size: button.tight ? Theme.signSmall : button.isWay ? Theme.sign : Theme.signButton
            height: Theme.compact ? implicitHeight : 40
            spacing: button.tight ? Theme.gap : Theme.pad
        }
    }
}
