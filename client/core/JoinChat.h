#pragma once

#include "rules/protocol/ChatRecords.h"

#include <algorithm>
#include <vector>

namespace ulvar {

/// A line may come with its thread, and alone.
inline bool AreSame(const ChatThreadMessage& one, const ChatThreadMessage& other) {
    return one.TimeUTC == other.TimeUTC && one.Sender == other.Sender && one.Message == other.Message;
}

/// Which of the user's lines has just arrived, of those that begin with the oldest. Who says the same again because the
/// first was not sent means the second.
template <typename Lines, typename Shown>
auto FindArrived(Lines&& lines, const ChatThreadMessage& arrived, bool Shown::*isNotSent) {
    const auto isIt = [&](const Shown& each) {
        return each.Sent && each.Line->Sender == arrived.Sender && each.Line->Message == arrived.Message;
    };
    const auto first = std::ranges::find_if(lines, [&](const Shown& each) { return isIt(each) && !(each.*isNotSent); });
    return first == std::ranges::end(lines) ? std::ranges::find_if(lines, isIt) : first;
}

/// People write while a thread is on its way. This adds what a thread that has just arrived lacks of the lines that
/// were there before: what others have said since, and what the user has `Sent` and the platform has not told of.
/// Both begin with the oldest. `Shown` is a line as a chat keeps it: a pointer to what was written, its `Line`, and
/// whether it was `Sent` from here.
template <typename Shown>
std::vector<Shown> JoinChat(std::vector<Shown> thread, const std::vector<Shown>& before, bool Shown::*isNotSent) {
    const auto isHeard = [&](const ChatThreadMessage& line) {
        return std::ranges::any_of(before, [&](const Shown& each) { return !each.Sent && AreSame(*each.Line, line); });
    };
    const std::vector<Shown> arrived = thread;
    // Who says the same twice may have been heard only once.
    std::vector<Shown> left = before;
    for (const Shown& line : arrived) {
        if (isHeard(*line.Line)) continue;
        const auto own = FindArrived(left, *line.Line, isNotSent);
        if (own != left.end()) left.erase(own);
    }
    const auto isKnown = [&](const ChatThreadMessage& line) {
        if (arrived.empty()) return false;
        // Of a long thread only the end may have come.
        const ChatThreadMessage& last = *arrived.back().Line;
        const bool isOld = line.MessageNumber <= last.MessageNumber && line.TimeUTC.Ticks < last.TimeUTC.Ticks;
        return isOld || std::ranges::any_of(arrived, [&](const Shown& each) { return AreSame(*each.Line, line); });
    };
    for (const Shown& line : left)
        if (line.Sent || !isKnown(*line.Line)) thread.push_back(line);
    return thread;
}

}  // namespace ulvar
