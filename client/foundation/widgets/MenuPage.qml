import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// A page of the main menu, between the menu's bars. It is as high as its content needs, up to the room that there is:
///
///     MenuPage {
///         tweener: root.manager.tweener
///         title: Texts.of("Menu/Options")
///         contentHeight: list.height
///         Column { id: list; width: parent.width }
///     }
Modal {
    id: page
    required property Tweener tweener
    /// The title of the page. Without one the content begins at the top.
    property string title
    /// Whether the page has a button that leads back to the page before.
    property bool hasBack: false
    /// Whether Escape emits `back`. Otherwise Escape leads to the first page of the menu.
    property bool leadsBack: hasBack
    /// Whether the content is still on its way. The focus of keys and gamepad then waits for it.
    property bool filling: false
    property real contentHeight: 0
    /// Whether the page's right column is open on a phone. Desktops always show it beside the rest.
    property bool showsColumn: false
    /// The width of the page on desktops. On phones all pages are equally wide.
    property real panelWidth: 1440
    /// Where the room for the title and what stands beside it ends. A longer title is cut off.
    property real titleEnd: cornerRow.x
    property alias besideTitle: besideRow.data
    /// Items at the right end of the title's line.
    property alias corner: cornerRow.data
    default property alias content: body.data
    signal back()

    readonly property real margin: Theme.compact ? 21 : 32
    readonly property alias panel: panel

    anchors.fill: parent
    // When the program ends, the tweener is deleted before the page.
    open: tweener?.open ?? false
    isPage: true
    ControllerSelectable.subject: String(filling)
    // The column lies over the page, so the first step back only closes it.
    onCancelled: showsColumn ? showsColumn = false : leadsBack ? back() : MainMenu.leave()
    onOpenChanged: showsColumn = false

    Connections {
        target: Theme
        function onCompactChanged(): void {
            page.showsColumn = false;
        }
    }

    Tweened {
        tweener: page.tweener
        PanelLayout { name: "Enter"; seconds: Theme.normal / 1000; easing: Theme.easeIn }
        PanelLayout { name: "Exit"; seconds: Theme.quick / 1000; y: 16; opacity: 0 }

        Panel {
            id: panel
            readonly property real foot: Theme.compact ? 16 : 48
            x: (parent.width - (Theme.compact ? width : 1440)) / 2
            y: Theme.compact ? 16 : 172
            // On phones, leaves room for the menu's bars on both sides.
            width: Theme.compact ? Math.min(Theme.pageWidth, parent.width - 224) : page.panelWidth
            height: Theme.compact ? parent.height - y - foot
                                  : Math.min(parent.height - y - foot, body.y + page.contentHeight + page.margin)

            ActionButton {
                objectName: "Back"
                anchors.verticalCenter: heading.verticalCenter
                x: Theme.compact ? 9 : 21
                visible: page.hasBack
                sign: "left"
                signSize: Theme.compact ? 24 : 20
                ink: Theme.soft
                kind: ActionButton.Aside
                onClicked: page.cancelled()
            }
            Label {
                id: heading
                x: page.hasBack ? (Theme.compact ? 69 : 64) : page.margin
                y: (Theme.compact ? 41 : 46) - height / 2
                width: Math.min(implicitWidth, page.titleEnd - x - besideRow.width - 2 * besideRow.anchors.leftMargin)
                text: page.title
                elide: Text.ElideRight
                font { pixelSize: Theme.display; weight: Font.Light }
            }
            Row {
                id: besideRow
                anchors { left: heading.right; leftMargin: Theme.compact ? 18 : 22; verticalCenter: heading.verticalCenter; verticalCenterOffset: 3 }
                spacing: Theme.room
            }
            Row {
                id: cornerRow
                // Over the content, because the content of some pages begins at the top.
                z: 1
                anchors { right: parent.right; rightMargin: page.margin; verticalCenter: heading.verticalCenter }
                spacing: Theme.pad
            }
            Item {
                id: body
                x: page.margin
                y: !page.title && !page.hasBack ? 0 : Theme.compact ? 85 : 92
                width: parent.width - 2 * x
                height: parent.height - y - page.margin
            }
        }
    }
}
