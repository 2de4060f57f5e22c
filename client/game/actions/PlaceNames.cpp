/*
 * Builds the display name of a hex in up to three steps: what stands there or else its planet,
 * then the owner if that is not the player from Self(), then the sector. Each step puts the name
 * so far into a translated text.
 */
#include "client/game/actions/PlaceNames.h"

#include "client/board/BoardLook.h"
#include "client/core/Texts.h"
#include "client/elements/PlayerNames.h"
#include "client/game/decisions/Asked.h"
#include "client/ports/game/Players.h"
#include "rules/board/MapController.h"

namespace ulvar::PlaceNames {

namespace {

/// Whose buildings are named without their owner: the player who decides on this device, otherwise the one in focus.
Guid Self() {
    const Player* asked = AskedPlayerOrNull();
    return asked && Contains(GameHolder::Instance().CurrentGame().LocalPlayers, asked->Id)
               ? asked->Id
               : ports::PlayerInfoManager::Instance().FocusPlayer();
}

QString ThingOn(const Hex& hex) {
    // The order decides when several apply: a Vessaformer goes before a space station, and that
    // before a structure. An empty result makes Of() name the planet instead.
    if (hex.HasVessaformer) return Translate("Structures/Vessaformer");
    if (hex.HasSpaceStation) return Translate("Structures/SpaceStation");
    if (hex.Structure < Structure::ALL) return Translate("Structures/" + QString::fromStdString(NameOf(hex.Structure)));
    return {};
}

}  // namespace

QString Of(const Game& game, int hexId) {
    const Hex& hex = game.Map.Hexes[hexId];
    QString name = ThingOn(hex);
    if (name.isEmpty()) name = Translate("Planets/" + QString::fromStdString(NameOf(hex.Planet)) + "Planet");
    const Player* owner = game.Players.Find(hex.PrimaryOwner);
    if (owner && owner->Id != Self()) {
        // Both values go in with one arg() call, so a "%1" inside a player's name is not replaced.
        name = Translate("Planets/OfPlayer").arg(name, NameOnScreen(game, *owner));
    }
    const int sector = MapController::GetSectorLocation(hexId);
    return sector < 0 ? name : Translate("Planets/InSector").arg(name, QString::number(SectorNumber(game.Map, sector)));
}

}  // namespace ulvar::PlaceNames
