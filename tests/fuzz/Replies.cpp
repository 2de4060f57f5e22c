/*
 * Damages filled replies of the platform and checks that whatever can still be read stays the same
 * when it is written, read and written again. Each type in the list is filled once and kept beside
 * a function that reads and writes just this type, which lets one vector hold them all.
 */
#include "rules/model/Json.h"
#include "rules/protocol/CompetitionRecords.h"
#include "rules/protocol/LeagueRecords.h"
#include "rules/protocol/LobbyRecords.h"
#include "rules/protocol/ServiceSignals.h"
#include "tests/fuzz/Damage.h"
#include "tests/support/FilledRecord.h"

namespace ulvar::fuzz {
namespace {

/// What the platform tells of people and of what they play.
using Replies = TypeList<HalvexAccountInfo, FriendInfo, AchievementInfo, ChatThread, CompactGame, GameReplayData, Lobby,
                         MatchMakingQueueInfo, KoTournament, PushNotification, DivisionRanking, UserLeagueState>;

struct Reply {
    Tree Sent;
    /// Reads the record and writes it again.
    std::string (*Relay)(const std::string& json);
};

template <class... Records>
std::vector<Reply> FilledReplies(TypeList<Records...>) {
    std::vector<Reply> replies;
    // The inner lambda captures nothing and so converts to a plain function pointer. It knows its
    // type from decltype(record), not from the record itself.
    const auto add = [&](auto record) {
        Filler(1).Fill(record);
        replies.push_back({Tree::parse(ToJson(record)),
                           [](const std::string& json) { return ToJson(FromJson<decltype(record)>(json)); }});
    };
    (add(Records()), ...);
    return replies;
}

}  // namespace

void TryReply(Random& random) {
    static std::vector<Reply> replies = FilledReplies(Replies());
    Reply& reply = OneOf(replies, random);
    const Damage damage(reply.Sent, random);
    std::string kept;
    try {
        kept = reply.Relay(reply.Sent.dump());
    } catch (const std::bad_alloc&) {
        // Passed on, since running out of memory is no refusal.
        throw;
    } catch (const std::exception&) {
        return;
    }
    // The first Relay may tidy up the damage, so its output is the measure and not what was sent.
    // The second one must neither throw nor alter it.
    if (reply.Relay(kept) != kept) throw Finding("changes when it is kept: " + kept);
}

}  // namespace ulvar::fuzz
