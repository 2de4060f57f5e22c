import QtQuick
import QtQuick.Templates as T
import Ulvar.Foundation

/// A button without looks of its own, for rows and cards: `Pressable { background: …; contentItem: …; onClicked: … }`.
T.Button {
    hoverEnabled: true
    focusPolicy: Qt.StrongFocus
    ClickSound {}
}
