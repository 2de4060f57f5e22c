import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Tutorial

/// The guide's panel: the chapter, the text, a picture that explains it, and at the foot how to go on.
Panel {
    id: root
    required property GuideDialog dialog
    property int leastHeight: Theme.compact ? 200 : 344
    readonly property int lastParagraph: dialog.paragraphs.length - 1
    readonly property int margin: Theme.compact ? Theme.pad : Theme.room + Theme.hair + Theme.thin
    /// The place of the learner's last click, from the panel's lower left corner. The learner may click there once more
    /// before noticing that the guide asks a question, so the answer buttons stand above that place.
    property point clicked
    readonly property real raise: {
        const reach = Theme.room;
        const above = clicked.y - margin + reach;
        return dialog.hasYes && clicked.x > 0 && clicked.x < width && above > 0 && above < Theme.touch + 2 * reach ? above : 0;
    }
    implicitHeight: Math.max(leastHeight, content.height + foot.height + 2 * margin + (Theme.compact ? Theme.hair : Theme.pad))
    border.color: Theme.edgeStrong

    function goOn(place: point) {
        clicked = Qt.point(place.x, height - place.y);
        dialog.proceed();
    }

    Column {
        id: content
        objectName: "GuideWords"
        anchors { left: parent.left; right: parent.right; top: parent.top; margins: root.margin }
        spacing: Theme.pad

        Row {
            spacing: Theme.pad
            bottomPadding: Theme.hair + 2
            // Small screens have no room for the chapter's name, because the players stand above the panel.
            visible: !Theme.compact

            Rectangle {
                width: 36
                height: width
                radius: width / 2
                color: Theme.text

                Label {
                    anchors.centerIn: parent
                    text: root.dialog.numeral
                    color: Theme.ink
                    font { pixelSize: Theme.label; weight: Font.Bold }
                }
            }
            Label {
                anchors.verticalCenter: parent.verticalCenter
                anchors.verticalCenterOffset: -Theme.hair / 2
                width: content.width - x
                text: root.dialog.title
                wrapMode: Text.Wrap
                font { pixelSize: Theme.body; weight: Font.DemiBold }
            }
        }
        Repeater {
            model: root.dialog.paragraphs.length

            SignText {
                required property int index
                width: content.width
                text: root.dialog.paragraphs[index] ?? ""
                wrapMode: Text.Wrap
                lineHeight: Theme.compact ? 1 : 1.08
                font {
                    pixelSize: Theme.compact ? Theme.label : Theme.body + 1
                    // The last paragraph of a task says what to do.
                    weight: root.dialog.isTask && index === root.lastParagraph ? Font.Bold : Font.Medium
                }
            }
        }
        GuidePicture {
            objectName: "GuidePicture"
            width: content.width
            visible: name
            name: root.dialog.picture
        }
    }

    Item {
        id: foot
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom; margins: root.margin }
        height: root.dialog.hasYes ? Theme.touch + root.raise : hint.height

        ContinueHint {
            id: hint
            objectName: "ContinueHint"
            anchors.bottom: parent.bottom
            room: foot.width
            visible: root.dialog.canContinue
            opacity: pulse.value
            Pulse { id: pulse; running: root.dialog.canContinue && Theme.motion > 0 }
        }
        Row {
            anchors.right: parent.right
            spacing: Theme.gap
            visible: root.dialog.hasYes

            ActionButton {
                objectName: "GuideNo"
                visible: root.dialog.hasNo
                text: Texts.of("Actions/No")
                onClicked: root.dialog.answer(false)
            }
            ActionButton {
                objectName: "GuideYes"
                text: Texts.of(root.dialog.hasNo ? "Actions/Yes" : "Tutorial/Continue")
                kind: ActionButton.Commit
                onClicked: root.dialog.answer(true)
            }
        }
    }
    MouseArea {
        readonly property real radius: root.radius
        // Enter goes on without a frame, too, as the hint says.
        readonly property bool visualFocus: activeFocus
        objectName: "Guide"
        anchors.fill: parent
        visible: root.dialog.canContinue
        activeFocusOnTab: true
        ControllerSelectable.onSubmitted: root.dialog.proceed()
        onClicked: mouse => root.goOn(Qt.point(mouse.x, mouse.y))

        FocusRing { shown: Theme.led && parent.activeFocus }
    }
}
