import QtQuick
import QtQuick.Templates as T
import Ulvar.Stage
import Ulvar.Foundation

/// A button with a word, a sign or both:
/// `ActionButton { text: Texts.of("Actions/Confirm"); kind: ActionButton.Commit }`.
T.Button {
    id: button

    enum Kind {
        Choice,
        /// The mint button, which commits. A screen has only one.
        Commit,
        /// A button for something less important, such as undo.
        Aside,
        /// A button for something that can't be undone.
        Final
    }
    property int kind: ActionButton.Choice
    property string sign
    /// Whether this button is marked as the one that is open or chosen.
    property bool current: false
    property real radius: Theme.corner
    /// Whether a `Choice` button lies on a raised surface, and needs another colour.
    property bool onRaised: false
    property alias sound: click.sound
    property real signSize: text ? Theme.signButton : Theme.sign

    /// Whether the button is filled with the mint colour. While a hint is open, only the hint's own button is.
    readonly property bool filled: kind === ActionButton.Commit && (!Theme.hint || isIn(Theme.hint))
    property color ink: !enabled ? Theme.faint
                                 : filled ? Theme.ink
                                 : kind === ActionButton.Final ? Theme.cannot : Theme.text
    readonly property color fill: {
        if (!enabled)
            return kind === ActionButton.Commit ? Theme.raised : "transparent";
        if (filled)
            return down ? Theme.canPressed : hovered ? Theme.canHover : Theme.can;
        if (kind === ActionButton.Aside)
            return down ? Theme.hover : hovered ? Theme.raised : "transparent";
        if (onRaised)
            return down ? Theme.panel : hovered || current ? Theme.line : Theme.hover;
        return down ? Theme.panel : hovered || current ? Theme.hover : Theme.raised;
    }

    function isIn(item: Item): bool {
        let around = parent;
        while (around && around !== item)
            around = around.parent;
        return around !== null;
    }

    implicitWidth: Math.max(Theme.touch, implicitContentWidth + leftPadding + rightPadding)
    implicitHeight: Theme.touch
    leftPadding: text ? Theme.room : 0
    rightPadding: leftPadding
    focusPolicy: Qt.StrongFocus
    hoverEnabled: true
    font.pixelSize: Theme.label
    ControllerSelectable.role: kind === ActionButton.Commit ? ControllerSelectable.Commits
                               : sign === "undo" ? ControllerSelectable.Elsewhere
                               : kind === ActionButton.Aside || sign === "close" ? ControllerSelectable.Beside
                               : ControllerSelectable.Answer

    contentItem: Item {
        // The button is as wide as its whole word needs, even if it gets less room.
        implicitWidth: word.implicitWidth + (signItem.visible ? signItem.width : 0)
                       + (signItem.visible && word.visible ? row.spacing : 0)

        Row {
            id: row
            anchors.centerIn: parent
            spacing: Theme.gap

            Sign {
                id: signItem
                anchors.verticalCenter: parent.verticalCenter
                visible: name
                name: button.sign
                tint: button.ink
                size: button.signSize
                opacity: button.enabled ? 1 : 0.6
            }
            Label {
                id: word
                anchors.verticalCenter: parent.verticalCenter
                width: Math.min(implicitWidth, row.parent.width - x)
                visible: text
                text: button.text
                elide: Text.ElideRight
                color: button.ink
                font.pixelSize: button.font.pixelSize
                font.weight: Font.DemiBold
            }
        }
    }
    background: Rectangle {
        radius: button.radius
        color: button.fill
        border.width: button.current ? 2
                      : button.enabled && (button.filled || button.kind === ActionButton.Aside) ? 0
                      : !button.enabled && button.kind === ActionButton.Aside ? 0 : Theme.thin
        border.color: button.current ? Theme.chosen
                      : !button.enabled ? Theme.line
                      : button.kind === ActionButton.Final ? Theme.cannot : Theme.edge

        FocusRing { shown: button.visualFocus }

        Behavior on color { ColorAnimation { duration: Theme.quick } }
        Behavior on border.color { ColorAnimation { duration: Theme.quick } }
    }
    ClickSound { id: click }
}
