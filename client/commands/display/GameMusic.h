#pragma once

#include "client/foundation/media/BaseSoundManager.h"
#include "rules/model/Game.h"

#include <QtQml/qqmlregistration.h>

namespace ulvar {

/// Chooses the music for the game on screen: the theme of the user's home planet, with the sound of space.
class SoundManager : public BaseSoundManager {
    Q_OBJECT
    QML_ELEMENT

public:
    /// Plays all sounds on the speakers of the device.
    SoundManager();
    using BaseSoundManager::BaseSoundManager;

    using BaseSoundManager::StartPlayingGameMusic;
    void StartPlayingGameMusic() override;
    void StopPlayingGameMusic() override;
};

/// Plays the music of the player's faction, and after it the theme of the user's home planet.
void PlayMusicOf(const Player& player, const Game& game);

}  // namespace ulvar
