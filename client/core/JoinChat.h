#pragma once

#include "rules/protocol/ChatRecords.h"

#include <algorithm>
#include <set>
#include <vector>

namespace ulvar {

/// A line may come with its thread, and alone.
inline bool AreSame(const ChatThreadMessage& one, const ChatThreadMessage& other) {
    return one.TimeUTC == other.TimeUTC && one.Sender == other.Sender && one.Message == other.Message;
}

/// People write while a thread is on its way. This adds what a thread that has just arrived lacks of the lines that
/// were there before: what others have said since, and what the user has `Sent` and the platform has not told of.
/// Both begin with the oldest. `Shown` is a line as a chat keeps it: a pointer to what was written, its `Line`, and
/// whether it was `Sent` from here.
template <typename Shown>
std::vector<Shown> JoinChat(std::vector<Shown> thread, const std::vector<Shown>& before) {
    const auto isHeard = [&](const ChatThreadMessage& line) {
        return std::ranges::any_of(before, [&](const Shown& each) { return !each.Sent && AreSame(*each.Line, line); });
    };
    const std::vector<Shown> arrived = thread;
    // Who says the same twice may have been heard only once.
    std::set<const ChatThreadMessage*> found;
    const auto hasArrived = [&](const ChatThreadMessage& own) {
        return std::ranges::any_of(arrived, [&](const Shown& line) {
            return line.Line->Sender == own.Sender && line.Line->Message == own.Message && !isHeard(*line.Line) &&
                   found.insert(line.Line.get()).second;
        });
    };
    const auto isKnown = [&](const ChatThreadMessage& line) {
        if (arrived.empty()) return false;
        // Of a long thread only the end may have come.
        const ChatThreadMessage& last = *arrived.back().Line;
        const bool isOld = line.MessageNumber <= last.MessageNumber && line.TimeUTC.Ticks < last.TimeUTC.Ticks;
        return isOld || std::ranges::any_of(arrived, [&](const Shown& each) { return AreSame(*each.Line, line); });
    };
    for (const Shown& line : before)
        if (line.Sent ? !hasArrived(*line.Line) : !isKnown(*line.Line)) thread.push_back(line);
    return thread;
}

}  // namespace ulvar
