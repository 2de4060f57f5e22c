import QtQuick
import QtQuick.Templates as T
import Ulvar.Stage
import Ulvar.Foundation

/// A box to tick, with a text: `CheckBox { text: "I accept the <a href='licence'>licence</a>"; onLinkActivated: ... }`.
/// The text must come from our own tables and may contain one link.
T.CheckBox {
    id: box
    /// Whether the box is marked as missing, because the user can't go on without a tick.
    property bool wrong: false
    signal linkActivated(string link)

    implicitWidth: implicitContentWidth
    implicitHeight: Math.max(Theme.touch, implicitContentHeight)
    hoverEnabled: true

    contentItem: Label {
        id: words
        leftPadding: box.implicitIndicatorWidth + Theme.room - 2
        text: box.text
        textFormat: Text.StyledText
        color: box.wrong ? Theme.cannot : Theme.text
        linkColor: color
        wrapMode: Text.Wrap
        font.pixelSize: Theme.label + 1
        onLinkActivated: link => box.linkActivated(link)

        HoverHandler { cursorShape: words.hoveredLink ? Qt.PointingHandCursor : Qt.ArrowCursor }

        // Lets the keyboard and the gamepad reach the link as if it were a button.
        T.AbstractButton {
            id: link
            readonly property var parts: /^(.*)<a href="(.*)">(.*)<\/a>/.exec(box.text)
            objectName: "Link"
            x: words.leftPadding + before.advanceWidth
            y: (parent.height - height) / 2
            width: linked.advanceWidth
            height: linked.height
            visible: parts !== null
            focusPolicy: Qt.TabFocus
            onClicked: box.linkActivated(parts[2])

            TextMetrics { id: before; font: words.font; text: link.parts?.[1] ?? "" }
            TextMetrics { id: linked; font: words.font; text: link.parts?.[3] ?? "" }
            FocusRing { shown: link.visualFocus }
        }
    }
    indicator: Rectangle {
        y: (box.height - height) / 2
        implicitWidth: Theme.signLarge
        implicitHeight: Theme.signLarge
        radius: Theme.hair
        color: box.checked ? Theme.text : "transparent"
        opacity: box.enabled ? 1 : 0.6
        border { width: box.checked ? 0 : 2; color: box.wrong ? Theme.cannot : box.hovered ? Theme.soft : Theme.faint }

        Sign {
            anchors.centerIn: parent
            visible: box.checked
            name: "check"
            tint: Theme.ink
            size: Theme.signSmall
        }
        FocusRing { shown: box.visualFocus }
    }
    ClickSound {}
}
