#include "tests/platform/GameStarts.h"

#include "rules/protocol/LobbyMessages.h"

namespace ulvar {

namespace {

/// People who wish to play against somebody. Each game takes one wish of each of its two players.
class Queue {
public:
    Queue(PlatformServer& platform, bool isFast) : platform_(platform), isFast_(isFast) {}

    void Join(const Guid& account, int games) {
        Leave(account);
        MatchMakingQueueRequest& request = requests_.emplace_back();
        request.UserInfo = platform_.People.Find(account)->Profile;
        request.GamePrefix = "ulvar";
        request.RequestTime = platform_.Games.UtcNow();
        request.RequestedGamesCount = games;
        MatchMakingQueueJoinedStreamMessage news(platform_.Games.UtcNow());
        news.Prefix = "ulvar";
        platform_.Push(account, news);
        Pair();
    }
    void Leave(const Guid& account) {
        std::erase_if(requests_, [&](const auto& request) { return IdOf(request) == account; });
    }
    std::optional<MatchMakingQueueRequest> RequestOf(const Guid& account) const {
        const auto own = std::ranges::find(requests_, account, IdOf);
        return own == requests_.end() ? std::nullopt : std::optional(*own);
    }

    /// Whoever waits longest chooses first, the opponent who comes closest in strength. Two who have a game of this
    /// queue to finish don't get another one.
    void Pair() {
        for (std::size_t i = 0; i < requests_.size();) {
            const Guid one = IdOf(requests_[i]);
            const int strength = GameStarts::RatingOf(platform_, one);
            std::optional<std::pair<int, Guid>> best;
            for (const MatchMakingQueueRequest& request : requests_) {
                const Guid other = IdOf(request);
                if (other == one || playing_.contains(std::minmax(one, other))) continue;
                const int distance = std::abs(GameStarts::RatingOf(platform_, other) - strength);
                if (!best || distance < best->first) best = {distance, other};
            }
            if (!best) {
                ++i;
                continue;
            }
            Start(one, best->second);
            i = 0;
        }
    }
    void OnEnded(const Game& game) {
        std::erase_if(playing_, [&](const auto& pair) { return pair.second == game.Id; });
        Pair();
    }

private:
    static const Guid& IdOf(const MatchMakingQueueRequest& request) { return request.UserInfo->HalvexId; }

    void Start(const Guid& one, const Guid& other) {
        HostedGame& game = GameStarts::StartRanked(platform_, {one, other}, GameStarts::UsualSettings(2),
                                                   isFast_ ? GameStarts::FastMinutes : GameStarts::UsualMinutes);
        playing_[std::minmax(one, other)] = game.State().Id;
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
    const auto ranked = std::make_shared<Queue>(*this, false);
    const auto fast = std::make_shared<Queue>(*this, true);
    for (const auto& queue : {ranked, fast})
        Games.OnGameEnded.push_back([queue](const Game& game) { queue->OnEnded(game); });

    On(MatchMakingCalls::JoinQueue, [=](const Guid& account, const JoinQueueSignal& signal) {
        if (signal.GameRequestCount < 1 || signal.GameRequestCount > 5)
            throw std::runtime_error("One to five games can be wished for");
        ranked->Join(account, signal.GameRequestCount);
        return EmptySignal();
    });
    On(MatchMakingCalls::CancelMatchMaking, [=](const Guid& account, const CancelMatchMakingSignal&) {
        ranked->Leave(account);
        return EmptySignal();
    });
    On(MatchMakingCalls::FastQueue, [=](const Guid& account, const BoolSignal& isIn) {
        isIn.Value ? fast->Join(account, 1) : fast->Leave(account);
        return EmptySignal();
    });
    On(MatchMakingCalls::MatchMakingRequestInfo, [=](const Guid& account, const StringSignal&) {
        return MatchMakingRequestInfoSignal(ranked->RequestOf(account), fast->RequestOf(account));
    });
}

}  // namespace ulvar
