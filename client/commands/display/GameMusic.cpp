/*
 * Picks tracks by the names of planets and factions and hands them to the base class, which plays
 * them. The sound of space runs beside the music as a separate sound, so it is started and stopped
 * here.
 */
#include "client/commands/display/GameMusic.h"

#include "client/commands/core/GameHolder.h"
#include "client/foundation/media/Speakers.h"
#include "client/ports/foundation/Media.h"
#include "client/ports/identity/People.h"

namespace ulvar {

namespace {

/// The music for a faction or a planet. Tracks are named after them.
template <typename Owner>
QString TrackOf(Owner owner) {
    // An owner of None has no track of its own and gets the general theme.
    return owner == Owner::None ? QStringLiteral("ThemeAlt") : QString::fromStdString(NameOf(owner));
}

const Player& Watching(const Game& game) {
    // A user who doesn't play in this game hears the music of the first player in the sorted list.
    const Player* own = game.Players.Find(OwnId());
    return own ? *own : game.Players[game.PlayerGuidsSorted.at(0)];
}

const QString Space = QStringLiteral("Space");

}  // namespace

SoundManager::SoundManager() : BaseSoundManager(std::make_shared<Speakers>(), AllSounds()) {}

void SoundManager::StartPlayingGameMusic() {
    const GameData* game = GameHolder::CurrentGameOrNull();
    if (!game) return;
    StartPlayingGameMusic(TrackOf(Watching(*game->Data).HomePlanet), {}, false);
    Play(Space);
}

// The base class stops only the music, so Space needs its own call.
void SoundManager::StopPlayingGameMusic() {
    BaseSoundManager::StopPlayingGameMusic();
    Stop(Space);
}

void PlayMusicOf(const Player& player, const Game& game) {
    ports::SoundManager::Instance().StartPlayingGameMusic(TrackOf(player.Faction), TrackOf(Watching(game).HomePlanet),
                                                          false);
}

}  // namespace ulvar
