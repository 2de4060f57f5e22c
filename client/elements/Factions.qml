pragma Singleton
import QtQuick
import Ulvar.Stage
import Ulvar.Elements

/// The factions by their numbers in the rules: `Factions.profile(9).name`. The texts change with the language. The two
/// factions of a planet kind have the numbers 2 * kind and 2 * kind + 1.
QtObject {
    function profile(faction: int): var {
        return SpokenLanguage.name && FactionTable.profile(faction);
    }
    function buildings(faction: int): var {
        return SpokenLanguage.name && FactionTable.buildings(faction);
    }
}
