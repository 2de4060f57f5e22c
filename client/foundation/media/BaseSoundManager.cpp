/*
 * Decides which sounds of a fixed list are heard, and tells the output. Music and looping sounds
 * are marked as wanted even while they can't be heard, and get another call of Play when music,
 * effects or the whole program may be heard again. The end of a sound is found by counting down
 * its seconds on each frame, not by asking the output. After that count, the same frame checks the
 * music, so that a finished track gives way to another.
 */
#include "client/foundation/media/BaseSoundManager.h"

#include "client/core/Guard.h"
#include "client/core/Preferences.h"

#include <QGuiApplication>
#include <QRandomGenerator>
#include <algorithm>

namespace ulvar {

namespace {

constexpr double FadeSeconds = 0.5;

const QString ThemeMusic = QStringLiteral("Theme");
const QString CreditsMusic = QStringLiteral("Credits");

}  // namespace

BaseSoundManager::BaseSoundManager(std::shared_ptr<SoundOutput> output, std::vector<Sound> sounds)
    : output_(std::move(output)) {
    for (Sound& sound : sounds) {
        const double volume = sound.Volume;
        // The list is filled only here. Fades hold pointers and references to its elements, so
        // adding or removing sounds later would leave them dangling.
        sources_.push_back({std::move(sound), volume});
    }
    FrameLoop::Instance().EveryFrame(FrameStage::Update, this, [this](double seconds) {
        Advance(seconds);
        if (!paused_ && PlayMusic()) KeepMusicPlaying();
    });
    connect(qGuiApp, &QGuiApplication::applicationStateChanged, this, [this](Qt::ApplicationState state) {
        isBehind_ = state != Qt::ApplicationActive;
        Guard("pausing sounds", [&] { FollowListener(); });
    });
}

BaseSoundManager::Source* BaseSoundManager::Find(const QString& name) {
    const auto source = std::ranges::find(sources_, name, [](const Source& each) { return each.sound.Name; });
    return source == sources_.end() ? nullptr : &*source;
}

BaseSoundManager::Source* BaseSoundManager::FindOrWarn(const QString& name) {
    Source* source = Find(name);
    if (!source) Db::LogWarning("Sound not found: " + name);
    return source;
}

bool BaseSoundManager::IsPlaying(const QString& name) {
    const Source* source = Find(name);
    return source && source->playing;
}

// Single sounds

void BaseSoundManager::Play(const QString& name) {
    Source* source = FindOrWarn(name);
    if (!source) return;
    // A sound that is fading out after Stop is still playing. Without this, the old fade would go
    // on and end the sound that is wanted again.
    source->fade.Stop();
    SetVolume(*source, source->sound.Volume);

    const SoundKind kind = source->sound.Kind;
    if (kind == SoundKind::Music || source->sound.Loops) {
        source->wanted = true;
        const bool isOn = kind == SoundKind::Music ? PlayMusic() : PlaySoundFX();
        // What is already playing isn't restarted, so KeepMusicPlaying can call this on every
        // frame.
        if (isOn && !source->playing && !paused_) Start(*source);
    } else if (PlaySoundFX() && !isMute_ && (kind == SoundKind::Effect || !PlayMusic())) {
        // A single effect is never marked as wanted: when it can't be heard now, it is dropped and
        // not made up for later.
        Start(*source);
    }
}

void BaseSoundManager::PlayIfDone(const QString& name) {
    const Source* source = Find(name);
    if (source && !source->playing) Play(name);
}

void BaseSoundManager::Stop(const QString& name) {
    Source* source = FindOrWarn(name);
    if (!source) return;
    source->wanted = false;
    // The sound counts as playing until the fade is over, but is no longer wanted from the start
    // of it.
    if (source->playing) Fade(*source, 0, [this, source] { StopAtOnce(*source); });
}

void BaseSoundManager::StopAllSounds() {
    for (Source& source : sources_) {
        source.wanted = false;
        StopAtOnce(source);
    }
}

void BaseSoundManager::Start(Source& source) {
    source.playing = true;
    source.paused = false;
    source.secondsLeft = source.sound.Seconds;
    output_->Start(source.sound, source.volume);
}

void BaseSoundManager::StopAtOnce(Source& source) {
    source.fade.Stop();
    if (std::exchange(source.playing, false)) output_->Stop(source.sound.Name);
}

void BaseSoundManager::SetVolume(Source& source, double volume) {
    // While the sound is silent, the volume is only stored, and Start hands it to the output.
    if (std::exchange(source.volume, volume) != volume && source.playing) output_->SetVolume(source.sound.Name, volume);
}

void BaseSoundManager::Fade(Source& source, double volume, FrameLoop::Action end) {
    source.fade.Stop();
    // The fade starts from the volume reached so far. If a fade from 0.8 to 0 is turned back
    // halfway, the new one climbs from 0.4 without a jump.
    const auto step = [this, &source, from = source.volume, volume](double way) {
        SetVolume(source, std::lerp(from, volume, way));
    };
    source.fade = Tween(FadeSeconds, QEasingCurve::Linear, this, step, std::move(end));
}

void BaseSoundManager::FadeMusicToVolume(double volume) {
    if (Source* track = Find(currentTrack_)) Fade(*track, volume);
}

void BaseSoundManager::SetMasterVolume(double volume) {
    output_->SetMasterVolume(volume);
    isMute_ = volume == 0;
    FollowListener();
}

void BaseSoundManager::FollowListener() {
    const bool before = std::exchange(paused_, isBehind_ || isMute_);
    // Two reasons can overlap: a user who returns to the program with the volume at 0 changes
    // nothing here.
    if (paused_ == before) return;
    output_->SetPaused(paused_);
    for (Source& source : sources_) {
        source.paused = paused_ && source.playing;
        // Music and loops asked for during the pause were only marked as wanted, and start now.
        // When a pause begins, this call starts nothing, because paused_ is already set.
        if (source.wanted && !source.playing) Play(source.sound.Name);
    }
}

void BaseSoundManager::Advance(double seconds) {
    for (Source& source : sources_) {
        if (!source.playing || source.paused || source.sound.Loops) continue;
        source.secondsLeft -= seconds;
        // The sound stays wanted. PlayNextTrack relies on this to tell the track that has just
        // ended from a new one.
        if (source.secondsLeft <= 0) source.playing = false;
    }
}

// The user's choices

bool BaseSoundManager::PlayMusic() const { return Prefs().GetInt(pref::PlayMusic, 1) == 1; }
bool BaseSoundManager::PlaySoundFX() const { return Prefs().GetInt(pref::PlaySoundFX, 1) == 1; }

void BaseSoundManager::TogglePlayMusic(bool on) {
    // Saved before the loop, because Play reads the choice back and would otherwise start nothing.
    Prefs().SetInt(pref::PlayMusic, on);
    bool resumed = false;
    for (Source& source : sources_) {
        if (source.sound.Kind == SoundKind::EffectWithoutMusic && on) StopAtOnce(source);
        if (source.sound.Kind != SoundKind::Music) continue;
        if (!on) {
            StopAtOnce(source);
        } else if (source.wanted && !source.playing) {
            if (resumed) {
                // A track and the one in its background can both be wanted. Only the first in the
                // list resumes, so that they don't start together at full volume.
                source.wanted = false;
            } else {
                resumed = true;
                Play(source.sound.Name);
            }
        }
    }
    Q_EMIT switched();
}

void BaseSoundManager::TogglePlaySoundFX(bool on) {
    Prefs().SetInt(pref::PlaySoundFX, on);
    for (Source& source : sources_) {
        if (source.sound.Kind == SoundKind::Music) continue;
        if (!on) {
            StopAtOnce(source);
        } else if (source.wanted) {
            Play(source.sound.Name);
        }
    }
    Q_EMIT switched();
}

// Music

void BaseSoundManager::StartPlayingGameMusic(const QString& name, const QString& next, bool continueInBackground) {
    Source* current = Find(currentTrack_);
    // Nothing changes here, not even the next track. To repeat a single track, PlayNextTrack must
    // therefore first mark it as no longer wanted.
    if (name == currentTrack_ && current && current->wanted) return;

    // A background track that still plays is faded up again below instead of being started.
    const bool returns = name == backgroundTrack_ && IsPlaying(name);
    playingGameMusic_ = true;
    // An existing background track is kept. If A plays behind B and C is to play over both, B
    // stops and A stays. This comes before the loop, which must spare the new background track.
    if (continueInBackground && backgroundTrack_.isEmpty() && current) {
        backgroundTrack_ = currentTrack_;
        Fade(*current, current->sound.Volume / 2);
    }
    // All other music stops, the menu's theme included, so that it doesn't return when music is switched on again.
    for (const Source& other : sources_) {
        const bool stays = other.sound.Name == name || other.sound.Name == backgroundTrack_;
        if (other.sound.Kind == SoundKind::Music && other.wanted && !stays) Stop(other.sound.Name);
    }

    currentTrack_ = name;
    nextTrack_ = next;
    if (returns) {
        Fade(*Find(name), Find(name)->sound.Volume);
        if (!continueInBackground) backgroundTrack_.clear();
    } else {
        Play(name);
    }
}

void BaseSoundManager::StartPlayingGameMusic() {
    const int tracks = GameTracks();
    if (tracks == 0) return;
    // With three tracks this gives 0, 1 or 2. If it hits the track that has just ended, that one
    // is still wanted, so the call below returns at once and the next frame draws again.
    const int track = QRandomGenerator::global()->bounded(tracks);
    StartPlayingGameMusic("Game" + QString::number(track), {}, false);
}

int BaseSoundManager::GameTracks() {
    // Counting ends at the first gap: with Game0, Game1 and Game3 there are two tracks.
    int tracks = 0;
    while (Find("Game" + QString::number(tracks))) tracks++;
    return tracks;
}

void BaseSoundManager::StopPlayingGameMusic() {
    // From the next frame on, KeepMusicPlaying brings back the theme while the game's tracks fade
    // out.
    playingGameMusic_ = false;
    nextTrack_.clear();
    for (QString* track : {&currentTrack_, &backgroundTrack_}) {
        if (Find(*track)) Stop(*track);
        track->clear();
    }
}

void BaseSoundManager::ToggleCreditsSound(bool on) {
    const Source* credits = Find(CreditsMusic);
    // Switching off credits that aren't wanted must not start the theme, which could then sound
    // during a game.
    if (!credits || (!on && !credits->wanted)) return;
    Stop(on ? ThemeMusic : CreditsMusic);
    Play(on ? CreditsMusic : ThemeMusic);
}

void BaseSoundManager::KeepMusicPlaying() {
    const Source* credits = Find(CreditsMusic);
    // The theme has to wait while the credits are wanted, or it would return one frame after
    // ToggleCreditsSound stopped it.
    if (!playingGameMusic_ && Find(ThemeMusic) && !(credits && credits->wanted)) Play(ThemeMusic);
    if (Find(currentTrack_) && !IsPlaying(currentTrack_)) PlayNextTrack();
}

void BaseSoundManager::PlayNextTrack() {
    // If there are several tracks for any game, the next one is never the same. A single track is repeated.
    if (GameTracks() <= 1) Find(currentTrack_)->wanted = false;
    if (!nextTrack_.isEmpty()) {
        // The name is moved out first, because the call overwrites nextTrack_ while still using
        // the name it was given.
        StartPlayingGameMusic(std::exchange(nextTrack_, {}), {}, false);
    } else if (!backgroundTrack_.isEmpty()) {
        StartPlayingGameMusic(QString(backgroundTrack_), {}, false);
        // Cleared only after the call, which compares the name with it. Otherwise the track would
        // jump to full volume instead of fading up.
        backgroundTrack_.clear();
    } else {
        StartPlayingGameMusic();
    }
}

}  // namespace ulvar
