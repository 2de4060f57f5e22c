#pragma once

#include "client/ports/Command.h"
#include "client/stage/FrameLoop.h"

#include <deque>
#include <optional>

namespace ulvar {

/// Decides when anything happens in a game. Everything to show, to ask or to bring into the game waits here as a
/// command, and one command runs at a time: first what is shown or asked, then what changes the game, then the requests
/// of people on this device.
///
///     Dispatcher::Instance().TryDisplay(std::make_shared<DisplayBuildMineCommand>(playerId, location));
///
/// Commands that end at once run in the same frame, but a long chain of answers goes on in the next frame. A command
/// that fails is logged and reported, and the next command runs.
class Dispatcher : public QObject, public Singleton<Dispatcher> {
    Q_OBJECT

public:
    Dispatcher();

    /// Queues a report or question of the rules, or a game to open.
    void TryDisplay(CommandPtr command);
    /// Queues an answer on its way into the game. Answers wait while a game is loaded onto the screen.
    void TryInteraction(CommandPtr command);
    /// Queues a request: an answer of a person on this device, or what the person wants to do next.
    void TryRequest(CommandPtr command);

    /// The report, question or answer that was started last, even if it has ended. Nothing after a request.
    CommandPtr CurrentInteraction() const { return lastQueue_ == Requests ? nullptr : last_; }
    /// The first waiting request, or nothing. A question that finds a waiting request isn't put to the player.
    CommandPtr NextRequest() const { return queues_[Requests].empty() ? nullptr : queues_[Requests].front(); }
    /// The reports and questions that wait, without the running command.
    const std::deque<CommandPtr>& QueuedDisplays() const { return queues_[Displays]; }
    bool AreQueuesEmpty() const;
    /// Ends as soon as no command waits or runs. A caller that has to wait for the game uses this instead of looking in
    /// each frame:
    ///
    ///     Dispatcher::Instance().AllShown().Done(this, [this] { ShowRanking(); });
    Promise<> AllShown();
    /// Whether a request runs, such as sending a turn. A running request can't be taken back.
    bool IsRequestRunning() const { return running_ && lastQueue_ == Requests; }

    /// Forgets all waiting commands. The running command goes on.
    void ClearQueues();
    /// Forgets all waiting commands and the running one, whose end has no effect.
    void EmptyQueues();
    /// Starts the next command without waiting for the end of the running report or question.
    void CancelInteraction();
    /// Drops all other commands, including the running one, if this request still waits.
    void SkipTo(const CommandPtr& request);
    /// Drops the displays that were queued last, so that `count` are left.
    void KeepDisplays(std::size_t count);
    /// While the dispatcher is paused, no command starts.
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

    /// The command that was started last, and whether it still runs. Each start has a number, so that a dropped command
    /// can't end another one.
    CommandPtr last_;
    Queue lastQueue_ = None;
    int run_ = 0;
    bool running_ = false;
    double runningSeconds_ = 0;
    /// The promise of AllShown(), while a caller waits for it.
    std::optional<Deferred<>> allShown_;
};

}  // namespace ulvar
