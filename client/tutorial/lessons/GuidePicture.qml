import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements
import Ulvar.Tutorial

/// A picture that explains what the guide says, made of the game's own pieces: `GuidePicture { name: "range" }`.
Item {
    id: root
    property string name
    readonly property var pictures: ({
        "planets": planets, "power": power, "burn": burn, "booster": booster, "bonus-range": booster, "flip": flip,
        "range": range, "advanced": advanced, "knowledge-action": knowledgeAction, "vessa-scoring": vessaScoring,
        "federation-scoring": federationScoring, "federation-round": federationRound, "token": token
    })

    height: picture.height

    Loader {
        id: picture
        anchors.horizontalCenter: parent.horizontalCenter
        sourceComponent: root.pictures[root.name] ?? null
    }

    /// How much of the time between `from` and `to` has passed at `now`, from 0 to 1.
    function part(now: real, from: real, to: real): real { return Math.max(0, Math.min(1, (now - from) / (to - from))); }

    component TurnedToken: FederationToken {
        id: turned
        /// How far the token is turned over: 0 shows its green side, 1 its grey side.
        property real way: 0
        token: 2
        size: 72
        green: way < 0.5
        enabled: false
        transform: Scale { origin.x: turned.width / 2; xScale: Math.abs(1 - 2 * turned.way) }
    }

    Component {
        id: planets
        TerraformingSteps { width: root.width }
    }
    Component {
        id: power
        PowerFlow { room: root.width }
    }
    Component {
        id: burn
        PowerFlow { room: root.width; burns: true }
    }
    Component {
        id: booster
        Booster { booster: 4; enabled: false }
    }
    Component {
        id: flip
        TurnedToken {
            way: root.part(loop.value, 0.35, 0.65)
            Drift { id: loop; seconds: 3; running: Theme.motion > 0 }
        }
    }
    // The federation token is turned over, and for that the advanced tile comes to lie on the standard one.
    Component {
        id: advanced
        Item {
            width: Math.min(220, root.width)
            height: 72

            Drift { id: loop; seconds: 5; running: Theme.motion > 0 }
            TechTile { anchors.verticalCenter: parent.verticalCenter; tile: 3; size: 60; enabled: false }
            TurnedToken { anchors.centerIn: parent; way: root.part(loop.value, 0.2, 0.4) }
            TechTile {
                anchors.verticalCenter: parent.verticalCenter
                x: (1 - root.part(loop.value, 0.45, 0.7)) * (parent.width - width)
                advanced: true
                tile: 7
                size: 60
                enabled: false
            }
        }
    }
    Component {
        id: range
        Row {
            spacing: Theme.pad
            Repeater {
                model: [0.35, 0.24, 0.13]
                Row {
                    required property int index
                    required property real modelData
                    spacing: Theme.hair
                    Rectangle {
                        width: 28
                        height: 28
                        radius: Theme.corner
                        color: Qt.rgba(1, 1, 1, parent.modelData)
                    }
                    Label {
                        anchors.verticalCenter: parent.verticalCenter
                        text: parent.index + 1
                        font { pixelSize: Theme.label; weight: Font.Bold }
                    }
                }
            }
        }
    }
    Component {
        id: knowledgeAction
        SharedAction {
            enabled: false
            effect: [{ when: "", price: [{ sign: "power", number: "4" }], gain: [{ sign: "knowledge", number: "2" }], per: [] }]
        }
    }
    Component {
        id: vessaScoring
        RoundTile { scoring: 8; round: 2; current: true; enabled: false }
    }
    Component {
        id: federationRound
        RoundTile { scoring: 3; round: 6; enabled: false }
    }
    Component {
        id: federationScoring
        Row {
            spacing: Theme.gap
            Sign { name: "federation"; tint: Theme.text; size: 40 }
            Repeater {
                model: [18, 12, 6]
                Amount {
                    required property int modelData
                    anchors.verticalCenter: parent.verticalCenter
                    sign: "points"
                    number: modelData
                }
            }
        }
    }
    Component {
        id: token
        FederationToken { token: 2; size: 86; enabled: false }
    }
}
