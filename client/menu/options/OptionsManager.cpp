/*
 * Applies the user's options to sound, speed, graphics, window and language, and leads on to
 * signing in, the legal texts and problem reports. A typical change goes to the service that
 * carries it out, is stored in the preferences if this class keeps it, and ends with `changed`, on
 * which the page reads its values again. The getters mostly ask the preferences or the services,
 * so little state is held here that could drift from them. The constructor replays the stored
 * language, volume and speed, and follows the window if the scene exists by then.
 */
#include "client/menu/options/OptionsManager.h"

#include "client/core/ParameterHolder.h"
#include "client/core/Preferences.h"
#include "client/core/Texts.h"
#include "client/foundation/GameParameters.h"
#include "client/foundation/dialogs/Message.h"
#include "client/foundation/widgets/QualityManager.h"
#include "client/ports/foundation/Media.h"
#include "client/ports/foundation/Widgets.h"
#include "client/ports/identity/People.h"
#include "client/ports/online/Diagnostics.h"
#include "client/ports/online/Platform.h"
#include "client/stage/Scene.h"
#include "client/stage/WindowSize.h"

#include <algorithm>
#include <map>

namespace ulvar {

namespace {

constexpr int SuperFast = 99;

// From step 0 to step 4 the two lengths shrink while the speed of panels grows, so the fields must
// not be scaled alike.
struct Speed {
    /// The length of animations in a game, as a multiple of the usual length.
    double AnimationLength;
    /// The speed of panels, as a multiple of the usual speed.
    double Panels;
    /// The seconds that small movements take.
    double Movement;
};

const std::map<int, Speed>& Speeds() {
    static const std::map<int, Speed> speeds{
        {0, {1.5, 0.6667, 0.6}},
        {1, {1, 1, 0.4}},
        {2, {0.6666667, 1.5, 0.2667}},
        {3, {0.5, 3, 0.1333}},
        {4, {0.01, 150, 0.002667}},
        // The speed for testers.
        {SuperFast, {0.01, 50, 0.0001}},
    };
    return speeds;
}

// Null as long as there is no scene.
QQuickWindow* Window() {
    Scene* scene = Scene::InstanceOrNull();
    return scene ? &scene->Window() : nullptr;
}

}  // namespace

OptionsManager::OptionsManager() {
    if (Prefs().HasKey(pref::Language)) {
        SpokenLanguage::Instance().Change(Prefs().GetString(pref::Language));
    } else {
        // The system's choice is not stored here, so without a choice by the user the next start
        // asks the system again.
        SpokenLanguage::Instance().ChangeToFirst(QLocale::system().uiLanguages());
    }
    ports::SoundManager::Instance().SetMasterVolume(Prefs().GetFloat(pref::Volume, 1));
    // -1 stands for the stored step.
    SetSpeed(-1);
    // The page's full screen and resolution values are read from the window, which can also change
    // without this class, so its signals are passed on as `changed`.
    if (QQuickWindow* window = Window()) {
        connect(window, &QWindow::visibilityChanged, this, &OptionsManager::changed);
        connect(window, &QWindow::widthChanged, this, &OptionsManager::changed);
        connect(window, &QWindow::heightChanged, this, &OptionsManager::changed);
        connect(window, &QWindow::screenChanged, this, &OptionsManager::changed);
        WindowSize::WhenDisplaysChange(this, [this] { Q_EMIT changed(); });
    }
}

// Sound

bool OptionsManager::Music() const { return ports::SoundManager::Instance().PlayMusic(); }
bool OptionsManager::Sounds() const { return ports::SoundManager::Instance().PlaySoundFX(); }

void OptionsManager::ToggleMusic(bool on) {
    ports::SoundManager::Instance().TogglePlayMusic(on);
    Q_EMIT changed();
}

void OptionsManager::ToggleSoundFX(bool on) {
    ports::SoundManager::Instance().TogglePlaySoundFX(on);
    Q_EMIT changed();
}

// Rounding makes up for inexact fractions: a stored 0.35 that comes back slightly smaller still
// gives step 7, where cutting off would give 6.
int OptionsManager::VolumeStep() const { return qRound(Prefs().GetFloat(pref::Volume, 1) * LoudestStep); }

void OptionsManager::setVolume(int step) {
    // Step 7 gives 0.35, and step 25 is first limited to 20 and gives 1. Without the cast the
    // division of integers would give 0 for the steps below 20.
    const double volume = static_cast<double>(std::clamp(step, 0, LoudestStep)) / LoudestStep;
    Prefs().SetFloat(pref::Volume, volume);
    ports::SoundManager::Instance().SetMasterVolume(volume);
    Q_EMIT changed();
}

// Speed and comfort

int OptionsManager::SpeedStep() const { return Prefs().GetInt(pref::Speed, 1); }

void OptionsManager::SetSpeed(int step) {
    // While the super fast mode is on it overrules the step asked for, including the stored one.
    if (isSuperFast_) step = SuperFast;
    const auto speed = Speeds().find(step == -1 ? SpeedStep() : step);
    // A step that isn't in the table leaves the present speed as it is.
    if (speed == Speeds().end()) return;
    animationLength_ = speed->second.AnimationLength;
    ParameterHolder::GUIMovementDuration = speed->second.Movement;
    // The theme gets the inverse of the speed: step 3 has panels at 3, so "motion" becomes about
    // 0.333. Without a scene the other two values are still set.
    if (Scene* scene = Scene::InstanceOrNull()) scene->Theme().setProperty("motion", 1 / speed->second.Panels);
}

// Choosing the stored step again brings back the user's speed when the mode ends, as the mode
// never writes to the preferences.
void OptionsManager::SetSuperFastPlayMode(bool on) {
    isSuperFast_ = on;
    SetSpeed(-1);
}

// Unlike `SetSpeed` this also stores the step. During the super fast mode the step is stored but
// takes effect only when the mode ends.
void OptionsManager::chooseSpeed(int step) {
    SetSpeed(step);
    Prefs().SetInt(pref::Speed, step);
    Q_EMIT changed();
}

// The switch is stored as 1 or 0, and a missing entry counts as off.
bool OptionsManager::IsAutoConfirm() const { return Prefs().GetInt(pref::AutoConfirm, 0) == 1; }

void OptionsManager::ToggleAutoConfirm(bool on) {
    Prefs().SetInt(pref::AutoConfirm, on);
    Q_EMIT changed();
}

bool OptionsManager::FastPanelSwitchingMode() const { return Prefs().GetInt(pref::FastPanels, 0) == 1; }

void OptionsManager::switchFastPanels(bool on) {
    Prefs().SetInt(pref::FastPanels, on);
    ports::TransitionQueueManager::Instance().DoQualityChange();
    Q_EMIT changed();
}

// Reads as off while there is no quality manager.
bool OptionsManager::IsHD() const {
    const QualityManager* quality = QualityManager::InstanceOrNull();
    return quality && quality->QualitySetting();
}

void OptionsManager::switchFineGraphics(bool on) {
    QualityManager::Instance().SetQualitySetting(on);
    ports::TransitionQueueManager::Instance().DoQualityChange();
    Q_EMIT changed();
}

bool OptionsManager::CanEnlargeControls() { return GameParameters::Current().AllowToggleDeviceView; }

void OptionsManager::switchLargeControls(bool on) {
    // The desktop view is the opposite of large controls, so switching these on passes false.
    ports::DesktopViewManager::Instance().ToggleClicked(!on);
    Q_EMIT changed();
}

// Window

bool OptionsManager::CanChangeWindow() {
#if defined(Q_OS_ANDROID) || defined(Q_OS_IOS)
    return false;
#else
    return true;
#endif
}

bool OptionsManager::IsFullScreen() const { return Window() && WindowSize::IsFullScreen(*Window()); }

void OptionsManager::switchFullScreen(bool on) {
    if (Window()) WindowSize::SetFullScreen(*Window(), on);
    Q_EMIT changed();
}

// The names keep the order of `WindowSize::Choices`, because `Resolution` and `chooseResolution`
// use places in that same list.
QStringList OptionsManager::Resolutions() const {
    QStringList names;
    if (!Window()) return names;
    for (const WindowSize::Choice& choice : WindowSize::Choices(*Window())) {
        names.push_back(QString("%1 x %2").arg(choice.Pixels.width()).arg(choice.Pixels.height()));
    }
    return names;
}

int OptionsManager::Resolution() const {
    if (!Window()) return -1;
    const auto choices = WindowSize::Choices(*Window());
    // Compares the window with `Size`, the value that `chooseResolution` sets, and not with
    // `Pixels`, which the names show.
    return static_cast<int>(std::ranges::find(choices, Window()->size(), &WindowSize::Choice::Size) - choices.begin());
}

void OptionsManager::chooseResolution(int index) {
    // The choices are fetched anew, so the index has to come from a list that still holds.
    WindowSize::Set(*Window(), WindowSize::Choices(*Window()).at(index).Size);
    Q_EMIT changed();
}

void OptionsManager::ResetResolution() {
    if (Window()) WindowSize::Set(*Window(), {1280, 720});
    Q_EMIT changed();
}

// Language

QStringList OptionsManager::Languages() {
    QStringList names;
    for (const ulvar::Language& language : ulvar::Languages()) names.push_back(language.Name);
    return names;
}
QString OptionsManager::Language() const { return SpokenLanguage::Instance().Name(); }

void OptionsManager::chooseLanguage(const QString& language) {
    SpokenLanguage::Instance().Change(language);
    // The constructor passes this string back to `Change` at the next start.
    Prefs().SetString(pref::Language, language);
    Q_EMIT changed();
}

// The account

/// Whether the user has to sign in. A user who is online doesn't, even if the token has run out.
bool OptionsManager::CanSignIn() {
    // The platform is checked first, so the two services are not asked where there is none.
    return HasPlatform() && !ports::Platform::Instance().IsOnline() &&
           !ports::HalvexIdentityManager::Instance().CheckAccessTokenValid();
}

// Success shows a notice and then lets the menu go on with the sign-in. Failure is told apart by
// its translated text, so the error has to arrive in the language in use. Either way `changed`
// makes the page check again whether to offer signing in.
void OptionsManager::signIn() {
    ports::HalvexIdentityManager::Instance()
        .RegisterOrLogin()
        .Done(this,
              [] {
                  ShowNotice(Translate("Account/SignedIn"));
                  ports::MenuScreenManager::Instance().SignIn();
              })
        .Fail(this,
              [](const QString& error) {
                  // Other errors have been shown in the panel to sign in.
                  if (error == Translate("Account/Unreachable")) ShowNotice(error);
              })
        .Always(this, [this] { Q_EMIT changed(); });
}

// Texts and reports

void OptionsManager::showLicence() { ports::MenuScreenManager::Instance().ShowEula(); }

void OptionsManager::showPrivacy() { ports::PrivacySignerManager::Instance().ShowText("Legal/Privacy"); }

void OptionsManager::SendBugReport() {
    // The hint goes away as soon as the dialog is requested, whether or not a report is sent. The
    // empty text leaves an unsent draft in the dialog untouched.
    hasProblemHappened_ = false;
    Q_EMIT changed();
    ports::ReportBugManager::Instance().ShowWithoutPromise({});
}

// The hint stays until `SendBugReport` clears it. `ReportBugManager::SendBugSilent` calls this
// after logging a problem.
void OptionsManager::PointAtBugReport() {
    ports::SoundManager::Instance().Play("Error");
    hasProblemHappened_ = true;
    Q_EMIT changed();
}

}  // namespace ulvar
