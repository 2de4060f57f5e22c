/*
 * Runs registered calls in a fixed order within each frame, on a clock that advances by the
 * frame's counted time. Frames come from the timer after RunByItself, or one after another from
 * RunFor; both go through RunFrame. Calls wait in lists that the loop owns, while a FrameTask only
 * refers to its call weakly. Post takes a lock, so other threads can hand work to the next frame.
 */
#include "client/stage/FrameLoop.h"

#include "client/core/DeviceClock.h"
#include "client/core/Guard.h"

#include <QCoreApplication>
#include <QEvent>
#include <algorithm>
#include <cmath>

namespace ulvar {

namespace {

/// The largest error in a sum of frame times. A call that is due within this time runs.
constexpr double Rounding = 1e-6;

/// The most time that a frame counts. After a longer pause, such as a laptop's sleep, animations go on where they were.
constexpr double LongestFrame = 0.25;

constexpr std::int64_t HandTurnedStart = 638'396'640'000'000'000;  // 2024-01-01

}  // namespace

// A QPointer is null both without an owner and after the owner's death, so `owned` tells the two
// apart: a call without an owner goes on, an orphaned one is over.
struct FrameTask::Call {
    FrameLoop::Step run;
    QPointer<const QObject> owner;
    bool owned;
    double due;
    std::int64_t firstFrame;
    bool over = false;

