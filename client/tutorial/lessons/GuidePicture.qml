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
        "planets": planets, "power": power, "burn": burn, "vessa-area": vessaArea, "vessaformed": vessaformed, "booster": booster, "bonus-range": booster, "flip": flip,
        "range": range, "advanced": advanced, "knowledge-action": knowledgeAction, "vessa-scoring": vessaScoring,
        "federation-scoring": federationScoring, "federation-round": federationRound, "token": token
    })

    height: picture.height

    Loader {
        id: picture
        anchors.horizontalCenter: parent.horizontalCenter
        sourceComponent: root.pictures[root.name] ?? null
    }

    component Arrow: Sign {
        anchors.verticalCenter: parent?.verticalCenter
        name: "right"
        tint: Theme.soft
        size: Theme.signSmall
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
    // As the faction board shows it
    Component {
        id: vessaArea
        Row {
            spacing: Theme.gap
            Sign { name: "planet-vessa"; size: 40 }
            Amount {
                anchors.verticalCenter: parent.verticalCenter
                sign: "power-token"
                number: 6
            }
        }
    }
    Component {
        id: vessaformed
        Row {
            spacing: Theme.gap
            Sign { name: "planet-transdim"; size: 40 }
            Arrow {}
            Sign { name: "planet-vessa"; size: 40 }
        }
    }
    Component {
        id: booster
        Booster { booster: 4; enabled: false }
    }
    // What a top level, or an advanced tile, asks for
    Component {
        id: flip
        Row {
            spacing: Theme.gap
            FederationToken { token: 2; size: 72; enabled: false }
            Arrow {}
            FederationToken { token: 2; size: 72; green: false; enabled: false }
        }
    }
    Component {
        id: advanced
        Row {
            spacing: Theme.gap
            TechTile { tile: 3; size: 60; enabled: false }
            Arrow {}
            TechTile { advanced: true; tile: 7; size: 60; enabled: false }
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
