/*
 * Keeps a name and the latest steps in fixed arrays while the program runs, and prints them with
 * the call stack to standard error when a fatal signal arrives. LeaveWhenItDies has to run before
 * the trouble: it fills in the name, makes backtrace ready and installs Die. Note adds steps as
 * they happen. Die hands over to Write, which can also be called directly, and then lets the
 * signal end the process.
 */
#include "tests/robot/Trace.h"

#include <dlfcn.h>
#include <execinfo.h>
#include <sys/wait.h>
#include <unistd.h>
#include <array>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <cstring>

namespace ulvar {

namespace {

// Whatever died may have left locks and memory in any state, so all of this is there before, and nothing is allocated.
using Line = std::array<char, 100>;
constexpr std::size_t MostSteps = 30;
constexpr int MostCalls = 60;

Line g_name;
std::array<Line, MostSteps> g_steps;
std::size_t g_count = 0;
/// For what dies because its own stack is full.
std::array<char, 1 << 16> g_stack;

// Keeps at most 99 bytes and a closing zero, so a long step can't run into the next one.
void Put(Line& line, const QString& text) { qstrncpy(line.data(), text.toUtf8().constData(), line.size()); }

void Say(const char* text) { [[maybe_unused]] const auto written = write(STDERR_FILENO, text, std::strlen(text)); }

/// Functions and lines, also of what the linker has no names for.
void NameCalls(const std::array<void*, MostCalls>& calls, int count) {
    Dl_info program;
    if (!dladdr(reinterpret_cast<void*>(&NameCalls), &program)) return;
    static std::array<std::array<char, 20>, MostCalls> places;
    // Four fixed words and up to 60 places leave room for the null pointer that execvp needs at
    // the end.
    static std::array<char*, MostCalls + 6> words{};
    std::size_t last = 0;
    for (const char* word : {"addr2line", "-Cfips", "-e", program.dli_fname}) words[last++] = const_cast<char*>(word);
    for (int i = 0; i < count; i++) {
        Dl_info where;
        // Calls in shared libraries are left out, as addr2line gets the file of this program alone
        // and offsets from its base.
        if (!dladdr(calls[i], &where) || where.dli_fbase != program.dli_fbase) continue;
        // A call returns to the line after it.
        const auto place = static_cast<char*>(calls[i]) - static_cast<char*>(program.dli_fbase) - 1;
        std::snprintf(places[i].data(), places[i].size(), "%tx", place);
        words[last++] = places[i].data();
    }
    const pid_t reader = fork();
    if (reader == 0) {
        dup2(STDERR_FILENO, STDOUT_FILENO);
        execvp(words[0], words.data());
        // If addr2line can't be started, the child must end here and not go on as a second copy of
        // the dying program.
        _exit(EXIT_FAILURE);
    }
    waitpid(reader, nullptr, 0);
}

void Die(int signal) {
    Trace::Write(strsignal(signal));
    // With the default action back, the process ends by this same signal, and its parent can see
    // which.
    std::signal(signal, SIG_DFL);
    std::raise(signal);
}

}  // namespace

void Trace::LeaveWhenItDies(const QString& name) {
    Put(g_name, name);
    // The first call loads a library.
    std::array<void*, 1> call;
    backtrace(call.data(), 1);
    stack_t stack{.ss_sp = g_stack.data(), .ss_flags = 0, .ss_size = g_stack.size()};
    sigaltstack(&stack, nullptr);
    for (const int signal : {SIGSEGV, SIGBUS, SIGFPE, SIGILL, SIGABRT}) {
        struct sigaction known, own{};
        sigaction(signal, nullptr, &known);
        if (known.sa_handler != SIG_DFL) continue;
        own.sa_handler = Die;
        // After a stack overflow the handler can run on the other stack only. The reset keeps a
        // second fault of the same kind from starting Die again.
        own.sa_flags = SA_ONSTACK | static_cast<int>(SA_RESETHAND);
        sigaction(signal, &own, nullptr);
    }
}

void Trace::Note(const QString& step) { Put(g_steps[g_count++ % MostSteps], step); }

void Trace::Write(const char* why) {
    Say("\n");
    Say(g_name.data());
    Say(": ");
    Say(why);
    Say("\nLast steps:");
    // After 35 notes this goes from 5 to 34, which is slots 5 to 29 and then 0 to 4, oldest first.
    for (std::size_t i = g_count > MostSteps ? g_count - MostSteps : 0; i < g_count; i++) {
        Say(i % 10 ? ", " : "\n  ");
        Say(g_steps[i % MostSteps].data());
    }
    Say("\nCalls:\n");
    std::array<void*, MostCalls> calls;
    const int count = backtrace(calls.data(), MostCalls);
    backtrace_symbols_fd(calls.data(), count, STDERR_FILENO);
    Say("In the program:\n");
    NameCalls(calls, count);
}

}  // namespace ulvar
