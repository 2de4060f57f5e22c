#pragma once

#include "client/ports/Command.h"
#include "client/stage/FrameLoop.h"

#include <deque>
#include <optional>

namespace ulvar {

/// Decides when anything happens in a game. Whatever there is to show, to ask or to bring into the game waits here as a
/// command, and one command runs at a time: first everything that is to be shown or asked, then what changes the game,
/// then what people on this device have answered.
///
///     Dispatcher::Instance().TryDisplay(std::make_shared<DisplayBuildMineCommand>(playerId, location));
///
/// Commands that end at once run one after the other in the same frame; only a long chain of answers goes on in the
/// next one. One that fails is logged and reported, and the next one runs.
class Dispatcher : public QObject, public Singleton<Dispatcher> {
    Q_OBJECT

public:
    Dispatcher();

    /// Reports and questions of the rules, and games that are opened.
    void TryDisplay(CommandPtr command);
    /// Answers on their way into the game. They wait while a game is loaded into the screen.
    void TryInteraction(CommandPtr command);
    /// What people on this device have answered or want to do next.
    void TryRequest(CommandPtr command);

    /// The report, question or answer that was started last, also when it has ended; nothing after a request.
    CommandPtr CurrentInteraction() const { return lastQueue_ == Requests ? nullptr : last_; }
    /// The request that waits first, or nothing: a question that has been answered already is not put to anybody.
    CommandPtr NextRequest() const { return queues_[Requests].empty() ? nullptr : queues_[Requests].front(); }
    /// What is still to be shown or asked, without the command that runs.
    const std::deque<CommandPtr>& QueuedDisplays() const { return queues_[Displays]; }
    bool AreQueuesEmpty() const;
    /// Ends as soon as nothing waits and nothing runs any more. Whoever has to wait for the game asks for it, instead
    /// of looking in each frame:
    ///
    ///     Dispatcher::Instance().AllShown().Done(this, [this] { ShowRanking(); });
    Promise<> AllShown();
    /// Whether something runs that a person has set off and that cannot be taken back, such as sending a turn.
    bool IsRequestRunning() const { return running_ && lastQueue_ == Requests; }

    /// Forgets what waits. The command that runs goes on.
    void ClearQueues();
    /// Forgets the command that runs as well: when it ends later, nobody notices.
    void EmptyQueues();
    /// Goes on without waiting for the report or question that runs.
    void CancelInteraction();
    /// Gives up everything that comes before this request, if it still waits.
    void SkipTo(const CommandPtr& request);
    /// Forgets the youngest displays, so that `count` are left.
    void KeepDisplays(std::size_t count);
    /// While paused, nothing new starts.
    void SetMessagePlaybackPause(bool paused) { paused_ = paused; }
    bool IsPaused() const { return paused_; }

Q_SIGNALS:
    void commandFailed();

private:
    enum Queue { Displays, Interactions, Requests, None };

    void Enqueue(Queue queue, CommandPtr command);
    void Go();
    Queue NextQueue() const;
    void Start(Queue queue);
    void Ended(int run);
    void Failed(int run, const std::string& what, const std::exception_ptr& exception);
    void LogWhenSlow(double seconds);
    bool IsIdle() const { return !running_ && AreQueuesEmpty(); }

    std::array<std::deque<CommandPtr>, None> queues_;
    bool paused_ = false;
    bool going_ = false;
    int requestsInFrame_ = 0;

    /// The command that was started last, and whether it still runs. Each start has a number: a command that was given
    /// up must not end another one.
    CommandPtr last_;
    Queue lastQueue_ = None;
    int run_ = 0;
    bool running_ = false;
    double runningSeconds_ = 0;
    /// Only while somebody waits for it.
    std::optional<Deferred<>> allShown_;
};

}  // namespace ulvar
