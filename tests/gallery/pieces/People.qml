import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements
import Ulvar.Pieces

Page {
    Section {
        title: "People"
        wide: true

        Avatar {
            elements: ["avatars/ulvar_faction-derarid", "corners/ulvar_trophy", "badges/ulvar_faction-revorov"]
            rank: 8
            own: true
            size: 176
        }
        Avatar { elements: ["avatars/ulvar_34", "badges/ulvar_timer", "corners/ulvar_scenarios"]; rank: 17; size: 120 }
        Avatar { elements: ["avatars/ulvar_28", "frames/ulvar_scenarios"]; size: 120 }
        Avatar { size: 44 }
        Avatar { elements: ["avatars/ulvar_faction-ziz-ovid"]; rank: 6; size: 44; own: true }
        Avatar { elements: ["avatars/ulvar_41"]; rank: 12; size: 44 }
        Avatar { elements: ["avatars/ulvar_30", "frames/ulvar_scenarios"]; size: 44 }
    }
}
