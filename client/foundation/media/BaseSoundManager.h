#pragma once

#include "client/core/Manager.h"
#include "client/foundation/media/SoundOutput.h"
#include "client/foundation/transitions/Tween.h"
#include "client/ports/foundation/Media.h"

#include <memory>

namespace ulvar {

/// Plays music and sounds if they are switched on. Outside games the theme is heard; during a game, track after track.
class BaseSoundManager : public Manager, public ports::SoundManager {
    Q_OBJECT
    Q_PROPERTY(bool music READ PlayMusic NOTIFY switched)
    Q_PROPERTY(bool effects READ PlaySoundFX NOTIFY switched)

public:
    BaseSoundManager(std::shared_ptr<SoundOutput> output, std::vector<Sound> sounds);

    void Play(const QString& name) override;
    void PlayIfDone(const QString& name) override;
    void Stop(const QString& name) override;
    void StopAllSounds() override;
    void SetMasterVolume(double volume) override;

    /// Whether the user wants music. Music that is switched on again continues with the track that would play by then.
    bool PlayMusic() const override;
    void TogglePlayMusic(bool on) override;
    bool PlaySoundFX() const override;
    void TogglePlaySoundFX(bool on) override;

    void StartPlayingGameMusic(const QString& name, const QString& next, bool continueInBackground) override;
    /// Plays one of the tracks that fit any game: Game0, Game1 and so on.
    void StartPlayingGameMusic() override;
    void StopPlayingGameMusic() override;
    void ToggleCreditsSound(bool on) override;
    /// Changes the volume of the game's current track. The next track has its own volume again.
    void FadeMusicToVolume(double volume);

    Q_INVOKABLE void play(const QString& name) { Play(name); }
    Q_INVOKABLE void playTrack(const QString& name) { StartPlayingGameMusic(name, {}, false); }
    Q_INVOKABLE void fadeTrack(double volume) { FadeMusicToVolume(volume); }
    Q_INVOKABLE void switchMusic(bool on) { TogglePlayMusic(on); }
    Q_INVOKABLE void switchEffects(bool on) { TogglePlaySoundFX(on); }

Q_SIGNALS:
    void switched();

private:
    struct Source {
        Sound sound;
        double volume;
        /// Whether the sound should be heard, even if music is switched off at the moment.
        bool wanted = false;
        bool playing = false;
        bool paused = false;
        double secondsLeft = 0;
        Tween fade;
    };

    Source* Find(const QString& name);
    Source* FindOrWarn(const QString& name);
    bool IsPlaying(const QString& name);

    void Start(Source& source);
    void StopAtOnce(Source& source);
    void SetVolume(Source& source, double volume);
    void Fade(Source& source, double volume, FrameLoop::Action end = {});
    /// Pauses all sounds while the user is in another program, or has turned the volume down to nothing.
    void FollowListener();

    void Advance(double seconds);
    void KeepMusicPlaying();
    void PlayNextTrack();
    int GameTracks();

    std::shared_ptr<SoundOutput> output_;
    std::vector<Source> sources_;
    bool isBehind_ = false;
    bool isMute_ = false;
    /// Whether all sounds are paused.
    bool paused_ = false;

    bool playingGameMusic_ = false;
    QString currentTrack_;
    QString nextTrack_;
    /// The track that plays on quietly and returns after the current one.
    QString backgroundTrack_;
};

}  // namespace ulvar
