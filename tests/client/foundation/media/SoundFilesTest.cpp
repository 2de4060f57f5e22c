/*
 * Checks the sounds and their mixer by reading samples straight out of the mixer and taking the
 * loudest, so most tests need no sound card. Reading moves the music on, while the tests about
 * waiting let real time pass between the reads. The last two build real speakers and use
 * environment variables to lead them to a server that never answers or to a plain file.
 */
#include "client/foundation/media/Speakers.h"
#include "rules/model/Vocabulary.h"

#include <gtest/gtest.h>
#include <QElapsedTimer>
#include <QFileInfo>
#include <QLocalServer>
#include <QTemporaryDir>
#include <QThread>

#include <algorithm>
#include <future>
#include <optional>
#include <set>

namespace ulvar {
namespace {

// Counts samples of all channels, not frames, because the mixer hands them out interleaved.
constexpr std::size_t Second = SoundFile::FramesPerSecond * SoundFile::Channels;

// Reads in blocks of a twentieth of a second, so 0.05 means exactly one block. What it reads is
// used up, which is why tests also call it just to skip a stretch.
float Loudest(Mixer& mixer, double seconds) {
    float loudest = 0;
    std::vector<float> samples(Second / 20);
    for (double heard = 0; heard < seconds; heard += 0.05) {
        mixer.Read(samples);
        for (const float sample : samples) loudest = std::max(loudest, std::abs(sample));
    }
    return loudest;
}

TEST(SoundFiles, EverySoundThatTheClientNamesIsThereAndQuiet) {
    // Starts with the names that have to exist; each sound found strikes out its own, and what is
    // left at the end fails by name.
    std::set<QString> missing{"Theme", "ThemeAlt", "Credits", "Space",     "Click",      "Error",     "Message",
                              "Build", "Upgrade",  "Destroy", "Downgrade", "SmallPanel", "Vessaform", "LargePanel"};
    for (int i = 0; i < +ResearchArea::COUNT; i++) missing.insert(NameOf(static_cast<ResearchArea>(i)).data());
    for (int i = 0; i < +Faction::COUNT; i++) {
        missing.insert(NameOf(static_cast<Faction>(i)).data());
        missing.insert(NameOf(HomePlanetOf(static_cast<Faction>(i))).data());
    }
    for (const Sound& sound : AllSounds()) {
        SCOPED_TRACE(sound.Name.toStdString());
        missing.erase(sound.Name);
        Mixer mixer;
        mixer.Start(sound, sound.Volume);
        // The extra tenth of a second reaches past the end, so the next five seconds hold
        // something only if the sound loops.
        const float loudest = Loudest(mixer, sound.Seconds + 0.1);
        EXPECT_GT(loudest, 0.05);
        EXPECT_LT(loudest, 0.5);
        EXPECT_EQ(Loudest(mixer, 5) > 0, sound.Loops);
    }
    for (const QString& name : missing) ADD_FAILURE() << name.toStdString();
}

// A changed volume, a pause and a stop take a moment to be complete. So the test drops one block
// after such an order before it measures.
TEST(SoundFiles, TheMixerFollowsItsOrders) {
    const std::vector<Sound> all = AllSounds();
    const Sound& theme = *std::ranges::find(all, "Theme", &Sound::Name);
    Mixer mixer;
    mixer.Start(theme, 1);
    // The peak of the first two seconds is the measure for the later comparisons.
    const float loud = Loudest(mixer, 2);

    mixer.SetPaused(true);
    Loudest(mixer, 0.05);
    EXPECT_EQ(Loudest(mixer, 1), 0);
    mixer.SetPaused(false);
    EXPECT_GT(Loudest(mixer, 1), 0);

    mixer.Start(theme, 0.5);
    Loudest(mixer, 0.05);
    // The dropped 0.05 and these 1.95 seconds cover the same two seconds as the first measurement.
    // Half the volume must give half the peak, within two percent of the full one; if the earlier
    // run still sounded too, the peak would be higher.
    EXPECT_NEAR(Loudest(mixer, 1.95), loud / 2, loud / 50) << "it begins anew, once";
    mixer.SetMasterVolume(0.5);
    // A master volume of 0.5 with a volume of 1 must come to the same as the 0.5 before.
    mixer.Start(theme, 1);
    Loudest(mixer, 0.05);
    EXPECT_NEAR(Loudest(mixer, 1.95), loud / 2, loud / 50);
    mixer.SetVolume("Theme", 0);
    Loudest(mixer, 0.05);
    EXPECT_EQ(Loudest(mixer, 1), 0);

    mixer.SetVolume("Theme", 1);
    Loudest(mixer, 0.5);
    mixer.Stop("Theme");
    Loudest(mixer, 0.05);
    EXPECT_EQ(Loudest(mixer, 1), 0);
}

// A sudden cut would make the wave jump by up to its full height. The test switches the pause
// again and again and looks for the steepest step between neighbouring samples.
TEST(SoundFiles, APauseBeginsAndEndsWithoutAClick) {
    const std::vector<Sound> all = AllSounds();
    Mixer mixer;
    mixer.Start(*std::ranges::find(all, "Theme", &Sound::Name), 1);
    const float loudest = Loudest(mixer, 2);
    std::vector<float> heard;
    for (int i = 0; i < 40; i++) {
        // Two blocks play and two are paused, in turn. At 20 ms a block, the 40 blocks make 0.8
        // seconds with many changes.
        mixer.SetPaused(i % 4 >= 2);
        std::vector<float> block(Second / 50);
        mixer.Read(block);
        heard.insert(heard.end(), block.begin(), block.end());
    }
    float steepest = 0;
    // The sample two places back is the previous one of the same channel; the one directly before
    // belongs to the other channel.
    for (std::size_t i = 2; i < heard.size(); i++) steepest = std::max(steepest, std::abs(heard[i] - heard[i - 2]));
    EXPECT_LT(steepest, loudest / 4);
}

TEST(SoundFiles, OnlyMusicWaitsForTheSpeakers) {
    const std::vector<Sound> all = AllSounds();
    const auto named = [&](const char* name) { return *std::ranges::find(all, name, &Sound::Name); };
    Mixer mixer;
    mixer.Start(named("Click"), 1);
    EXPECT_GT(Loudest(mixer, 1), 0) << "the speakers come at once";

    // For more than a second nobody reads, as when the speakers are slow to open. Effects started
    // after that are dropped, while music is kept until somebody reads.
    std::this_thread::sleep_for(std::chrono::milliseconds(1100));
    for (int i = 0; i < 20; i++) mixer.Start(named("Click"), 1);
    // Music that is stopped before anybody reads must not be heard either.
    mixer.Start(named("Credits"), 1);
    mixer.Stop("Credits");
    EXPECT_EQ(Loudest(mixer, 1), 0) << "what is over isn't heard later";

    std::this_thread::sleep_for(std::chrono::milliseconds(1100));
    const auto isPiece = [](const Sound& sound) { return sound.Kind == SoundKind::Music && !sound.Loops; };
    mixer.Start(*std::ranges::find_if(all, isPiece), 1);
    EXPECT_GT(Loudest(mixer, 2), 0);
}

TEST(SoundFiles, TheNextSoundWakesTheSpeakers) {
    const std::vector<Sound> all = AllSounds();
    const auto isPiece = [](const Sound& sound) { return sound.Kind == SoundKind::Music && !sound.Loops; };
    Mixer mixer;
    mixer.Start(*std::ranges::find_if(all, isPiece), 1);
    Loudest(mixer, 2);
    mixer.SetPaused(true);
    // Reads on until the pause is complete and nothing sounds any more.
    Loudest(mixer, 1);
    std::stop_source end;
    // Waits in a thread of its own, since the call blocks until there is something to hear.
    const auto awake = std::async(std::launch::async, [&] { return mixer.WaitForSound(end.get_token()); });
    std::this_thread::sleep_for(std::chrono::milliseconds(1100));
    // The paused music doesn't count as a sound, so the waiting goes on.
    EXPECT_EQ(awake.wait_for(std::chrono::seconds(0)), std::future_status::timeout);

    mixer.Start(*std::ranges::find(all, "Click", &Sound::Name), 1);
    EXPECT_EQ(awake.wait_for(std::chrono::seconds(10)), std::future_status::ready);
    // Ends the wait even if the click failed to. Otherwise the destructor of the future would
    // block the test for good.
    end.request_stop();
    EXPECT_GT(Loudest(mixer, 1), 0) << "it is heard from its beginning";
    // The click is over and the music still paused, so the second read is silent.
    EXPECT_EQ(Loudest(mixer, 1), 0);
    mixer.SetPaused(false);
    EXPECT_GT(Loudest(mixer, 2), 0) << "the music goes on after it";
}

// The server accepts connections but never says a word. Building, starting and destroying the
// speakers must together stay within the limit.
TEST(SoundFiles, ASoundServerThatHangsKeepsNobodyWaiting) {
    const QTemporaryDir folder;
    QLocalServer silent;
    ASSERT_TRUE(silent.listen(folder.filePath("pulse")));
    // Has to be set before the speakers exist, and is removed again so that later tests don't
    // inherit it.
    qputenv("PULSE_SERVER", "unix:" + silent.fullServerName().toUtf8());
    QElapsedTimer time;
    time.start();
    std::optional<Speakers> speakers(std::in_place);
    speakers->Start(AllSounds().front(), 1);
    // Makes sure that the speakers really are caught in the connection before they are destroyed.
    EXPECT_TRUE(silent.waitForNewConnection(10'000));
    qunsetenv("PULSE_SERVER");
    speakers.reset();
    EXPECT_LT(time.elapsed(), 15'000) << "its client waits for longer";
}

TEST(SoundFiles, SpeakersWithoutASoundServerAreClosedWhileTheyPlay) {
    const QTemporaryDir folder;
    QFile settings(folder.filePath("asound.conf"));
    ASSERT_TRUE(settings.open(QFile::WriteOnly));
    // Makes ALSA's default device one that writes to a file and passes the sound on to nothing, so
    // the speakers play without hardware.
    settings.write("pcm.!default { type file slave.pcm { type null } file \"" + folder.filePath("heard").toUtf8() +
                   "\" }");
    settings.close();
    qputenv("PULSE_SERVER", "unix:" + folder.filePath("nobody").toUtf8());
    qputenv("ALSA_CONFIG_PATH", settings.fileName().toUtf8());
    std::optional<Speakers> speakers(std::in_place);
    speakers->Start(AllSounds().front(), 1);
    // Waits up to five seconds for the first samples in the file, so that the speakers are
    // destroyed in the middle of playing. The test passes by getting past that.
    for (int i = 0; i < 100 && QFileInfo(folder.filePath("heard")).size() == 0; i++) QThread::msleep(50);
    speakers.reset();
    qunsetenv("PULSE_SERVER");
    qunsetenv("ALSA_CONFIG_PATH");
}

}  // namespace
}  // namespace ulvar
