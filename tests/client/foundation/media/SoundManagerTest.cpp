#include "client/foundation/media/BaseSoundManager.h"
#include "tests/client/support/ClientTest.h"
#include "tests/client/support/Ear.h"
#include "tests/client/support/ScreenTest.h"

#include <QGuiApplication>
#include <QQmlComponent>

namespace ulvar {
namespace {

class SoundManagerTest : public ClientTest {
protected:
    // Names in alphabetical order, each with its volume behind a star unless that is 1: "Build
    // Space*0.5".
    std::string Heard() { return ear->Hear(); }

    /// All tracks last ten seconds.
    std::shared_ptr<Ear> ear = std::make_shared<Ear>(loop);
    // Name, kind, length in seconds, whether it loops, and volume. Only "Theme", "Credits" and
    // "Space" loop, and only "Space" is quieter than 1.
    BaseSoundManager sounds{ear,
                            {{"Theme", SoundKind::Music, 10, true},
                             {"Credits", SoundKind::Music, 10, true},
                             {"A", SoundKind::Music, 10},
                             {"B", SoundKind::Music, 10},
                             {"C", SoundKind::Music, 10},
                             {"Game0", SoundKind::Music, 10},
                             {"Build", SoundKind::Effect, 1},
                             {"Space", SoundKind::Effect, 5, true, 0.5},
                             {"Hum", SoundKind::EffectWithoutMusic, 1}}};
};

TEST_F(SoundManagerTest, EffectsAreHeardWhileTheyAreOn) {
    sounds.TogglePlayMusic(false);
    sounds.Play("Build");
    loop.RunFor(0.5);
    sounds.Play("Build");
    sounds.Play("Space");
    sounds.Play("Space");
    // 1.4 seconds after the first "Build", which lasts one second, it can be heard only because
    // the second call began it anew.
    loop.RunFor(0.9);
    EXPECT_EQ(Heard(), "Build Space*0.5") << "the one begins anew, the other goes on";
    // Two starts for "Build" and one for "Space", whose second call changed nothing.
    EXPECT_EQ(ear->starts, 3);

    sounds.TogglePlaySoundFX(false);
    sounds.Play("Build");
    EXPECT_EQ(Heard(), "");
    sounds.TogglePlaySoundFX(true);
    EXPECT_EQ(Heard(), "Space*0.5") << "only what goes on by itself comes back";

    sounds.Play("Hum");
    EXPECT_EQ(Heard(), "Hum Space*0.5");
    sounds.TogglePlayMusic(true);
    // This kind is silent while the music is on: the one that was playing goes, and a new call
    // adds none.
    sounds.Play("Hum");
    EXPECT_EQ(Heard(), "Space*0.5");

    // Unknown names have to pass without any effect, so there is nothing to compare.
    sounds.PlayIfDone("Nobody knows");
    sounds.Play("Nobody knows");
    sounds.Stop("Nobody knows");
}

TEST_F(SoundManagerTest, ASoundThatIsWantedAgainSurvivesItsFade) {
    sounds.Play("Space");
    sounds.Stop("Space");
    loop.RunFor(0.25);
    // Half the fade has gone by, so half of 0.5 is left.
    EXPECT_EQ(Heard(), "Space*0.25 Theme");
    sounds.Play("Space");
    loop.RunFor(1);
    EXPECT_EQ(Heard(), "Space*0.5 Theme");
    sounds.Stop("Space");
    loop.RunFor(0.6);
    EXPECT_EQ(Heard(), "Theme");
}

TEST_F(SoundManagerTest, OneTrackComesBackWithTheMusic) {
    loop.RunFrame();
    EXPECT_EQ(Heard(), "Theme");
    sounds.TogglePlayMusic(false);
    loop.RunFor(1);
    EXPECT_EQ(Heard(), "");

    // With the music off, only the latest wish is kept: "B" takes the place of "A", and neither is
    // heard yet.
    sounds.StartPlayingGameMusic("A", {}, false);
    sounds.StartPlayingGameMusic("B", {}, false);
    loop.RunFor(1);
    sounds.TogglePlayMusic(true);
    loop.RunFor(1);
    EXPECT_EQ(Heard(), "B") << "what was given up in silence stays silent";

    sounds.TogglePlayMusic(false);
    sounds.Play("A");
    sounds.TogglePlayMusic(true);
    EXPECT_EQ(Heard(), "A");
}

TEST_F(SoundManagerTest, GameMusicIsATrackAfterTheOther) {
    loop.RunFrame();
    sounds.StartPlayingGameMusic("C", {}, false);
    loop.RunFor(0.25);
    // The new track starts at full volume while the old one fades beneath it.
    EXPECT_EQ(Heard(), "C Theme*0.5");
    loop.RunFor(1);
    sounds.StartPlayingGameMusic("A", "B", false);
    loop.RunFor(0.6);
    EXPECT_EQ(Heard(), "A");
    sounds.FadeMusicToVolume(0.25);
    loop.RunFor(0.6);
    EXPECT_EQ(Heard(), "A*0.25");
    // With the two waits of 0.6, this is 10.6 seconds after "A" began, so "B" has followed. It
    // plays at full volume: the fade to 0.25 held for "A" alone.
    loop.RunFor(9.4);
    EXPECT_EQ(Heard(), "B");
    for (int times = 0; times < 3; times++) {
        loop.RunFor(10);
        EXPECT_EQ(Heard(), "Game0") << "the only one that fits comes again and again";
    }
    sounds.StopPlayingGameMusic();
    loop.RunFor(1);
    EXPECT_EQ(Heard(), "Theme");
}

TEST_F(SoundManagerTest, ATrackReturnsFromTheBackground) {
    sounds.StartPlayingGameMusic("C", {}, false);
    // The last argument keeps the former track in the background, at half its volume, instead of
    // ending it.
    sounds.StartPlayingGameMusic("A", {}, true);
    loop.RunFor(1);
    EXPECT_EQ(Heard(), "A C*0.5");
    sounds.StartPlayingGameMusic("C", {}, false);
    loop.RunFor(1);
    EXPECT_EQ(Heard(), "C");
    // "C" was started once and "A" once; coming back to the front only raised the volume of "C".
    EXPECT_EQ(ear->starts, 2);

    sounds.StartPlayingGameMusic("A", {}, true);
    // Ends the track in front and the one in the background alike.
    sounds.StopPlayingGameMusic();
    loop.RunFor(1);
    EXPECT_EQ(Heard(), "Theme");
}

TEST_F(SoundManagerTest, TheCreditsHaveTheirOwnMusic) {
    loop.RunFrame();
    // Switching off credits that aren't on must leave the music as it is.
    sounds.ToggleCreditsSound(false);
    EXPECT_EQ(Heard(), "Theme");
    for (const bool on : {true, false}) {
        sounds.ToggleCreditsSound(on);
        loop.RunFor(1);
        EXPECT_EQ(Heard(), on ? "Credits" : "Theme");
    }
}

TEST_F(SoundManagerTest, HoldsOnWhileNobodyListens) {
    const auto comeBack = [](bool isBack) {
        // Sends the application's own signal by hand, so the test doesn't depend on a window that
        // gains or loses the focus.
        Q_EMIT qGuiApp->applicationStateChanged(isBack ? Qt::ApplicationActive : Qt::ApplicationInactive);
    };
    const struct {
        const char* About;
        std::function<void(bool)> Listen;
        /// Who is elsewhere hears when a turn begins.
        int Effects;
    } cases[]{{"the user looks elsewhere", comeBack, 1},
              {"the volume is 0", [&](bool isLoud) { sounds.SetMasterVolume(isLoud); }, 0}};
    for (const auto& [about, listens, effects] : cases) {
        SCOPED_TRACE(about);
        ear->starts = 0;
        sounds.StartPlayingGameMusic("A", "B", false);
        loop.RunFor(5);
        listens(false);
        sounds.Play("Build");
        // Far longer than the five seconds that "A" has left. If time went on for the music, "B"
        // would have begun meanwhile.
        loop.RunFor(20);
        EXPECT_TRUE(ear->paused);
        listens(true);
        // Nine of ten seconds of "A" have now been heard, so only its own start counts so far; two
        // more seconds bring "B".
        loop.RunFor(4);
        EXPECT_FALSE(ear->paused);
        EXPECT_EQ(ear->starts, 1 + effects);
        loop.RunFor(2);
        EXPECT_EQ(ear->starts, 2 + effects);
        EXPECT_EQ(Heard(), "B");
    }
}

class ClickSoundTest : public ScreenTest {};

TEST_F(ClickSoundTest, LetsTheButtonAroundItBeHeard) {
    // Takes the place of the real manager by being constructed, and notes each name it is asked to
    // play.
    struct Sounds : ports::SoundManager {
        void Play(const QString& name) override { played += name; }
        QStringList played;
    } sounds;
    QQmlComponent component(&scene.Engine());
    component.setData(R"(
        import Ulvar.Stage
        import Ulvar.Foundation
        ActionButton { text: "Build"; ClickSound { sound: "SmallPanel" } })",
                      {});
    const std::unique_ptr<QObject> button(component.create());
    // An item made by a component belongs to no window. Without a parent item it could neither be
    // seen nor clicked.
    qobject_cast<QQuickItem*>(button.get())->setParentItem(scene.Window().contentItem());
    Click("Build");
    // The button's sound and the inner one may come in either order.
    sounds.played.sort();
    EXPECT_EQ(sounds.played.join(' '), "Click SmallPanel");
}

}  // namespace
}  // namespace ulvar
