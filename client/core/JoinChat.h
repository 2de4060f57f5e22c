#pragma once

#include "rules/protocol/ChatRecords.h"

#include <QString>
#include <algorithm>
#include <map>
#include <vector>

namespace ulvar {

/// Whether two chat messages are the same one. The platform may send a message twice: within its thread, and alone.
inline bool AreSame(const ChatThreadMessage& one, const ChatThreadMessage& other) {
    return one.TimeUTC == other.TimeUTC && one.Sender == other.Sender && one.Message == other.Message;
}

/// Finds the user's own line that the platform has just sent back. `lines` begins with the oldest. When several lines
/// have the same text, one that was not marked as unsent comes first: the user has repeated what could not be sent.
template <typename Lines, typename Shown>
auto FindArrived(Lines&& lines, const ChatThreadMessage& arrived, bool Shown::*isNotSent) {
    const auto isIt = [&](const Shown& each) {
        return each.Sent && each.Line->Sender == arrived.Sender && each.Line->Message == arrived.Message;
    };
    const auto first = std::ranges::find_if(lines, [&](const Shown& each) { return isIt(each) && !(each.*isNotSent); });
    return first == std::ranges::end(lines) ? std::ranges::find_if(lines, isIt) : first;
}

/// Adds to a chat thread that has just been loaded the lines that it lacks. These are lines of others that came while
/// it was loading, and lines that the user has `Sent` and the platform has not confirmed. `thread` and `before` begin
/// with the oldest line. `Shown` is a line as a chat keeps it: a pointer `Line` to the message, and `Sent`, which is
/// set for a message that was written on this device.
template <typename Shown>
std::vector<Shown> JoinChat(std::vector<Shown> thread, const std::vector<Shown>& before, bool Shown::*isNotSent) {
    const auto isHeard = [&](const ChatThreadMessage& line) {
        return std::ranges::any_of(before, [&](const Shown& each) { return !each.Sent && AreSame(*each.Line, line); });
    };
    const std::vector<Shown> arrived = thread;
    // Each arrived line confirms one line of the user, not all with the same text.
    std::vector<Shown> left = before;
    for (const Shown& line : arrived) {
        if (isHeard(*line.Line)) continue;
        const auto own = FindArrived(left, *line.Line, isNotSent);
        if (own != left.end()) left.erase(own);
    }
    const auto isKnown = [&](const ChatThreadMessage& line) {
        if (arrived.empty()) return false;
        // The platform may send only the end of a long thread, so lines before that end are old, not missing.
        const ChatThreadMessage& last = *arrived.back().Line;
        const bool isOld = line.MessageNumber <= last.MessageNumber && line.TimeUTC.Ticks < last.TimeUTC.Ticks;
        return isOld || std::ranges::any_of(arrived, [&](const Shown& each) { return AreSame(*each.Line, line); });
    };
    for (const Shown& line : left)
        if (line.Sent || !isKnown(*line.Line)) thread.push_back(line);
    return thread;
}

/// Keeps threads that the user has left while lines of the user had not arrived, until the user comes back.
template <typename Shown>
class LeftThreads {
public:
    void Leave(const QString& thread, std::vector<Shown> lines) {
        if (std::ranges::any_of(lines, [](const Shown& line) { return line.Sent != 0; }))
            threads_[thread] = std::move(lines);
    }
    std::vector<Shown> ComeBack(const QString& thread) {
        const auto left = threads_.extract(thread);
        return left ? left.mapped() : std::vector<Shown>();
    }
    /// The line with this number; null when no thread has it.
    Shown* Find(int sent) {
        for (auto& [thread, lines] : threads_) {
            const auto line = std::ranges::find(lines, sent, &Shown::Sent);
            if (line != lines.end()) return &*line;
        }
        return nullptr;
    }
    void Clear() { threads_.clear(); }

private:
    std::map<QString, std::vector<Shown>> threads_;
};

}  // namespace ulvar
