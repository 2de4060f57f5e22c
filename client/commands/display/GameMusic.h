#pragma once

#include "client/foundation/media/BaseSoundManager.h"
#include "rules/model/Game.h"

#include <QtQml/qqmlregistration.h>

namespace ulvar {

/// Knows what fits the game on screen: the home planet of whoever watches, and the vastness of space.
class SoundManager : public BaseSoundManager {
    Q_OBJECT
    QML_ELEMENT

public:
    /// All sounds on the speakers of the device.
    SoundManager();
    using BaseSoundManager::BaseSoundManager;

    using BaseSoundManager::StartPlayingGameMusic;
    void StartPlayingGameMusic() override;
    void StopPlayingGameMusic() override;
};

/// Plays the music of the player's faction, and after it that of the home planet of whoever watches.
void PlayMusicOf(const Player& player, const Game& game);

}  // namespace ulvar
