#include "client/commands/display/GameMusic.h"

#include "client/ports/Foundation.h"
#include "client/ports/Identity.h"

namespace ulvar {

namespace {

/// Tracks are named after factions and planets.
template <typename Owner>
QString TrackOf(Owner owner) {
    return owner == Owner::None ? QStringLiteral("ThemeAlt") : QString::fromStdString(NameOf(owner));
}

const Player& Watching(const Game& game) {
    const Player* own = game.Players.Find(ports::HalvexIdentityManager::Instance().HalvexId());
    return own ? *own : game.Players[game.PlayerGuidsSorted.at(0)];
}

}  // namespace

void PlayMusicOf(const Player& player, const Game& game) {
    ports::SoundManager::Instance().StartPlayingGameMusic(TrackOf(player.Faction), TrackOf(Watching(game).HomePlanet),
                                                          false);
}

}  // namespace ulvar
