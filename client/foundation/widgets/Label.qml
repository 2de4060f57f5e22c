import QtQuick
import Ulvar.Stage

/// Text in the game's type. Mark-up shows as it is written; only texts from our own tables may set `textFormat`.
Text {
    color: Theme.text
    font.family: Theme.family
    font.pixelSize: Theme.body
    font.weight: Font.Medium
    textFormat: Text.PlainText
    // Names that are written from right to left stand where all others do.
    horizontalAlignment: Text.AlignLeft
    verticalAlignment: Text.AlignVCenter
}