    bool IsOver() const { return over || (owned && !owner); }
};

// Only marks the call. It leaves its list later, when RunStage tidies up or RunOnce finds it due.
void FrameTask::Cancel() {
    if (const auto call = call_.lock()) call->over = true;
}

bool FrameTask::IsWaiting() const {
    const auto call = call_.lock();
    return call && !call->IsOver();
}

FrameLoop::FrameLoop() {
    timer_.setTimerType(Qt::PreciseTimer);
    QObject::connect(&timer_, &QTimer::timeout, [this] {
        // A step that runs a nested event loop could let the timer fire inside a frame. lastFrame_
        // stays as it was, so the next frame still counts that time.
        if (running_) return;
        // The timer's whole milliseconds would make the clock slow.
        const std::int64_t now = TicksSinceStart();
        // After a pause of 0.4 seconds, 0.25 are counted and 0.15 go to secondsAsleep_.
        const double seconds = static_cast<double>(now - std::exchange(lastFrame_, now)) / TimeSpan::TicksPerSecond;
        const double counted = std::min(seconds, LongestFrame);
        secondsAsleep_ += seconds - counted;
        RunFrame(counted);
    });
}

FrameLoop::~FrameLoop() = default;

FrameTask FrameLoop::Add(Calls& calls, const QObject* owner, Step step, double due) {
    calls.push_back(std::make_shared<Call>(std::move(step), owner, owner != nullptr, due, frame_ + 1));
    return FrameTask(calls.back());
}

FrameTask FrameLoop::EveryFrame(FrameStage stage, const QObject* owner, Step step) {
    return Add(steps_[static_cast<std::size_t>(stage)], owner, std::move(step));
}

FrameTask FrameLoop::After(double seconds, const QObject* owner, Action action) {
    return Add(
        delayed_, owner, [action = std::move(action)](double) { action(); }, now_ + seconds);
}

FrameTask FrameLoop::NextFrame(const QObject* owner, Action action) {
    return Add(nextFrame_, owner, [action = std::move(action)](double) { action(); });
}

FrameTask FrameLoop::EndOfFrame(const QObject* owner, Action action) {
    const FrameTask task = Add(endOfFrame_, owner, [action = std::move(action)](double) { action(); });
    // Add has set the next frame. With the current one, a call added during a frame still runs at
    // that frame's end.
    endOfFrame_.back()->firstFrame = frame_;
    return task;
}

void FrameLoop::Post(Action action) {
    const std::lock_guard lock(postedMutex_);
    posted_.push_back(std::move(action));
}

DateTime FrameLoop::UtcNow() {
    const FrameLoop* loop = InstanceOrNull();
    if (loop && loop->IsTurnedByHand()) {
        return {HandTurnedStart + std::llround(loop->now_ * TimeSpan::TicksPerSecond), DateTimeKind::Utc};
    }
    return DeviceUtcNow();
}

void FrameLoop::RunFrame(double seconds) {
    running_ = true;
    now_ += seconds;
    frame_++;
    RunPosted();
    RunStage(FrameStage::Messages, seconds);
    // The remainder carries over to later frames. If FixedSeconds were 0.02, a frame of 0.05 would
    // run two steps and keep 0.01; a short frame may run none.
    for (unfixedSeconds_ += seconds; unfixedSeconds_ + Rounding >= FixedSeconds; unfixedSeconds_ -= FixedSeconds) {
        RunStage(FrameStage::Fixed, FixedSeconds);
    }
    RunOnce(nextFrame_);
    RunStage(FrameStage::Start, seconds);
    RunStage(FrameStage::Early, seconds);
    RunStage(FrameStage::Update, seconds);
    RunStage(FrameStage::Commands, seconds);
    RunStage(FrameStage::Motion, seconds);
    RunOnce(delayed_);
    RunStage(FrameStage::Layout, seconds);
    RunStage(FrameStage::End, seconds);
    RunOnce(endOfFrame_);
    // RunFor doesn't return to Qt's event loop between frames, so objects given to deleteLater
    // would otherwise pile up.
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    running_ = false;
}

void FrameLoop::RunFor(double seconds) {
    // The last frame is cut to fit: 0.04 seconds make two frames of 1/60 and one of about 0.0067.
    for (const double end = now_ + seconds; now_ + Rounding < end;) RunFrame(std::min(1.0 / 60, end - now_));
}

void FrameLoop::RunByItself(double framesPerSecond) {
    lastFrame_ = TicksSinceStart();
    timer_.start(static_cast<int>(1000 / framesPerSecond));
    runsByItself_ = true;
}

/// Whether a call may run in this frame. A call that was added during a frame waits for the next one; otherwise a frame
/// might never end.
bool FrameLoop::IsDue(const Call& call) const { return call.firstFrame <= frame_ && call.due <= now_ + Rounding; }

void FrameLoop::RunStage(FrameStage stage, double seconds) {
    Calls& steps = steps_[static_cast<std::size_t>(stage)];
    // A step may add others and so move the list's storage. Hence the index, the count taken
    // beforehand and the shared pointer; erasing waits until the loop is done.
    for (std::size_t i = 0, count = steps.size(); i < count; i++) {
        const std::shared_ptr<Call> step = steps[i];
        if (!step->IsOver() && IsDue(*step)) Guard("a frame step", [&] { step->run(seconds); });
    }
    std::erase_if(steps, [](const auto& step) { return step->IsOver(); });
}

void FrameLoop::RunOnce(Calls& calls) {
    const auto waiting = std::ranges::stable_partition(calls, [this](const auto& call) { return !IsDue(*call); });
    // Due calls leave the list before they run, so that an action can add to it. They run by due
    // time, and equal times keep the order of adding.
    Calls due(waiting.begin(), waiting.end());
    calls.erase(waiting.begin(), waiting.end());
    std::ranges::stable_sort(due, {}, &Call::due);
    for (const std::shared_ptr<Call>& call : due) {
        // An earlier call of this batch may have cancelled this one or destroyed its owner.
        if (call->IsOver()) continue;
        call->over = true;
        Guard("a delayed call", [&] { call->run(0); });
    }
}

void FrameLoop::RunPosted() {
    std::vector<Action> posted;
    {
        const std::lock_guard lock(postedMutex_);
        // Swapping keeps the lock short and lets an action call Post itself; what it posts waits
        // for the next frame.
        posted.swap(posted_);
    }
    for (const Action& action : posted) Guard("work from another thread", action);
}

}  // namespace ulvar
