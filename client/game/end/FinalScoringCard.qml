import QtQuick
import QtQuick.Templates as T
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements
import Ulvar.Game

/// One of the final scorings: the players in order, the number that counts for each, and the points that it brings.
T.AbstractButton {
    id: card
    property var entry: null
    property bool chosen: false
    readonly property int count: Math.max(4, entry?.places.length ?? 0)

    implicitWidth: 202
    implicitHeight: 144
    focusPolicy: Qt.StrongFocus

    background: Plate {
        radius: Theme.corner
        color: card.hovered ? Theme.hover : Theme.raised
        edge: card.chosen ? Theme.chosen : "transparent"
        thickness: 2

        FocusRing { shown: card.visualFocus }
    }
    Row {
        x: 11
        y: 7
        height: 20
        spacing: Theme.gap

        Sign {
            anchors.verticalCenter: parent.verticalCenter
            name: card.entry?.sign ?? ""
            tint: Theme.soft
            size: Theme.signTiny
        }
        Label {
            anchors.verticalCenter: parent.verticalCenter
            text: card.entry?.name ?? ""
            font { pixelSize: Theme.readable(Theme.label - 1); weight: Font.DemiBold }
        }
    }
    Label {
        x: 11
        y: 48
        visible: (card.entry?.places.length ?? 0) === 0
        width: parent.width - 2 * x
        wrapMode: Text.Wrap
        text: Texts.of("Scoring/FinalPoints")
        color: Theme.faint
        font.pixelSize: Theme.caption + 1
    }
    Repeater {
        model: card.entry?.places.length ?? 0

        Column {
            id: place
            required property int index
            readonly property var content: card.entry?.places[index] ?? null
            x: 4 + index * (card.width - 8) / card.count
            y: 40
            width: (card.width - 8) / card.count

            Planet {
                anchors.horizontalCenter: parent.horizontalCenter
                visible: known
                kind: place.content?.kind ?? -1
                size: 28
            }
            Item {
                anchors.horizontalCenter: parent.horizontalCenter
                visible: place.content !== null && place.content.kind < 0
                width: 28
                height: 28
                RivalDisc { anchors.centerIn: parent }
            }
            Label {
                width: parent.width
                height: 33
                horizontalAlignment: Text.AlignHCenter
                text: place.content?.value ?? ""
                font { pixelSize: Theme.readable(20); weight: Font.Bold }
            }
            Label {
                width: parent.width
                height: 23
                horizontalAlignment: Text.AlignHCenter
                text: "+" + (place.content?.points ?? 0)
                color: place.content?.points ? Theme.points : Theme.faint
                font { pixelSize: Theme.label; weight: Font.Medium }
            }
        }
    }
}
