import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements
import Ulvar.Pieces

Page {
    id: page
    readonly property var price: [{ sign: "credits", number: "2" }, { sign: "ore", number: "1" }, { sign: "qic", number: "1" }]

    Section {
        title: "Standard and advanced tech tiles"
        wide: true

        Repeater {
            model: 13
            TechTile {
                required property int index
                tile: index
                highlight: index === 3 ? HighlightFrame.Open : index === 4 ? HighlightFrame.Asked
                           : index === 8 ? HighlightFrame.AfterExchange : index === 9 ? HighlightFrame.Conflict : HighlightFrame.None
                chosen: index === 5
                holders: index === 7 ? [0, 2, 4] : []
            }
        }
        Repeater {
            model: 19
            TechTile {
                required property int index
                advanced: true
                tile: index
                highlight: index === 2 ? HighlightFrame.Asked : HighlightFrame.None
                chosen: index === 2
            }
        }
    }
    Section {
        title: "Round boosters and round scorings"
        wide: true

        Repeater {
            model: 12
            Booster {
                required property int index
                booster: index
                highlight: index === 4 || index === 5 ? HighlightFrame.Asked : HighlightFrame.None
                chosen: index === 5
            }
        }
        Repeater {
            model: 10
            RoundTile {
                required property int index
                scoring: index
                round: index + 1
                past: index < 3
                current: index === 3
            }
        }
    }
    Section {
        title: "Shared actions"

        Repeater {
            model: ["Not payable", "Open", "Choose one", "Chosen", "Used"]
            Sample {
                id: state
                required property int index
                required property string modelData
                caption: modelData
                SharedAction {
                    effect: [{ when: "", price: [{ sign: "power", number: "3" }], gain: [{ sign: "power-token", number: "2" }], per: [] }]
                    highlight: state.index === 1 ? HighlightFrame.Open : state.index > 1 ? HighlightFrame.Asked : HighlightFrame.None
                    chosen: state.index === 3
                    usedBy: state.index === 4 ? 4 : -1
                }
            }
        }
    }
    Section {
        title: "Federation tokens"

        Repeater {
            model: 8
            FederationToken {
                required property int index
                token: index
                green: index !== 0 && index !== 4
            }
        }
    }
    Section {
        title: "Research steps"

        Grid {
            columns: 6
            spacing: Theme.hair
            Repeater {
                model: 36
                ResearchStep {
                    required property int index
                    width: 126
                    height: 60
                    track: Math.floor(index / 6)
                    level: index % 6
                    reachedBy: level < 2 ? 0 : -1
                    highlight: level === 3 ? HighlightFrame.Asked : level === 4 ? HighlightFrame.Open : HighlightFrame.None
                    chosen: index === 9
                }
            }
        }
    }
    Section {
        title: "Planets, buildings, prices"

        Repeater {
            model: 4
            Sample {
                id: seat
                required property int index
                caption: `Seat ${index + 1}`
                Planet { kind: [0, 2, 4, 6][seat.index]; seat: seat.index; size: 36 }
            }
        }
        Repeater {
            model: ["mine", "planetary-institute", "academy"]
            Building { required property string modelData; name: modelData; kind: 2; size: 36 }
        }
        PricePlate { price: page.price }
        PricePlate { price: page.price; afterExchange: true }
    }
}
