import QtQuick
import Ulvar.Stage

/// A sign that is chosen at random: `RandomSign { names: ["star", "orbit"] }`. With `numbers`, such as a hex's
/// coordinates, the same numbers always give the same sign.
Sign {
    id: sign
    property var names: []
    property var numbers: []
    /// Whether `numbers` also turn the sign, and whether they mirror it.
    property bool turns: false
    property bool flips: false

    readonly property real chance: Math.random()
    readonly property real hash: Math.abs(numbers.reduce((sum, number) => Math.imul(sum, 23) + number | 0, 17))
    readonly property real rest: Math.floor(hash / names.length)

    name: names[numbers.length > 0 ? hash % names.length : Math.floor(chance * names.length)] ?? ""
    rotation: turns ? 90 * (Math.floor(rest / 2) % 4) : 0
    transform: Scale {
        origin.x: sign.width / 2
        xScale: sign.flips && sign.rest % 2 === 1 ? -1 : 1
    }
}
