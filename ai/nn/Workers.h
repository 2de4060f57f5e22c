#pragma once

#include <condition_variable>
#include <functional>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

namespace ulvar::nn {

/// Threads that stand ready to share the work on one net after the other. One thread at a time hands them work.
class Workers {
public:
    /// Who hands out work takes part in it, so this starts one thread less.
    explicit Workers(int count);
    ~Workers();

    /// Part of the work: everything from one index up to, and without, another one.
    using Work = std::function<void(int begin, int end)>;

    /// Splits the indices below `count` into parts and returns when all are done. A part that fails does not stop the
    /// others: in the end one error tells `heading` and what went wrong in each.
    void Share(int count, const std::string& heading, const Work& work);

private:
    void Stand();
    void TakeParts();

    std::mutex mutex_;
    std::condition_variable change_;
    bool isClosing_ = false;
    int round_ = 0;
    int numBusy_ = 0;

    const Work* work_ = nullptr;
    int count_ = 0;
    int next_ = 0;
    std::string failures_;

    std::vector<std::thread> threads_;
};

/// Does the work with the help of the workers, or alone where there are none.
void Share(Workers* workers, int count, const std::string& heading, const Workers::Work& work);

}  // namespace ulvar::nn
