/*
 * Drives the options page by clicks, keys and touches and checks what comes of it in the page's
 * properties, the sounds, the stored preferences and the global parameters. Most tests build an
 * OptionsRoom, add its parts to the scene, enter the page and let the loop run before they look
 * for an item. A room or manager built later stands for a restart, since it can know only what was
 * stored or is held globally. Small ports defined here record what they are asked.
 */
#include "client/core/Options.h"
#include "client/core/ParameterHolder.h"
#include "client/core/Texts.h"
#include "client/foundation/input/FocusManager.h"
#include "client/foundation/input/InputTypeHelper.h"
#include "client/foundation/input/Steering.h"
#include "client/foundation/widgets/DesktopViewManager.h"
#include "client/foundation/widgets/QualityManager.h"
#include "client/menu/options/OptionsRoom.h"
#include "client/menu/options/ParentalLockManager.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/foundation/Media.h"
#include "client/ports/identity/People.h"
#include "tests/client/support/PlatformStandIn.h"
#include "tests/client/support/ScreenTest.h"

#include <qpa/qwindowsysteminterface.h>
#include <QTest>

namespace ulvar {
namespace {

// Keeps the last values it was given. Volume starts at -1, below the 0 of silence, so a volume
// that never arrived can't pass for one that did.
struct Loudspeaker : ports::SoundManager {
    void SetMasterVolume(double volume) override { Volume = volume; }
    bool PlayMusic() const override { return Music; }
    void TogglePlayMusic(bool on) override { Music = on; }
    bool PlaySoundFX() const override { return Effects; }
    void TogglePlaySoundFX(bool on) override { Effects = on; }

    double Volume = -1;
    bool Music = true;
    bool Effects = true;
};

class OptionsTest : public ScreenTest {
protected:
    OptionsTest() {
        scene.Window().resize(1920, 1080);
        loop.RunFrame();
    }
    void ShowRoom(OptionsRoom& room) {
        for (const ScenePart& part : room.Parts()) scene.Add(part);
        loop.RunFrame();
    }
    // Reads through Qt's property system by name. A name that doesn't exist gives an invalid
    // QVariant and so a default T, such as false or 0, without an error of its own.
    template <typename T>
    T Read(OptionsRoom& room, const char* property) {
        return room.Options.property(property).value<T>();
    }

