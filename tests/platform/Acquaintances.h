#pragma once

#include "rules/protocol/ChatRecords.h"

#include <map>
#include <set>

namespace ulvar {

/// Who knows whom on the platform, and what they have written to each other.
class Acquaintances {
public:
    /// The account asks the other one for friendship, or agrees to it.
    void Accept(const Guid& account, const Guid& other) { accepted_[account].insert(other); }
    bool HasAccepted(const Guid& account, const Guid& other) const;
    bool AreFriends(const Guid& one, const Guid& other) const {
        return HasAccepted(one, other) && HasAccepted(other, one);
    }
    void Part(const Guid& one, const Guid& other);
    /// Takes the account out of everybody's list.
    void Forget(const Guid& account);

    /// Friends, and those who have asked or were asked.
    std::vector<Guid> KnownTo(const Guid& account) const;
    std::vector<Guid> FriendsOf(const Guid& account) const;

    /// Whom somebody likes best.
    std::set<std::pair<Guid, Guid>> Favourites;

    struct Conversation {
        ChatThread Thread;
        /// How many lines each of them has read.
        std::map<Guid, std::int64_t> Read;
    };
    /// There from the start, for whoever wants to write the first line.
    Conversation& Between(const Guid& one, const Guid& other);
    void Say(const Guid& sender, const Guid& receiver, std::string text, DateTime time);

private:
    std::map<Guid, std::set<Guid>> accepted_;
    std::map<std::string, Conversation> conversations_;
};

}  // namespace ulvar
