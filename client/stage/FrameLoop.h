#pragma once

#include "client/core/Singleton.h"
#include "rules/base/DateTime.h"

#include <QElapsedTimer>
#include <QPointer>
#include <QTimer>
#include <array>
#include <atomic>
#include <functional>
#include <memory>
#include <mutex>
#include <vector>

namespace ulvar {

/// The places in a frame at which steps run, one after the other. Before them the frame does what other threads have
/// posted; after them it deletes what `deleteLater` has marked, and Qt draws. Clicks and keys arrive between frames.
enum class FrameStage {
    Messages,  // messages that the platform has pushed
    Fixed,     // none, one or several times a frame, always FrameLoop::FixedSeconds apart
    Start,     // what waited for this frame: FrameLoop::NextFrame
    Early,     // what other steps rely on, such as the kind of input in use
    Update,    // everything else that moves with time
    Commands,  // the command queue
    Motion,    // tweens, then the delayed calls that are due
    Layout,    // sizes that follow from all of this
    End,       // FrameLoop::EndOfFrame
};

/// A step or call that waits for its turn.
class FrameTask {
public:
    FrameTask() = default;

    /// Harmless when it has run already.
    void Cancel();
    bool IsWaiting() const;

private:
    friend class FrameLoop;
    struct Call;
    explicit FrameTask(std::weak_ptr<Call> call) : call_(std::move(call)) {}

    std::weak_ptr<Call> call_;
};

/// The one loop and the one clock of the client: whatever waits, moves or repeats hangs on it. Nothing else uses a
/// timer. A test turns it by hand, so that half a second passes at once and always in the same way.
///
///     FrameLoop& loop = FrameLoop::Instance();
///     loop.EveryFrame(FrameStage::Update, this, [this](double seconds) { Turn(seconds); });
///     FrameTask closing = loop.After(3, this, [this] { Close(); });
///     closing.Cancel();
///
/// A call belongs to its owner and is dropped with it; nullptr stands for no owner. An exception in a call is logged
/// and harms no other call.
class FrameLoop : public Singleton<FrameLoop> {
public:
    using Step = std::function<void(double seconds)>;
    using Action = std::function<void()>;

    static constexpr double FixedSeconds = 0.02;

    FrameLoop();
    ~FrameLoop();

    /// Runs `step` in every frame from the next one on, with the seconds that have passed since the last. Steps of one
    /// stage run in the order in which they came.
    FrameTask EveryFrame(FrameStage stage, const QObject* owner, Step step);
    /// Never in the frame that is running, however short the time.
    FrameTask After(double seconds, const QObject* owner, Action action);
    FrameTask NextFrame(const QObject* owner, Action action);
    /// At the end of the frame that is running, or of the next one.
    FrameTask EndOfFrame(const QObject* owner, Action action);

    /// From any thread: `action` runs on the main thread at the start of the next frame, in the order of the calls.
    void Post(Action action);

    /// Seconds since the start.
    double Now() const { return now_; }
    /// The calendar: that of the device, or the loop's own when it is turned by hand. Games take it as their clock.
    static DateTime UtcNow();

    /// Turns the loop by hand: one frame, `seconds` after the last.
    void RunFrame(double seconds = 1.0 / 60);
    /// As many frames as fit into the time.
    void RunFor(double seconds);

    /// From now on the loop turns by itself, as fast as the screen.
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

    // Games on other threads have their clock from here.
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
    QElapsedTimer sinceLastFrame_;
};

}  // namespace ulvar
