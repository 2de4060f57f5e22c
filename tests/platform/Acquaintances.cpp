/*
 * Derives friendship from one-sided consent: each account has a set of those it accepts, and two
 * are friends when each is in the other's set. Conversations are stored separately, so parting or
 * forgetting leaves them as they are.
 */
#include "tests/platform/Acquaintances.h"

#include "rules/model/SocialHelpers.h"

namespace ulvar {

bool Acquaintances::HasAccepted(const Guid& account, const Guid& other) const {
    const auto accepted = accepted_.find(account);
    // Looks up without making an entry for an account that has accepted nobody.
    return accepted != accepted_.end() && accepted->second.contains(other);
}

void Acquaintances::Part(const Guid& one, const Guid& other) {
    accepted_[one].erase(other);
    accepted_[other].erase(one);
}

void Acquaintances::Forget(const Guid& account) {
    accepted_.erase(account);
    for (auto& [id, accepted] : accepted_) accepted.erase(account);
}

std::vector<Guid> Acquaintances::KnownTo(const Guid& account) const {
    std::vector<Guid> known;
    // First all who accept the account, then those it accepts without an answer. If A accepts B
    // and C, and only B accepts A, B comes from the first loop and C from the second, each once.
    for (const auto& [id, accepted] : accepted_)
        if (accepted.contains(account)) known.push_back(id);
    if (const auto own = accepted_.find(account); own != accepted_.end())
        for (const Guid& id : own->second)
            if (!HasAccepted(id, account)) known.push_back(id);
    return known;
}

std::vector<Guid> Acquaintances::FriendsOf(const Guid& account) const {
    std::vector<Guid> friends = KnownTo(account);
    std::erase_if(friends, [&](const Guid& id) { return !AreFriends(account, id); });
    return friends;
}

Acquaintances::Conversation& Acquaintances::Between(const Guid& one, const Guid& other) {
    const std::string id = SocialHelpers::CalculateChatThreadIdForTwoUsers(one, other);
    Conversation& conversation = conversations_[id];
    // Written on every call: this fills a new conversation and leaves the lines of an old one
    // alone.
    conversation.Thread.ChatThreadId = id;
    conversation.Thread.Users = {one, other};
    return conversation;
}

void Acquaintances::Say(const Guid& sender, const Guid& receiver, std::string text, DateTime time) {
    ChatThread& thread = Between(sender, receiver).Thread;
    thread.AddChatMessage(
        {.ChatThreadId = thread.ChatThreadId, .Message = std::move(text), .TimeUTC = time, .Sender = sender});
    thread.LastActiveUTC = time;
}

}  // namespace ulvar
