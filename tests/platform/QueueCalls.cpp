/*
 * Brings people together for ranked games, in a standard queue and a fast one. The hub calls add
 * and remove wishes, and Pair() turns them into games for as long as two people fit. There is no
 * timer: pairing happens when somebody joins and when a game of the queue ends. Each queue
 * remembers which two people are playing which of its games, so that they don't meet twice at the
 * same time. AddQueueCalls() shares the queues between the handlers and the platform's news of
 * ended games.
 */
#include "tests/platform/GameStarts.h"

#include "rules/base/HalvexConstants.h"
#include "rules/protocol/LobbyMessages.h"

namespace ulvar {

namespace {

/// People who wish to play against somebody. Each game takes one wish of each of its two players.
class Queue {
public:
    // Keeps a reference, so the platform has to outlive the queue. It does so here, as the queues
    // are held by the platform's own handlers.
    Queue(PlatformServer& platform, bool isFast) : platform_(platform), isFast_(isFast) {}

    void Join(const Guid& account, int games) {
        // Leaves one request for each account at most. A new wish replaces the old one and goes to
        // the end: whoever had three games left and asks for two gets two, not five.
        Leave(account);
        MatchMakingQueueRequest& request = requests_.emplace_back();
        request.UserInfo = platform_.People.Find(account)->Profile;
        request.GamePrefix = "ulvar";
        request.RequestTime = platform_.Games.UtcNow();
        request.RequestedGamesCount = games;
        request.MatchMakerId = MatchMaker();
        MatchMakingQueueJoinedStreamMessage news(platform_.Games.UtcNow());
        news.Prefix = "ulvar";
        // Goes out before Pair(), which may start a game at once and send the news of that.
        platform_.Push(account, news);
        Pair();
    }
    void Leave(const Guid& account) {
        std::erase_if(requests_, [&](const auto& request) { return IdOf(request) == account; });
    }
    std::optional<MatchMakingQueueRequest> RequestOf(const Guid& account) const {
        const auto own = std::ranges::find(requests_, account, IdOf);
        // Hands out a copy, since the requests move whenever the queue changes.
        return own == requests_.end() ? std::nullopt : std::optional(*own);
    }

    /// The two of about the same strength play first. Those who have a game of this queue to finish don't get another
    /// one against each other.
    void Pair() {
        // People who have gone must be out before the search, or they could be chosen as the
        // closest match.
        std::erase_if(requests_, [this](const auto& request) { return HasGone(request); });
        struct Choice {
            int Distance;
            // Copies, not references: Start() can erase the requests that these ids come from.
            Guid One, Other;
        };
        // Every start uses up wishes and blocks a pair, so the search begins anew each time, and
        // it ends because the free pairs run out. Say A has 1000 points and two wishes, B 1040 and
        // C 1100 with one each. A and B differ by 40 and start first, which uses up B; then A and
        // C start, though they differ by 100.
        for (;;) {
            std::optional<Choice> best;
            for (auto one = requests_.begin(); one != requests_.end(); ++one)
                for (auto other = std::next(one); other != requests_.end(); ++other) {
                    // minmax() puts the ids in order, so a pair is found whoever of the two comes
                    // first. Start() stores it the same way.
                    if (playing_.contains(std::minmax(IdOf(*one), IdOf(*other)))) continue;
                    const int distance = std::abs(StrengthOf(IdOf(*one)) - StrengthOf(IdOf(*other)));
                    // Only a smaller distance replaces the best, so among equals the pair found
                    // first, nearer the front of the queue, wins.
                    if (!best || distance < best->Distance) best = {distance, IdOf(*one), IdOf(*other)};
                }
            if (!best) return;
            Start(best->One, best->Other);
        }
    }
    // Hears of all ended games and passes over those that aren't from this queue. Once the entry
    // is gone, the same two may meet again, so it is worth another search.
    void OnEnded(const Game& game) {
        const auto isIt = [&](const auto& pair) { return pair.second == game.Id; };
        if (std::erase_if(playing_, isIt) > 0) Pair();
    }

private:
    // Relies on Join(), which gives each request its UserInfo.
    static const Guid& IdOf(const MatchMakingQueueRequest& request) { return request.UserInfo->HalvexId; }

