#pragma once

#include "client/core/Singleton.h"
#include "client/stage/FrameLoop.h"

#include <QThreadPool>
#include <stop_token>

namespace ulvar {

/// Threads for long work, such as a computer player's thinking or the decoding of a picture. The work gets copies of
/// everything that it needs and uses nothing that belongs to the main thread. Its result is given to `done` on the main
/// thread, unless the owner has been deleted or the work was stopped. Everything that the work was given is deleted on
/// the main thread. The work checks its stop token now and then.
///
///     thinking_ = Workers::Instance().Run(this,
///         [game = std::make_shared<Game>(...)](std::stop_token stop) { return FindMove(*game, stop); },
///         [this](Move move) { Answer(move); },
///         [this](std::exception_ptr) { AnswerAtRandom(); });
///     thinking_.request_stop();
class Workers : public Singleton<Workers> {
public:
    /// With 0 threads the work is done at once, within Run, so that a test has the same result every time.
    explicit Workers(int threads);
    /// Stops all work and waits until it has ended.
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
