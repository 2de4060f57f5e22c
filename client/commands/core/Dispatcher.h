#pragma once

#include "client/ports/Command.h"
#include "client/stage/FrameLoop.h"

#include <deque>

namespace ulvar {

/// Decides when anything happens in a game. Whatever there is to show, to ask or to bring into the game waits here as a
/// command, and one command runs at a time: first everything that is to be shown or asked, then what changes the game,
/// then what people on this device have answered.
///
///     Dispatcher::Instance().TryDisplay(std::make_shared<DisplayBuildMineCommand>(playerId, location));
///
/// Commands that end at once run one after the other in the same frame. One that fails is logged and reported, and the
/// next one runs.
class Dispatcher : public QObject, public Singleton<Dispatcher> {
public:
    Dispatcher();

    /// Reports and questions of the rules, and games that are opened.
    void TryDisplay(CommandPtr command);
    /// Answers on their way into the game. They wait while a game is loaded into the screen.
    void TryInteraction(CommandPtr command);
    /// What people on this device have answered or want to do next.
    void TryRequest(CommandPtr command);

    /// The report, question or answer that was started last, also when it has ended; nothing after a request.
    const CommandPtr& CurrentInteraction() const { return current_; }
    /// The request that waits first, or nothing: a question that has been answered already is not put to anybody.
    CommandPtr NextRequest() const { return requests_.empty() ? nullptr : requests_.front(); }
    /// What is still to be shown or asked, without the command that runs.
    const std::deque<CommandPtr>& QueuedDisplays() const { return displays_; }
    bool AreQueuesEmpty() const { return displays_.empty() && interactions_.empty() && requests_.empty(); }

    /// Forgets what waits. The command that runs goes on.
    void ClearQueues();
    /// Forgets the command that runs as well; when it ends later, nobody notices.
    void EmptyQueues();
    /// Goes on without waiting for the report or question that runs.
    void CancelInteraction();
    /// Forgets the displays that were queued last, so that `count` are left.
    void KeepDisplays(std::size_t count);
    /// While paused, nothing new starts.
    void SetMessagePlaybackPause(bool paused) { paused_ = paused; }

    /// Hears of every command that fails.
    void OnException(const QObject* owner, std::function<void(const std::exception_ptr&)> listener);

private:
    enum class Queue { None, Display, Interaction, Request };
    struct Listener {
        QPointer<const QObject> owner;
        std::function<void(const std::exception_ptr&)> hear;
    };

    void Go();
    Queue NextQueue() const;
    void Start(Queue queue);
    void Ended(int run);
    void Failed(int run, Queue queue, const std::string& name, const std::exception_ptr& exception);

    std::deque<CommandPtr> displays_;
    std::deque<CommandPtr> interactions_;
    std::deque<CommandPtr> requests_;
    CommandPtr current_;
    std::vector<Listener> listeners_;

    /// What runs. Each start has a number, so that a command which was given up cannot end another one.
    Queue running_ = Queue::None;
    int run_ = 0;
    bool going_ = false;
    bool paused_ = false;
};

}  // namespace ulvar
