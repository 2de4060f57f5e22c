/*
 * Keeps prepared replies in a list and matches them by the question's exact type; a reply that
 * isn't persistent is removed after its question.
 */
#include "client/commands/core/AutoReplyManager.h"

#include <algorithm>

namespace ulvar {

void AutoReplyManager::Execute(const ICommand& question) {
    // Runs the replies from a copy, because a reply may call Add(), which can move the entries
    // during the loop.
    const std::vector<Entry> before = entries_;
    for (const Entry& entry : before)
        if (entry.question == typeid(question)) entry.reply(question);
    std::erase_if(entries_,
                  [&](const Entry& entry) { return entry.question == typeid(question) && !entry.persistent; });
}

bool AutoReplyManager::Contains(const ICommand& question) const {
    return std::ranges::any_of(entries_, [&](const Entry& entry) { return entry.question == typeid(question); });
}

void AutoReplyManager::DropUnused() {
    std::erase_if(entries_, [](const Entry& entry) { return !entry.persistent; });
}

}  // namespace ulvar
