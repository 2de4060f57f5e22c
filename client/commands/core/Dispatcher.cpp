#include "client/commands/core/Dispatcher.h"

#include "client/commands/core/GameHolder.h"
#include "client/core/Numbers.h"
#include "client/core/ParameterHolder.h"
#include "client/ports/game/Screen.h"
#include "client/ports/online/Diagnostics.h"

#include <QScopedValueRollback>
#include <algorithm>

namespace ulvar {

namespace {

constexpr std::array QueueNames{"Display", "Interaction", "Request"};
constexpr std::array KindNames{"display: ", "interaction: ", "request: "};

constexpr auto BugReport =
    "Something went wrong. Please describe your last turn if possible, otherwise just send this as an empty bug "
    "report. You can restart the app afterwards and rejoin this game normally.";

/// A command that runs longer than this is logged, because something is probably wrong.
constexpr double SlowSeconds = 10;

/// An answer can lead to a question that the program answers itself, and so on without end. This limit lets the user
/// leave the game even then.
constexpr int MostRequestsInFrame = 50;

std::string NameInLog(const ICommand& command) {
    return ClassName(command) + " for game: " + ToShortText(GameHolder::Instance().CurrentGameGuid()).toStdString();
}

/// Logs a step of a command.
void LogForDevelopers(const char* step, const char* kind, const ICommand& command) {
    if (ParameterHolder::DebugBuild) Db::Log(std::string(step) + kind + NameInLog(command));
}

}  // namespace

Dispatcher::Dispatcher() {
    FrameLoop::Instance().EveryFrame(FrameStage::Commands, this, [this](double seconds) {
        requestsInFrame_ = 0;
        Go();
        if (IsIdle() && allShown_) std::exchange(allShown_, {})->Resolve();
        LogWhenSlow(seconds);
    });
}

void Dispatcher::TryDisplay(CommandPtr command) { Enqueue(Displays, std::move(command)); }
void Dispatcher::TryInteraction(CommandPtr command) { Enqueue(Interactions, std::move(command)); }
void Dispatcher::TryRequest(CommandPtr command) { Enqueue(Requests, std::move(command)); }

void Dispatcher::Enqueue(Queue queue, CommandPtr command) {
    LogForDevelopers("Enqueing new ", KindNames[queue], *command);
    queues_[queue].push_back(std::move(command));
}

bool Dispatcher::AreQueuesEmpty() const {
    return std::ranges::all_of(queues_, [](const auto& queue) { return queue.empty(); });
}

Promise<> Dispatcher::AllShown() {
    if (IsIdle()) return Resolved();
    if (!allShown_) allShown_.emplace();
    return *allShown_;
}

void Dispatcher::ClearQueues() {
    if (!AreQueuesEmpty()) Db::Log("Cleared messages from queues.");
    for (auto& queue : queues_) queue.clear();
}

void Dispatcher::EmptyQueues() {
    ClearQueues();
    running_ = false;
}

void Dispatcher::CancelInteraction() {
    if (lastQueue_ == Displays) running_ = false;
    Go();
}

void Dispatcher::SkipTo(const CommandPtr& request) {
    if (!Contains(queues_[Requests], request)) return;
    EmptyQueues();
    TryRequest(request);
}

void Dispatcher::KeepDisplays(std::size_t count) {
    if (count < queues_[Displays].size()) queues_[Displays].resize(count);
}

/// Starts waiting commands until one takes time. A command that ends during this call starts none itself, so that a
/// long chain of commands needs no deep stack.
void Dispatcher::Go() {
    if (going_) return;
    const QScopedValueRollback going(going_, true);
    while (!running_ && !paused_) {
        const Queue next = NextQueue();
        if (next == None) return;
        Start(next);
    }
}

Dispatcher::Queue Dispatcher::NextQueue() const {
    if (!queues_[Displays].empty()) return Displays;
    if (!queues_[Interactions].empty()) {
        if (ports::MainGameScreenManager::Instance().Reloading()) return None;
        // Answers don't fit into a game at an earlier moment. Requests do, so that the user can leave the game.
        const GameData* game = GameHolder::CurrentGameOrNull();
        if (!game || !game->IsEarlier) return Interactions;
    }
    return queues_[Requests].empty() || requestsInFrame_ >= MostRequestsInFrame ? None : Requests;
}

void Dispatcher::Start(Queue queue) {
    const CommandPtr command = queues_[queue].front();
    queues_[queue].pop_front();
    last_ = command;
    lastQueue_ = queue;
    running_ = true;
    runningSeconds_ = 0;
    requestsInFrame_ += queue == Requests;
    const int run = ++run_;
    const auto fail = [this, run, queue, command](const std::exception_ptr& exception) {
        Failed(run, std::string("ExecuteNext") + QueueNames[queue] + ": " + NameInLog(*command), exception);
    };

    LogForDevelopers("Executing ", KindNames[queue], *command);
    try {
        const Promise<> end = command->Execute();
        // The callback keeps the command alive until its end.
        end.Done(this, [this, run, command] { Ended(run); }).Fail(this, [fail] { fail(nullptr); });
    } catch (...) {
        fail(std::current_exception());
    }
}

void Dispatcher::Ended(int run) {
    if (run != run_) return;
    running_ = false;
    Go();
}

void Dispatcher::Failed(int run, const std::string& what, const std::exception_ptr& exception) {
    const bool isGivenUp = run != run_ || !running_;
    if (isGivenUp && !exception) return Db::Log("Too late for anybody: " + what);
    Db::LogException("Error in " + what, exception);
    Q_EMIT commandFailed();
    ports::ReportBugManager::Instance().SendBugSilent(BugReport).Always(this, [this, run] { Ended(run); });
}

void Dispatcher::LogWhenSlow(double seconds) {
    if (!running_ || runningSeconds_ >= SlowSeconds) return;
    runningSeconds_ += seconds;
    if (runningSeconds_ >= SlowSeconds) LogForDevelopers("Still running ", KindNames[lastQueue_], *last_);
}

}  // namespace ulvar
