#pragma once

#include "client/core/Singleton.h"
#include "client/stage/FrameLoop.h"

#include <QThreadPool>
#include <stop_token>

namespace ulvar {

/// Threads for long work: a computer player's thinking, the decoding of a picture. The work gets everything it needs
/// by value and touches nothing of the main thread; what it returns is handed over there, if the owner still lives and
/// nobody has stopped it. All that it was given goes there, too. It looks at its stop token now and then.
///
///     thinking_ = Workers::Instance().Run(this,
///         [game = std::make_shared<Game>(...)](std::stop_token stop) { return FindMove(*game, stop); },
///         [this](Move move) { Answer(move); },
///         [this](std::exception_ptr) { AnswerAtRandom(); });
///     thinking_.request_stop();
class Workers : public Singleton<Workers> {
public:
    /// Without threads the work is done at once, inside Run, and a test comes out the same every time.
    explicit Workers(int threads);
    /// Stops all work and waits for it.
    ~Workers();

    template <typename Work, typename Done>
    std::stop_source Run(const QObject* owner, Work work, Done done,
                         std::function<void(std::exception_ptr)> failed = LogFailure) {
        std::stop_source stop;
        Start(stop, [=, owner = QPointer(owner), stop = stop.get_token()]() -> FrameLoop::Action {
            try {
                return [=, result = work(stop)] {
                    if (owner && !stop.stop_requested()) done(result);
                };
            } catch (...) {
                return [=, exception = std::current_exception()] {
                    if (owner && !stop.stop_requested()) failed(exception);
                };
            }
        });
        return stop;
    }

private:
    static void LogFailure(std::exception_ptr exception);
    void Start(std::stop_source stop, std::function<FrameLoop::Action()> work);

    QThreadPool pool_;
    int threads_;
    std::vector<std::weak_ptr<std::stop_source>> running_;
};

}  // namespace ulvar
