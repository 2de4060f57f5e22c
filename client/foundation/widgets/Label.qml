import QtQuick
import Ulvar.Stage

/// Text in the game's font. Mark-up is shown as it is written; only texts from our own tables may change `textFormat`.
Text {
    color: Theme.text
    font.family: Theme.family
    font.pixelSize: Theme.body
    font.weight: Font.Medium
    textFormat: Text.PlainText
    // Qt would put text that is written from right to left at the right, unlike all others.
    horizontalAlignment: Text.AlignLeft
    verticalAlignment: Text.AlignVCenter
}
