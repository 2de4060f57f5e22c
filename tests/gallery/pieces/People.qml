import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements
import Ulvar.Pieces

Page {
    Section {
        title: "People"
        wide: true

        PlayerCard {
            title: "Player 1"
            name: "Juno"
            note: "Computer, hard"
            sign: "computer"
            Dropdown { width: parent.width; model: ["ZizOvid"] }
        }
        PlayerCard { title: "Player 2"; name: "Mira"; note: "You"; own: true }
        PlayerCard { title: "Player 3"; name: "Guest"; note: "On this device"; sign: "guest" }
        PlayerCard { title: "Player 4"; free: true; invitation: "Drag a player here" }
        Avatar {
            elements: ["avatars/ulvar_faction-derarid", "corners/ulvar_trophy", "badges/ulvar_faction-revorov"]
            rank: 8
            own: true
            size: 176
        }
        Avatar { rank: 17 }
        Avatar { size: 40 }
    }
}