    Loudspeaker sounds;
    ports::TransitionQueueManager transitions;
    DesktopViewManager arrangement;
    QualityManager quality;
};

TEST_F(OptionsTest, EverySwitchWorksAtOnceAndIsKeptAfterARestart) {
    const char* switches[] = {"music", "sounds", "autoConfirm", "fastPanels", "fineGraphics"};
    const char* names[] = {"Music", "Sounds", "AutoConfirm", "FastPanels", "FineGraphics"};
    // Outlives the inner block, whose end destroys the first room, so the second room can show
    // these values only if they were kept elsewhere.
    std::vector<bool> chosen;
    {
        OptionsRoom room;
        ShowRoom(room);
        room.Options.Page()->Enter();
        loop.RunFor(0.5);
        SavePicture("options");
        for (std::size_t i = 0; i < std::size(switches); i++) {
            const bool before = Read<bool>(room, switches[i]);
            Click(QString(names[i]) + "Switch");
            loop.RunFor(0.3);
            chosen.push_back(Read<bool>(room, switches[i]));
            EXPECT_EQ(chosen.back(), !before) << names[i];
            EXPECT_EQ(Find(QString(names[i]) + "Switch")->property("checked"), !before) << names[i];
        }
    }
    OptionsRoom afterRestart;
    for (std::size_t i = 0; i < std::size(switches); i++) {
        EXPECT_EQ(Read<bool>(afterRestart, switches[i]), chosen[i]) << switches[i];
    }
}

TEST_F(OptionsTest, PeopleChooseLargeControlsInAnyWindow) {
    OptionsRoom room;
    ShowRoom(room);
    room.Options.Page()->Enter();
    const auto areLarge = [&] {
        loop.RunFor(0.5);
        const bool isOn = Find("LargeControlsSwitch")->property("checked").toBool();
        EXPECT_EQ(scene.Theme().property("compact"), isOn);
        return isOn;
    };
    EXPECT_FALSE(areLarge());
    // Without a choice the window decides: 1920 by 1080 gives off, 1366 by 768 gives on. After the
    // explicit false the small window is off as well.
    scene.Window().resize(1366, 768);
    EXPECT_TRUE(areLarge()) << "nobody has chosen yet";
    room.Options.switchLargeControls(false);
    EXPECT_FALSE(areLarge());
    scene.Window().resize(1920, 1080);
    Click("LargeControlsSwitch");
    EXPECT_TRUE(areLarge());
    SavePicture("options-mobile");
    const DesktopViewManager afterRestart;
    EXPECT_FALSE(afterRestart.DesktopViewEnabled());
}

TEST_F(OptionsTest, OfferSizesForTheDisplayOfTheMoment) {
    QQuickWindow& window = scene.Window();
    window.resize(800, 450);
    OptionsRoom room;
    ShowRoom(room);
    room.Options.Page()->Enter();
    loop.RunFor(0.5);
    // The screen belongs to the application, so its geometry is kept here and put back at the end,
    // before other tests use it.
    const QRect before = window.screen()->geometry();
    const auto changeTo = [&](const QRect& display) {
        QWindowSystemInterface::handleScreenGeometryChange(window.screen(), display, display);
        QCoreApplication::processEvents();
    };
    changeTo({0, 0, 1280, 720});
    // Counted after the change, as the sizes on offer depend on the display. The last valid index,
    // sizes - 1, stores 800 by 450, and sizes itself throws.
    const int sizes = Find("ResolutionList")->property("count").toInt();
    room.Options.chooseResolution(sizes - 1);
    EXPECT_EQ(Prefs().GetInt(pref::WindowWidth, 0), 800);
    EXPECT_EQ(Prefs().GetInt(pref::WindowHeight, 0), 450);
    EXPECT_THROW(room.Options.chooseResolution(sizes), std::out_of_range);
    changeTo(before);
}

TEST_F(OptionsTest, ChangeTheLanguageAtOnceAndForGood) {
    {
        OptionsRoom room;
        // The first language that can be had wins: eo is passed over, de-AT is taken as German,
        // and fr is not reached.
        SpokenLanguage::Instance().ChangeToFirst({"eo", "de-AT", "fr"});
        EXPECT_EQ(Read<QString>(room, "language"), "German");
        ShowRoom(room);
        room.Options.Page()->Enter();
        loop.RunFor(0.5);
        EXPECT_TRUE(Find("Musik"));
        Click("LanguageChinese");
        loop.RunFor(0.5);
        SavePicture("options-chinese");
        EXPECT_TRUE(Find("音乐"));
    }
    // Sets the current language apart from the stored one. The next room says Chinese, so it goes
    // by what was kept and not by what is spoken now.
    SpokenLanguage::Instance().Change("English");
    OptionsRoom afterRestart;
    EXPECT_EQ(Read<QString>(afterRestart, "language"), "Chinese");
}

TEST_F(OptionsTest, LeadBackToSigningIn) {
    struct Identity : ports::HalvexIdentityManager {
        Promise<QString> RegisterOrLogin() override {
            isIn = true;
            return Resolved(QString("Success"));
        }
        bool CheckAccessTokenValid() const override { return isIn; }
        bool isIn = false;
    } identity;
    // A reference into the global options, which outlive this test; that is why it is cleared at
    // the end.
    QString& endpoint = Options<ConnectionOptions>().IdentitySettings.TokenEndpoint;
    endpoint = "https://platform.test/connect/token";
    OptionsRoom room;
    ShowRoom(room);
    room.Options.Page()->Enter();
    loop.RunFor(0.5);
    SavePicture("options-signed-out");
    Click("SignIn");
    EXPECT_TRUE(identity.isIn);
    loop.RunFor(0.5);
    EXPECT_FALSE(Read<bool>(room, "canSignIn"));
    endpoint.clear();
}

TEST_F(OptionsTest, EveryStepOfTheVolumeComesBack) {
    for (int step = 0; step <= OptionsManager::LoudestStep; step++) {
        // The temporary manager is gone when the statement ends, so the room has to read the step
        // from what was stored. A step is a twentieth of the full volume: step 10 reaches the
        // sounds as 0.5.
        OptionsManager().setVolume(step);
        OptionsRoom afterRestart;
        EXPECT_EQ(Read<int>(afterRestart, "volume"), step);
        EXPECT_NEAR(sounds.Volume, step / 20.0, 1e-6);
    }
}

TEST_F(OptionsTest, TheWholeHandleCanBePressedAtBothEndsOfASlider) {
    OptionsRoom room;
    ShowRoom(room);
    room.Options.setVolume(10);
    room.Options.Page()->Enter();
    loop.RunFor(0.5);
    const QQuickItem* slider = Find("VolumeSlider");
    // The clicks land 5 pixels from the left edge and 6 from the right one. The volume starts at
    // 10, so both have to move it.
    for (const auto& [x, volume] : {std::pair(5.0, 0), {slider->width() - 6, OptionsManager::LoudestStep}}) {
        QTest::mouseClick(&scene.Window(), Qt::LeftButton, {}, slider->mapToScene({x, slider->height() / 2}).toPoint());
        loop.RunFor(0.5);
        EXPECT_EQ(Read<int>(room, "volume"), volume);
    }
}

TEST_F(OptionsTest, AFingerMovesTheSlidersOfAPageThatScrolls) {
    InputTypeHelper inputType;
    FocusManager focus;
    Steering steering;
    scene.Window().resize(844, 390);
    OptionsRoom room;
    ShowRoom(room);
    room.Options.switchLargeControls(true);
    room.Options.Page()->Enter();
    loop.RunFor(0.5);
    const std::unique_ptr<QPointingDevice> screen(QTest::createTouchDevice());
    const QQuickItem* slider = Find("VolumeSlider");
    const auto at = [&](double share) {
        return slider->mapToScene({share * slider->width(), slider->height() / 2}).toPoint();
    };
    // Each of these temporaries sends its event when its statement ends, so press, moves and
    // release arrive one after another.
    QTest::touchEvent(&scene.Window(), screen.get()).press(0, at(0.95));
    for (const double share : {0.9, 0.8, 0.6, 0.4, 0.3, 0.25}) {
        QTest::touchEvent(&scene.Window(), screen.get()).move(0, at(share));
    }
    QTest::touchEvent(&scene.Window(), screen.get()).release(0, at(0.25));
    const int volume = Read<int>(room, "volume");
    // The finger ends at a quarter of the width, and a quarter of 20 steps is 5; one step either
    // way is allowed.
    EXPECT_NEAR(volume, 5, 1);

    loop.RunFor(1);
    const QPoint beside = slider->mapToScene({slider->width() / 2, slider->height() + 2}).toPoint();
    QTest::touchEvent(&scene.Window(), screen.get()).press(0, beside);
    // A thumb swipes in an arc.
    for (const QPoint way : {QPoint(-15, -3), {-30, -20}, {-40, -60}, {-45, -120}}) {
        // The offsets are counted from the start of the touch. The first, 15 to the left and 3 up,
        // is mostly sideways like a drag of the slider; the last is 45 to the left and 120 up.
        QTest::touchEvent(&scene.Window(), screen.get()).move(0, beside + way);
    }
    QTest::touchEvent(&scene.Window(), screen.get()).release(0, beside + QPoint(-45, -120));
    // Asks anew where the slider is. Without scrolling, its middle would be above the start of the
    // touch by only half its height and 2 pixels.
    EXPECT_LT(at(0.5).y(), beside.y() - 50) << "the page scrolls";
    EXPECT_EQ(Read<int>(room, "volume"), volume);
}

TEST_F(OptionsTest, TheSpeedChangesEverythingThatMoves) {
    const double lengths[] = {1.5, 1, 0.6667, 0.5, 0.01};
    double motion = 10;
    for (int step = 0; step < 5; step++) {
        OptionsManager().chooseSpeed(step);
        const OptionsManager afterRestart;
        EXPECT_NEAR(afterRestart.CurrentAnimationSpeedMultiplier(), lengths[step], 1e-4);
        const double before = std::exchange(motion, scene.Theme().property("motion").toDouble());
        EXPECT_LT(motion, before);
        EXPECT_GT(motion, 0);
    }
    OptionsManager options;
    options.chooseSpeed(1);
    // SetSpeed overrides the chosen step for the time being. Step 3 gives 0.5, 7 is no step and
    // leaves that as it is, and -1 brings back the 1 of the chosen step 1.
    options.SetSpeed(3);
    options.SetSpeed(7);
    EXPECT_EQ(options.CurrentAnimationSpeedMultiplier(), 0.5);
    options.SetSpeed(-1);
    EXPECT_EQ(options.CurrentAnimationSpeedMultiplier(), 1);
    // This mode wins over SetSpeed: step 3 alone would give 0.5, but 0.01 stays. When the mode
    // ends the result is 1, so step 3 has not been kept for later.
    options.SetSuperFastPlayMode(true);
    options.SetSpeed(3);
    EXPECT_EQ(options.CurrentAnimationSpeedMultiplier(), 0.01) << "testers don't want to wait in any game";
    options.SetSuperFastPlayMode(false);
    EXPECT_EQ(options.CurrentAnimationSpeedMultiplier(), 1);
    EXPECT_EQ(ParameterHolder::GUIMovementDuration, 0.4);
}

TEST_F(OptionsTest, ConsentNeedsEveryTick) {
    PlatformStandIn platform;
    QStringList agreed;
    // Writes the consents as digits in the order licence, privacy, terms. Init asks for the first
    // two only, so a full consent reads 110.
    platform.On(SocialCalls::SignPrivacyPolicy, [&](const SignPrivacyPolicySignal& consent) {
        agreed
            << QString("%1%2%3").arg(consent.AcceptEula).arg(consent.AcceptPrivacyPolicy).arg(consent.AcceptTermsOfUse);
        return Resolved(EmptySignal());
    });
    OptionsRoom room;
    ShowRoom(room);
    room.Privacy.Init({.Licence = true, .PrivacyPolicy = true, .AsksForConsent = true});
    loop.RunFor(0.5);
    // The middle of the line is a link.
    const auto tick = [&](const char* text) {
        Find(text)->forceActiveFocus();
        Press(Qt::Key_Space);
    };
    tick("AcceptLicence");
    Click("Accept");
    // One tick of two sends nothing and marks the other one as wrong. The terms were not asked
    // for, so they have no item.
    EXPECT_EQ(agreed, QStringList());
    EXPECT_TRUE(Find("AcceptPrivacy")->property("wrong").toBool());
    EXPECT_FALSE(scene.Find("AcceptTerms"));
    SavePicture("consent");
    tick("AcceptPrivacy");
    Click("Accept");
    EXPECT_EQ(agreed, QStringList("110"));
    loop.RunFor(0.5);

    // As a notice it only tells.
    room.Account.Show();
    loop.RunFor(0.5);
    SavePicture("account");
    Click("Privacy notice");
    loop.RunFor(0.5);
    tick("AcceptPrivacy");
    EXPECT_TRUE(Find("AcceptPrivacy")->property("checked").toBool());
    Click("CloseDialog");
    EXPECT_EQ(agreed.size(), 1);
}

TEST_F(OptionsTest, TheGateOpensForTheRightAnswerAndForAllWhoWait) {
    OptionsRoom room;
    ShowRoom(room);
    QString passed;
    room.Gate.Show([&] { passed += "first "; });
    loop.RunFor(0.5);
    // Cancelling doesn't forget who waits: the right answer later calls the first action as well
    // as the second, in the order they came.
    room.Gate.cancel();
    room.Gate.Show([&] { passed += "second "; });
    loop.RunFor(0.5);
    SavePicture("parental-gate");
    // The question has the form 7 + 5, so splitting at the spaces puts the numbers at 0 and 2, and
    // the answer would be 12.
    const QStringList numbers = room.Gate.Question().split(' ');
    const QString answer = QString::number(numbers[0].toInt() + numbers[2].toInt());

    // The leading space makes the answer wrong, since the text has to match exactly. A wrong
    // answer calls nobody and empties the field.
    Find("Answer")->setProperty("text", ' ' + answer);
    Click("Confirm");
    EXPECT_EQ(passed, "");
    EXPECT_EQ(Find("Answer")->property("text"), "");
    Find("Answer")->setProperty("text", answer);
    Click("Confirm");
    EXPECT_EQ(passed, "first second ");
}

TEST_F(OptionsTest, TheLockAsksOnceAndCanStayOpen) {
    ParentalLockManager lock;
    Show("Ulvar.Menu", "ParentalLock", {{"lock", QVariant::fromValue(&lock)}});
    // Off is added to the right answer, so 1 makes it wrong. Passed is the running total: it is 1
    // after the second case, so the action that met a wrong answer was dropped and not called
    // later.
    const struct {
        int Off;
        bool OpensForGood;
        int Passed;
        bool StaysLocked;
    } cases[]{{1, true, 0, true}, {0, false, 1, true}, {0, true, 2, false}};
    int passed = 0;
    ParameterHolder::ParentalLockOn = true;
    for (const auto& [off, opensForGood, expected, staysLocked] : cases) {
        lock.Show([&] { passed++; });
        loop.RunFor(0.5);
        const QStringList numbers = lock.Question().split(' ');
        Find("Answer")->setProperty("text", QString::number(numbers[0].toInt() + numbers[2].toInt() + off));
        // The tick holds only for the question at hand. The first case sets it, and the second,
        // which leaves it alone, still finds the lock on afterwards.
        if (opensForGood) Click("Don't ask again until Ulvar restarts");
        SavePicture("parental-lock");
        Click("Confirm");
        loop.RunFor(0.5);
        EXPECT_FALSE(lock.Panel()->IsShown());
        EXPECT_EQ(passed, expected);
        EXPECT_EQ(ParameterHolder::ParentalLockOn, staysLocked);
    }
    ParameterHolder::ParentalLockOn = false;
}

TEST_F(OptionsTest, OnlyALockThatIsUsedAndOnAsks) {
    // Counts the questions and never calls the action, so passed can rise only when InitIfOn lets
    // people through without asking.
    struct Lock : ports::ParentalLockManager {
        void Init(const std::function<void()>&) override { Questions++; }
        int Questions = 0;
    };
    for (const auto& [isUsed, isOn] : {std::pair(false, true), std::pair(true, false), std::pair(true, true)}) {
        ParameterHolder::UseParentalLock = isUsed;
        ParameterHolder::ParentalLockOn = isOn;
        Lock lock;
        int passed = 0;
        ports::ParentalLockManager::InitIfOn([&] { passed++; });
        EXPECT_EQ(lock.Questions, isUsed && isOn);
        EXPECT_EQ(passed, !(isUsed && isOn));
    }
    ParameterHolder::UseParentalLock = ParameterHolder::ParentalLockOn = false;
}

struct Mailbox : ports::LogUploader {
    Promise<QString> TryUploadLog(const QString& text) override {
        Reports << text;
        return Answer;
    }
    QStringList Reports;
    Deferred<QString> Answer;
};

struct Notice : ports::LoadingBlockerManager {
    void ShowBlock(const Block& block) override { Text = block.Text; }
    QString Text;
};

TEST_F(OptionsTest, AProblemIsReported) {
    Options<ConnectionOptions>().IdentitySettings.TokenEndpoint = "https://platform.test/connect/token";
    InputTypeHelper inputType;
    const FocusManager focus;
    const Steering steering;
    Mailbox mailbox;
    Notice notice;
    OptionsRoom room;
    ShowRoom(room);
    room.Options.Page()->Enter();
    ports::ReportBugManager::Instance().SendBugSilent("A command failed");
    EXPECT_TRUE(Read<bool>(room, "problemHappened"));
    loop.RunFor(0.5);
    Click("ReportProblem");
    loop.RunFor(0.5);
    EXPECT_FALSE(Read<bool>(room, "problemHappened"));
    SavePicture("report");
    // No click on the field comes first, so the keys arrive only if the report has the focus once
    // it is open.
    for (const Qt::Key key : {Qt::Key_H, Qt::Key_I}) Press(key);
    Click("SendReport");
    EXPECT_EQ(mailbox.Reports, QStringList("hi"));
    mailbox.Answer.Reject("No connection");
    EXPECT_TRUE(notice.Text.endsWith("\nNo connection"));
    loop.RunFor(0.5);
    Click("ReportProblem");
    EXPECT_EQ(Find("Report")->property("text"), "hi") << "nobody writes it twice";
    loop.RunFor(0.5);
    // Down must not take the focus out of the field, or the A would be lost. Typing goes on behind
    // the text that was kept.
    for (const Qt::Key key : {Qt::Key_Space, Qt::Key_Down, Qt::Key_A}) Press(key);
    EXPECT_EQ(Find("Report")->property("text").toString().toLower(), "hi a");

    // Resets the global options for this last check and for the tests that follow.
    Options<ConnectionOptions>() = {};
    OptionsRoom withoutPlatform;
    EXPECT_FALSE(Read<bool>(withoutPlatform, "canReport"));
}

}  // namespace
}  // namespace ulvar
