#pragma once

#include "client/core/Singleton.h"
#include "rules/base/DateTime.h"

#include <QPointer>
#include <QTimer>
#include <array>
#include <atomic>
#include <functional>
#include <memory>
#include <mutex>
#include <vector>

namespace ulvar {

/// The stages of a frame, in their order. Before the first stage the frame runs what other threads have posted; after
/// the last it deletes the objects that `deleteLater` has marked, and Qt draws. Clicks and keys arrive between frames.
enum class FrameStage {
    Messages,  // messages that the platform has pushed
    Fixed,     // none, one or several times a frame, always FrameLoop::FixedSeconds apart
    Start,     // calls that wait for this frame: FrameLoop::NextFrame
    Early,     // what other steps rely on, such as the kind of input in use
    Update,    // everything else that moves with time
    Commands,  // the command queue
    Motion,    // tweens, then the delayed calls that are due
    Layout,    // sizes that depend on the stages before
    End,       // FrameLoop::EndOfFrame
};

/// A step or a call that waits in the frame loop, and can be cancelled.
class FrameTask {
public:
    FrameTask() = default;

    /// Drops the step or call. Does nothing if the call has run already.
    void Cancel();
    bool IsWaiting() const;

private:
    friend class FrameLoop;
    struct Call;
    explicit FrameTask(std::weak_ptr<Call> call) : call_(std::move(call)) {}

    std::weak_ptr<Call> call_;
};

/// The loop and the clock of the client. Everything that waits, moves or repeats is run by this loop, and no other
/// timer is used. A test runs the frames itself, so that half a second passes at once and always in the same way.
///
///     FrameLoop& loop = FrameLoop::Instance();
///     loop.EveryFrame(FrameStage::Update, this, [this](double seconds) { Turn(seconds); });
///     FrameTask closing = loop.After(3, this, [this] { Close(); });
///     closing.Cancel();
///
/// A call is dropped when its owner is deleted; nullptr is no owner. Exceptions are logged, and other calls still run.
class FrameLoop : public Singleton<FrameLoop> {
public:
    using Step = std::function<void(double seconds)>;
    using Action = std::function<void()>;

    static constexpr double FixedSeconds = 0.02;

    FrameLoop();
    ~FrameLoop();

    /// Runs `step` in every frame, beginning with the next one. The step gets the seconds since the last frame. Steps
    /// of the same stage run in the order in which they were added.
    FrameTask EveryFrame(FrameStage stage, const QObject* owner, Step step);
    /// Runs `action` once, after so many seconds, and never in the frame that is running.
    FrameTask After(double seconds, const QObject* owner, Action action);
    FrameTask NextFrame(const QObject* owner, Action action);
    /// Runs `action` at the end of the running frame or, between frames, of the next one.
    FrameTask EndOfFrame(const QObject* owner, Action action);

    /// Runs `action` on the main thread, at the start of the next frame. Can be called on any thread; actions run in
    /// the order of the calls.
    void Post(Action action);

    /// Seconds since the start of the program, at the start of this frame.
    double Now() const { return now_; }
    /// Seconds that `Now` leaves out because no frame came, such as those of a laptop's sleep.
    double SecondsAsleep() const { return secondsAsleep_; }
    /// The time on the calendar: the device's, or the loop's own while a test runs the frames. It is the local games'
    /// clock.
    static DateTime UtcNow();

    /// Runs one frame as if `seconds` had passed since the last one. For tests.
    void RunFrame(double seconds = 1.0 / 60);
    /// Runs as many frames as fit into the time. For tests.
    void RunFor(double seconds);
    /// Lets time pass without a frame. For tests.
    void Sleep(double seconds) { secondsAsleep_ += seconds; }

    /// Makes the loop run by itself from then on, with so many frames per second.
    void RunByItself(double framesPerSecond = 60);
    bool IsTurnedByHand() const { return !runsByItself_; }

private:
    using Call = FrameTask::Call;
    using Calls = std::vector<std::shared_ptr<Call>>;

    FrameTask Add(Calls& calls, const QObject* owner, Step step, double due = 0);
    bool IsDue(const Call& call) const;
    void RunStage(FrameStage stage, double seconds);
    void RunOnce(Calls& calls);
    void RunPosted();

    // Read by games on other threads, too.
    std::atomic<double> now_ = 0;
    std::atomic<bool> runsByItself_ = false;
    std::int64_t frame_ = 0;
    double unfixedSeconds_ = 0;
    bool running_ = false;
    std::array<Calls, static_cast<std::size_t>(FrameStage::End) + 1> steps_;
    Calls delayed_;
    Calls nextFrame_;
    Calls endOfFrame_;

    std::mutex postedMutex_;
    std::vector<Action> posted_;

    QTimer timer_;
    std::int64_t lastFrame_ = 0;
    double secondsAsleep_ = 0;
};

}  // namespace ulvar
