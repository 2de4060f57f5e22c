import QtQuick
import Ulvar.Stage

/// A building in the colour of its owner's home planet: `Building { name: "academy"; kind: 4 }`. Grey without an owner.
Sign {
    property int kind: -1
    tint: kind >= 0 && kind < Theme.kindColors.length ? Theme.kindColors[kind] : Theme.soft
}
