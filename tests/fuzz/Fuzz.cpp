// Tries damaged games, damaged records of every kind and nonsensical answers, one after the other, until it finds
// something that is neither played nor refused.

#include "tests/fuzz/Subjects.h"

#include <sys/resource.h>
#include <sys/time.h>
#include <unistd.h>

#include <array>
#include <chrono>
#include <csignal>
#include <cstdio>
#include <cstring>
#include <iostream>
#include <string>
#include <vector>

namespace ulvar::fuzz {
namespace {

constexpr auto help =
    R"(Hands in damaged games, messages and records and nonsensical answers, and expects them to be refused.

  --seconds N         how long it tries each
  --only NAME         games (as files), recordings (of online games), messages, records (of
                      all other kinds that are stored or sent) or answers
  --first N           begin with this case, such as one that was reported
)";

struct Subject {
    const char* name;
    void (*tryCase)(Random& random);
};
constexpr Subject subjects[] = {{"games", TryStoredGame},
                                {"recordings", TryRecordedGame},
                                {"messages", TryPackedMessages},
                                {"records", TryRecord},
                                {"answers", TryAnswers}};

/// No case may need more of the processor or more memory.
constexpr itimerval mostTime{.it_interval = {}, .it_value = {.tv_sec = 10, .tv_usec = 0}};
constexpr rlim_t mostMemory = rlim_t{2} << 30;

char currentCase[64];

/// Tells which case it was when the program crashes or hangs.
void TellCase(int signal) {
    (void)!write(STDERR_FILENO, currentCase, std::strlen(currentCase));
    std::signal(signal, SIG_DFL);
    std::raise(signal);
}

void CatchSignals() {
    // A stack that has overflowed has no room for the handler.
    static std::array<char, 1 << 16> ownStack;
    const stack_t stack{.ss_sp = ownStack.data(), .ss_flags = 0, .ss_size = ownStack.size()};
    sigaltstack(&stack, nullptr);
    struct sigaction action {};
    action.sa_handler = TellCase;
    action.sa_flags = SA_ONSTACK;
    for (const int signal : {SIGSEGV, SIGFPE, SIGABRT, SIGVTALRM}) sigaction(signal, &action, nullptr);
}

/// False when there is something to mend.
bool Try(const Subject& subject, double seconds, unsigned first) {
    using Clock = std::chrono::steady_clock;
    auto end = Clock::time_point::max();
    unsigned number = first;
    for (; Clock::now() < end; ++number) {
        std::snprintf(currentCase, sizeof currentCase, "\n%s, case %u: ", subject.name, number);
        setitimer(ITIMER_VIRTUAL, &mostTime, nullptr);
        Random random(number);
        try {
            subject.tryCase(random);
        } catch (const std::exception& fault) {
            std::cerr << currentCase << fault.what() << "\n";
            return false;
        }
        // The first case takes longer, because it makes what is then damaged again and again.
        if (number == first)
            end = Clock::now() + std::chrono::duration_cast<Clock::duration>(std::chrono::duration<double>(seconds));
    }
    std::cout << subject.name << ": " << number - first << " cases" << std::endl;
    return true;
}

int Run(const std::vector<std::string>& arguments) {
    double seconds = 10;
    unsigned first = 1;
    std::string only;
    for (std::size_t i = 0; i < arguments.size(); i += 2) {
        const std::string value = i + 1 < arguments.size() ? arguments[i + 1] : "";
        if (arguments[i] == "--seconds" && !value.empty())
            seconds = std::stod(value);
        else if (arguments[i] == "--first" && !value.empty())
            first = static_cast<unsigned>(std::stoul(value));
        else if (arguments[i] == "--only" && !value.empty())
            only = value;
        else
            return std::cout << help, arguments[i] == "--help" ? 0 : 2;
    }

    CatchSignals();
#ifndef __SANITIZE_ADDRESS__  // It needs far more addresses than memory.
    const rlimit memory{mostMemory, mostMemory};
    setrlimit(RLIMIT_AS, &memory);
#endif
    bool isFine = true;
    for (const Subject& subject : subjects)
        if (only.empty() || only == subject.name) isFine &= Try(subject, seconds, first);
    return isFine ? 0 : 1;
}

}  // namespace
}  // namespace ulvar::fuzz

int main(int argc, char** argv) { return ulvar::fuzz::Run({argv + 1, argv + argc}); }
