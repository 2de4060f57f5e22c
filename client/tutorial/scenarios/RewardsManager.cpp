/*
 * Turns finished local games into statistics, derives rewards from them and keeps both in step
 * with the platform. ProcessGame counts a game on the device, queues it as pending, saves, and
 * then starts an upload. An upload is a chain of calls: pending games one by one, then
 * achievements, then avatar elements, then EndUpload. A download replaces the account's statistics
 * and then its rewards by the platform's. All of this shares results_, which is saved after each
 * change, so pending items outlast the program's run and an offline spell.
 */
#include "client/tutorial/scenarios/RewardsManager.h"

#include "client/core/Db.h"
#include "client/core/ParameterHolder.h"
#include "client/ports/identity/People.h"
#include "client/ports/online/Calls.h"
#include "client/ports/online/PushedMessages.h"
#include "client/tutorial/scenarios/Scenarios.h"

#include <algorithm>

namespace ulvar {

namespace {

// Count keeps the higher score, so a failed try gives way to a real one: after -32768, a success
// with 120 points makes the high score 120.
constexpr int ScoreOfFailedScenario = -32768;

// Matches records of the signed-in account and those without one. The account is looked up once,
// when the object is made, so make a new one for each search and don't keep it across a sign-in.
struct IsOfAccount {
    Guid Own = OwnId();
    bool operator()(const auto& record) const { return record.Account.IsEmpty() || record.Account == Own; }
};

/// The computer's level: the highest one whose name is part of the computer's name.
int LevelOf(const QString& computer) {
    // The loop doesn't stop at a match, so a later name wins over an earlier one. This matters
    // when one name is contained in another. A computer with no known name gets level 0.
    int level = 0;
    for (int i = 0; i < ParameterHolder::AINames.size(); ++i)
        if (computer.contains(ParameterHolder::AINames[i])) level = i;
    return level;
}

/// The result of a finished local game, for the statistics. Nothing unless the game was a scenario, or one player
/// against computers of one kind.
std::optional<InsertLocalAiStatisticsSignal> ResultOf(const Game& game, bool scenarioSuccess) {
    if (game.MetaGameInfos.GameType != GameType::Local) return {};
    const Player* person = nullptr;
    const Player* computer = nullptr;
    int best = 0;
    bool areAlike = true;
    InsertLocalAiStatisticsSignal result;
    for (const auto& [id, player] : game.Players) {
        // A player who has given up has no result, and is no computer that others have beaten.
        if (player.DroppedOut) continue;
        if (!player.IsAI) {
            if (!person) person = &player;
            continue;
        }
        // Each computer is compared with the one before it, and a single difference makes this
        // false for good.
        areAlike = areAlike && (!computer || computer->Name == player.Name);
        // The first computer's score is taken as it is, not compared with the initial 0. Otherwise
        // a lone computer with -3 points would count as having 0.
        best = computer ? std::max(best, player.ScoreDetail.TotalScore) : player.ScoreDetail.TotalScore;
        computer = &player;
        ++result.AiCount;
    }
    if (!person) return {};
    result.Scenario = +game.CurrentChallenge;
    result.Score = person->ScoreDetail.TotalScore;

    // A scenario is judged by scenarioSuccess, and its level is the number of stars. The checks
    // below, on who took part, don't apply to it.
    if (game.CurrentChallenge != ChallengeType::NONE) {
        result.AiLevel = game.CurrentChallengeStars;
        result.Won = scenarioSuccess;
        if (!scenarioSuccess) result.Score = ScoreOfFailedScenario;
        return result;
    }
    // Players holds those who dropped out as well, but AiCount doesn't. One person and two
    // computers give 3 == 2 + 1; with a second person, or someone who gave up, it is 4 against 3
    // and the game isn't counted.
    const bool isAlone = static_cast<int>(game.Players.size()) == result.AiCount + 1;
    if (!isAlone || !computer || !areAlike) return {};
    result.AiLevel = LevelOf(QString::fromStdString(computer->Name));
    // A tie with the best computer counts as a win: 100 against 100 is won, 99 against 100 is not.
    result.Won = result.Score >= best;
    return result;
}

bool Has(const std::vector<Reward>& rewards, int type, const std::string& id) {
    return std::ranges::any_of(rewards, [&, isOfAccount = IsOfAccount()](const Reward& reward) {
        return isOfAccount(reward) && reward.Type == type && reward.Id == id;
    });
}

// Avatar elements pass through here without any announcement.
void Announce(const Reward& reward) {
    if (reward.Type == Reward::Achievement) ports::AchievementsManager::Instance().UnlockAchievement(reward.Id);
}

/// Replaces the present account's records by those that the platform knows. Other accounts keep theirs.
template <typename Record>
void Replace(std::vector<Record>& records, std::vector<Record> known) {
    // Records without an account match too, so they are dropped along with the present account's.
    std::erase_if(records, IsOfAccount());
    for (Record& record : known) records.push_back(std::move(record));
}

}  // namespace

RewardsManager::RewardsManager(const QString& folder) : results_(folder) {
    // Statistics and HasEarned depend on who is signed in, so their answers change at sign-out
    // though no record does.
    ports::LPManager::Instance().AddListener<ports::SignedOut>(this, [this](const auto&) { Q_EMIT changed(); });
}

std::vector<LocalAiStatistics> RewardsManager::Statistics() const {
    std::vector<LocalAiStatistics> statistics;
    // Copying into the base type drops the Account member, which callers don't need.
    std::ranges::copy_if(results_.Statistics, std::back_inserter(statistics), IsOfAccount());
    return statistics;
}

// Results on this device

void RewardsManager::ProcessGame(const GamePtr& game, bool scenarioSuccess) {
    // The end of a game can be shown more than once.
    if (Contains(counted_, game->Id)) return;
    const std::optional<InsertLocalAiStatisticsSignal> result = ResultOf(*game, scenarioSuccess);
    if (!result) return;
    // Noted only once there is a result, so a call that yields none doesn't block a later one for
    // the same game. The list lives in memory and starts empty with each run.
    counted_.push_back(game->Id);

    // Counting comes first because UpdateRewards reads the statistics. The game is queued and
    // saved before Upload, so that it isn't lost if the program ends before the platform has
    // answered.
    Count(*result);
    PendingGame pending;
    // Fills just the part that PendingGame shares with the signal. Account is set separately
    // below.
    static_cast<InsertLocalAiStatisticsSignal&>(pending) = *result;
    pending.Account = OwnId();
    results_.PendingGames.push_back(std::move(pending));
    results_.Save();
    UpdateRewards();
    Q_EMIT changed();
    Upload();
}

void RewardsManager::Count(const InsertLocalAiStatisticsSignal& game) {
    // One record stands for one combination of level, number of computers and scenario.
    const auto isSame = [&, isOfAccount = IsOfAccount()](const CountedGames& record) {
        return isOfAccount(record) && record.AiLevel == game.AiLevel && record.AiCount == game.AiCount &&
               record.Scenario == game.Scenario;
    };
    const auto found = std::ranges::find_if(results_.Statistics, isSame);
    if (found == results_.Statistics.end()) {
        results_.Statistics.push_back({{.AiLevel = game.AiLevel,
                                        .AiCount = game.AiCount,
                                        .Scenario = game.Scenario,
                                        .Won = game.Won ? 1 : 0,
                                        .Highscore = game.Score},
                                       OwnId()});
        return;
    }
    found->Won += game.Won ? 1 : 0;
    // Lost games raise the high score as well: a win with 90 points and then a loss with 110 give
    // Won 1 and Highscore 110.
    found->Highscore = std::max(found->Highscore, game.Score);
}

// Works out the rewards anew from the statistics each time, which may be repeated freely because
// Unlock skips what the account has. Wins in two records of a scenario give its portrait, wins in
// four its full achievement; repeated wins in one record count once. With records won 5, 1 and 0
// times, levelsWon is 2: the portrait is given, but the scenario isn't mastered.
void RewardsManager::UpdateRewards() {
    using enum Reward::Kind;
    std::size_t portraits = 0;
    std::size_t mastered = 0;
    const auto& scenarios = Scenarios::All();
    const std::vector<LocalAiStatistics> statistics = Statistics();
    for (const Scenario& scenario : scenarios) {
        const auto levelsWon = std::ranges::count_if(statistics, [&](const LocalAiStatistics& record) {
            return record.Scenario == +scenario.Challenge && record.Won > 0;
        });
        const std::string name = NameOf(scenario.Challenge);
        if (levelsWon >= 2) {
            Unlock(Achievement, "Avatar" + name);
            Unlock(AvatarElement, Scenarios::Portrait(scenario.Challenge));
            ++portraits;
        }
        if (levelsWon >= 4) {
            Unlock(Achievement, name);
            ++mastered;
        }
    }
    // With no scenarios both comparisons below would be 0 == 0 and would give away the collector's
    // rewards.
    if (scenarios.empty()) return;
    if (portraits == scenarios.size()) {
        Unlock(Achievement, "AvatarCollector");
        Unlock(AvatarElement, "frames/ulvar_scenarios");
    }
    if (mastered == scenarios.size()) {
        Unlock(Achievement, "Unstoppable");
        Unlock(AvatarElement, "corners/ulvar_scenarios");
        Unlock(AvatarElement, "badge/ulvar_scenarios");
    }
}

void RewardsManager::Unlock(int type, const std::string& id) {
    if (Has(results_.Rewards, type, id)) return;
    const Reward reward{type, id, OwnId()};
    results_.Rewards.push_back(reward);
    // The reward may be pending already: a download can take it out of Rewards while it still
    // waits for upload. This check keeps it from being queued twice.
    if (!Has(results_.PendingRewards, type, id)) results_.PendingRewards.push_back(reward);
    results_.Save();
    Announce(reward);
}

bool RewardsManager::HasEarned(Reward::Kind kind, const std::string& id) const {
    // Pending rewards count too, because a download replaces Rewards by the platform's list, which
    // may not contain them yet.
    return Has(results_.Rewards, kind, id) || Has(results_.PendingRewards, kind, id);
}

// Results on the platform. Only one upload runs at a time, because a game that is sent twice counts twice

void RewardsManager::Init() {
    Download();
    Upload();
}

void RewardsManager::Upload() {
    // This check stands before the flag is set. The other way round, an offline call would leave
    // isUploading_ on and block later uploads.
    if (!ports::Platform::Instance().IsOnline()) return;
    // Sets the flag and tests its old value in one step. A call during an upload merely leaves a
    // wish in uploadsAgain_, and several such calls lead to one further run.
    if (std::exchange(isUploading_, true)) {
        uploadsAgain_ = true;
        return;
    }
    // The achievements that the platform knows are loaded first, so that only those of this upload are shown as news.
    ports::AchievementsManager::Instance().LoadOwn().Always(this, [this] { UploadNextGame(0); });
}

// Sends the first pending game of this account at or after the index, then calls itself from the
// reply. So one game is under way at a time, and the rewards follow when no game is left.
void RewardsManager::UploadNextGame(std::size_t next) {
    std::vector<PendingGame>& games = results_.PendingGames;
    while (next < games.size() && !IsOfAccount()(games[next])) ++next;
    if (next >= games.size()) return UploadRewards(Reward::Achievement);

    ports::Platform::Instance()
        .Call(GameCalls::InsertLocalAiStatistics, games[next])
        .Done(this,
              [this, next] {
                  // The index still fits when the reply comes, since new games are only added at
                  // the end. After the erasure the same index holds the next game: from A, B, C
                  // with next 0, the list becomes B, C and B is sent.
                  results_.PendingGames.erase(results_.PendingGames.begin() + static_cast<std::ptrdiff_t>(next));
                  // Saved before anything else, so that a game the platform has counted isn't sent
                  // again after a restart.
                  results_.Save();
                  Download();
                  UploadNextGame(next);
              })
        .Fail(this, [this, next](const EmptySignal& reply) {
            Db::LogWarning("A result is not counted yet: " + reply.Error.value_or(""), this);
            // The failed game stays in the list and is passed over for now; a later Upload starts
            // again at 0 and retries it.
            UploadNextGame(next + 1);
        });
}

// Sends the account's pending rewards of one type in a single call. It runs for achievements
// first, and then through goOn for avatar elements.
void RewardsManager::UploadRewards(int type) {
    std::vector<Reward> sent;
    ListSignal<Text> ids;
    ids.Values.emplace();
    for (const Reward& reward : results_.PendingRewards) {
        if (reward.Type != type || !IsOfAccount()(reward)) continue;
        sent.push_back(reward);
        ids.Values->push_back(reward.Id);
    }
    const auto goOn = [this, type] {
        type == Reward::Achievement ? UploadRewards(Reward::AvatarElement) : EndUpload();
    };
    // With nothing to send the chain still has to go on, or EndUpload would not be reached and
    // isUploading_ would stay set.
    if (sent.empty()) return goOn();

    const auto& call = type == Reward::Achievement ? GameCalls::UnlockAchievements : SocialCalls::UnlockAvatarElements;
    ports::Platform::Instance()
        .Call(call, ids)
        .Done(this,
              [this, sent] {
                  // Removes exactly what was sent, compared by type, id and account. Rewards
                  // unlocked while the call was under way stay pending.
                  std::erase_if(results_.PendingRewards, [&](const Reward& reward) { return Contains(sent, reward); });
                  results_.Save();
                  // The rewards may have been earned in an earlier run of the program, so they are announced now.
                  for (const Reward& reward : sent) Announce(reward);
                  Download();
              })
        .Fail(this,
              [this](const EmptySignal& reply) {
                  // The rewards remain pending for a later upload. The chain goes on after a
                  // failure too, so the flag is cleared in the end.
                  Db::LogWarning("Rewards are not known yet: " + reply.Error.value_or(""), this);
              })
        .Always(this, goOn);
}

void RewardsManager::EndUpload() {
    // Cleared before Upload is called, which would otherwise take itself for a second call and
    // only set uploadsAgain_ again.
    isUploading_ = false;
    if (std::exchange(uploadsAgain_, false)) Upload();
}

// Loads the statistics, and then the rewards whether or not that worked.
void RewardsManager::Download() {
    if (!ports::Platform::Instance().IsOnline()) return;
    ports::Platform::Instance()
        .Call(GameCalls::LocalAiStatistics, {OwnId(), ParameterHolder::Prefix.toStdString()})
        .Done(this,
              [this](const LocalAiStatisticsReplySignal& reply) {
                  std::vector<CountedGames> known;
                  for (const LocalAiStatistics& games :
                       reply.LocalAiStatistics.value_or(std::vector<LocalAiStatistics>()))
                      known.push_back({games, OwnId()});
                  Replace(results_.Statistics, std::move(known));
                  // Has to follow Replace, because it judges the statistics just received. Wins
                  // that only the platform knew of can unlock rewards here.
                  UpdateRewards();
                  results_.Save();
                  Q_EMIT changed();
              })
        .Fail(this,
              [this](const LocalAiStatisticsReplySignal& reply) {
                  Db::LogWarning("No statistics: " + reply.Error.value_or(""), this);
              })
        .Always(this, [this] { DownloadRewards(); });
}

// The two kinds of reward come from two calls, the second made in the reply to the first. Replace
// removes both kinds at once, so it waits until both lists are there; if either call fails, the
// rewards on the device stay as they are.
void RewardsManager::DownloadRewards() {
    const auto log = [this](const HalvexBaseSignal& reply) {
        Db::LogWarning("No rewards: " + reply.Error.value_or(""), this);
    };
    ports::Platform& platform = ports::Platform::Instance();
    platform.Call(GameCalls::Achievements, GuidSignal(OwnId()))
        .Fail(this, log)
        .Done(this, [this, log, &platform](const AchievementsInfoSignal& achievements) {
            platform.Call(SocialCalls::GetAvailableAvatarElements)
                .Fail(this, log)
                .Done(this, [this, achievements](const ListSignal<Text>& elements) {
                    std::vector<Reward> known;
                    if (achievements.AchievementInfo && achievements.AchievementInfo->TriggeredAchievements) {
                        for (const auto& [name, achievement] : *achievements.AchievementInfo->TriggeredAchievements)
                            if (achievement.Unlocked) known.push_back({Reward::Achievement, name, OwnId()});
                    }
                    // A reply without a list counts as an empty one, so the account's avatar
                    // elements are then cleared.
                    for (const Text& element : elements.Values.value_or(std::vector<Text>()))
                        known.push_back({Reward::AvatarElement, element.value_or(""), OwnId()});
                    Replace(results_.Rewards, std::move(known));
                    results_.Save();
                    Q_EMIT changed();
                });
        });
}

}  // namespace ulvar
