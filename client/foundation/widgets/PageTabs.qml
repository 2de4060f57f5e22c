import QtQuick
import QtQuick.Templates as T
import Ulvar.Stage
import Ulvar.Foundation

/// The tabs of a page, on a line as wide as the page:
///
///     PageTabs {
///         tabs: [{ text: "Local", count: 4 }, { text: "Casual", count: 6, waiting: 3 }]
///         current: games.tab
///         onChosen: index => games.chooseTab(index)
///     }
///
/// If the tabs have a second line, as in `{ text: "My lobbies", line: "2 lobbies", waiting: 1 }`, all are equally wide.
Item {
    id: root
    property var tabs: []
    property int current: 0
    /// The distance of the first tab from the left edge.
    property real inset: 0
    readonly property bool hasLines: tabs[0]?.line ?? false
    signal chosen(int index)

    implicitWidth: row.width
    implicitHeight: hasLines ? (Theme.compact ? 84 : 78) : Theme.touch + Theme.gap

    ThinLine {
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom }
    }
    Flickable {
        anchors.fill: parent
        contentWidth: row.width + 2 * row.x
        interactive: contentWidth > width
        boundsBehavior: Flickable.StopAtBounds
        clip: interactive

        Row {
            id: row
            x: root.inset
            height: root.height
            ControllerSelectable.group: true

            Repeater {
                model: root.tabs.length
                T.Button {
                    id: tab
                    required property int index
                    readonly property var entry: root.tabs[index] ?? {}
                    readonly property bool current: index === root.current

                    implicitWidth: root.hasLines ? 232 : content.width + 36
                    height: row.height
                    text: entry.text ?? ""
                    hoverEnabled: true
                    focusPolicy: Qt.StrongFocus
                    ControllerSelectable.chosen: current
                    onClicked: root.chosen(index)

                    Row {
                        id: content
                        anchors.centerIn: parent
                        visible: !root.hasLines
                        spacing: Theme.gap

                        Label {
                            anchors.verticalCenter: parent.verticalCenter
                            text: tab.text
                            color: tab.current || tab.hovered ? Theme.text : Theme.soft
                            font { pixelSize: Theme.label; weight: Font.DemiBold }
                        }
                        Label {
                            anchors.verticalCenter: parent.verticalCenter
                            visible: tab.entry.count > 0
                            text: tab.entry.count ?? ""
                            color: tab.current ? Theme.soft : Theme.faint
                            font.pixelSize: Theme.caption
                        }
                        Badge {
                            anchors.verticalCenter: parent.verticalCenter
                            count: tab.entry.waiting ?? 0
                        }
                    }
                    Column {
                        x: 18
                        anchors { verticalCenter: parent.verticalCenter; verticalCenterOffset: 6 }
                        visible: root.hasLines
                        spacing: 1

                        Label {
                            text: tab.text
                            color: tab.current || tab.hovered ? Theme.text : Theme.soft
                            font { pixelSize: Theme.body; weight: Font.DemiBold }
                        }
                        Row {
                            height: line.height
                            spacing: Theme.gap

                            Label {
                                id: line
                                text: tab.entry.line ?? ""
                                color: tab.current ? Theme.soft : Theme.faint
                                font.pixelSize: Theme.caption + 1
                            }
                            Badge {
                                anchors.verticalCenter: parent.verticalCenter
                                count: tab.entry.waiting ?? 0
                            }
                        }
                    }
                    Rectangle {
                        anchors { left: parent.left; right: parent.right; bottom: parent.bottom; margins: 10; bottomMargin: 0 }
                        visible: tab.current
                        height: 3
                        radius: 1.5
                        color: Theme.text
                    }
                    FocusRing {
                        anchors.margins: 0
                        shown: tab.visualFocus
                    }
                    ClickSound {}
                }
            }
        }
    }
}
