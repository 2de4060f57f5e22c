/*
 * Plays the intro as a chain of timed steps. Start has GoOn called in each frame; it advances
 * way_, and at 1 GoTo begins the next step. Reaching Over stops the frame task and hands over to
 * the action from SetAfterStart or, without one, to the menu.
 */
#include "client/menu/start/IntroManager.h"

#include "client/ports/foundation/Dialogs.h"

#include <algorithm>

namespace ulvar {

namespace {

constexpr double Rest = 1;
constexpr double Fade = 0.25;
/// How long each step takes. The game's name waits for a click.
constexpr double SecondsOf[] = {Rest, Fade, Fade, Rest, Fade, 2 * Fade, 0, Fade};

}  // namespace

// The difference of two such values fades a thing in: in SecondComes at way_ 0.4, Second() is 1 -
// 0.6 = 0.4.
double IntroManager::Visible(Step fade) const { return step_ < fade ? 1 : step_ == fade ? 1 - way_ : 0; }

void IntroManager::Start() {
    running_ = FrameLoop::Instance().EveryFrame(FrameStage::Update, this, [this](double seconds) { GoOn(seconds); });
}

void IntroManager::GoOn(double seconds) {
    // This step lasts 0 seconds in the table, so going on would divide by zero.
    if (step_ == Step::Waits) return;
    way_ = std::min(1.0, way_ + seconds / SecondsOf[static_cast<int>(step_)]);
    way_ == 1 ? GoTo(static_cast<Step>(static_cast<int>(step_) + 1)) : Q_EMIT changed();
}

void IntroManager::GoTo(Step step) {
    step_ = step == Step::SecondRests && isHurried_ ? Step::SecondGoes : step;
    way_ = 0;
    Q_EMIT changed();
    if (step == Step::Over) End();
}

void IntroManager::End() {
    running_.Cancel();
    ports::MenuScreenManager::Instance().PreLoaded();
    ports::TransitionQueueManager::Instance().Play("ExitSideBars").Always(this, [this] {
        afterStart_ ? afterStart_() : ports::MenuScreenManager::Instance().FullyLoaded(true);
    });
}

void IntroManager::click() {
    if (IsOver()) return;
    isHurried_ = true;
    GoTo(static_cast<Step>(static_cast<int>(step_) + 1));
}

void IntroManager::SkipAll() {
    if (!IsOver()) GoTo(Step::NameGoes);
}

}  // namespace ulvar