    int MatchMaker() const {
        return isFast_ ? HalvexConstants::FastMatchMakerId : HalvexConstants::StandardMatchMakerId;
    }

    /// Nobody starts a fast game with people who aren't there.
    bool HasGone(const MatchMakingQueueRequest& request) const {
        // Has to come first, because ProfileOf() throws for a deleted account.
        if (!platform_.People.Find(IdOf(request))) return true;
        const DateTime online = platform_.ProfileOf(IdOf(request)).GamesInfo.LastOnlineGlobalUTC;
        // Joining counts as a sign of life too, so nobody is dropped right after it because of an
        // old time in the profile.
        const std::int64_t lastSeen = std::max(online.Ticks, request.RequestTime.Ticks);
        const TimeSpan longest = TimeSpan::FromSeconds(HalvexConstants::OnlineTHForFastQueueInSeconds);
        return isFast_ && platform_.Games.UtcNow().Ticks - lastSeen > longest.Ticks;
    }

    int StrengthOf(const Guid& account) { return platform_.Games.Records().StatisticsOf(account).CurrentELOScore; }

    void Start(const Guid& one, const Guid& other) {
        HostedGame& game = GameStarts::StartRanked(platform_, MatchMaker(), {one, other}, GameStarts::UsualSettings(2),
                                                   isFast_ ? GameStarts::FastMinutes : GameStarts::UsualMinutes);
        playing_[std::minmax(one, other)] = game.State().Id;
        // Counts down only; erasing has to wait until the loop is through. A wish starts with at
        // least one game, so it meets zero exactly.
        for (MatchMakingQueueRequest& request : requests_)
            if (IdOf(request) == one || IdOf(request) == other) --request.RequestedGamesCount;
        std::erase_if(requests_, [](const auto& request) { return request.RequestedGamesCount == 0; });
        GameStarts::TellOfMatch(platform_, game, isFast_);
        GameStarts::TellOfStart(platform_, game);
    }

    PlatformServer& platform_;
    bool isFast_;
    std::vector<MatchMakingQueueRequest> requests_;
    std::map<std::pair<Guid, Guid>, Guid> playing_;
};

}  // namespace

void PlatformServer::AddQueueCalls() {
    // Shared pointers, because the handlers that use the queues live on after this method has
    // returned.
    const auto ranked = std::make_shared<Queue>(*this, false);
    const auto fast = std::make_shared<Queue>(*this, true);
    for (const auto& queue : {ranked, fast})
        Games.OnGameEnded.push_back([queue](const Game& game) { queue->OnEnded(game); });

    On(MatchMakingCalls::JoinQueue, [=, this](const Guid& account, const JoinQueueSignal& signal) {
        // Zero must not get in: it would go to -1 with the first game and never be erased.
        if (signal.GameRequestCount < 1 || signal.GameRequestCount > 5)
            throw std::runtime_error("One to five games can be wished for");
        RequireRoomForGame(account);
        ranked->Join(account, signal.GameRequestCount);
        return EmptySignal();
    });
    On(MatchMakingCalls::CancelMatchMaking, [=](const Guid& account, const CancelMatchMakingSignal&) {
        ranked->Leave(account);
        return EmptySignal();
    });
    On(MatchMakingCalls::FastQueue, [=](const Guid& account, const BoolSignal& isIn) {
        // One call for both ways: true joins for a single game, false leaves.
        isIn.Value ? fast->Join(account, 1) : fast->Leave(account);
        return EmptySignal();
    });
    On(MatchMakingCalls::MatchMakingRequestInfo, [=](const Guid& account, const StringSignal&) {
        return MatchMakingRequestInfoSignal(ranked->RequestOf(account), fast->RequestOf(account));
    });
    // Counts all running games of the account, not just those from the queues.
    On(MatchMakingCalls::MyRunningGamesCount, [this](const Guid& account, const StringSignal&) {
        return IntegerSignal(std::ssize(Games.RunningGamesOf(account)));
    });
}

}  // namespace ulvar
