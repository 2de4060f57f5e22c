pragma Singleton
import QtQuick
import Ulvar.Stage
import Ulvar.Elements

/// The factions by their numbers in the rules: `Factions.profile(9).name`. The texts change with the language. The two
/// factions of a planet kind have the numbers 2 * kind and 2 * kind + 1.
QtObject {
    /// The colours of a profile's complexity and of the way in which the faction expands.
    readonly property var colors: ({
        Easy: Theme.qic, Normal: Theme.credits, Tricky: Theme.ore, Difficult: Theme.power,
        Flexible: Theme.text, Terraforming: Theme.credits, VessaProject: Theme.power
    })

    function profile(faction: int): var {
        return SpokenLanguage.name && FactionTable.profile(faction);
    }
    function buildings(faction: int): var {
        return SpokenLanguage.name && FactionTable.buildings(faction);
    }
}
