/*
 * Keeps the shown player's results and asks the platform for them when the profile is shown or its
 * Profile tab opens. Load first lists a placeholder for each game that profiles show, then sends
 * one request per game and one for the table of computers. The answers fill these in, in whatever
 * order they come. The getters only read this state, so the page can draw at once. A failed
 * request sets one common flag and leaves the results as they are.
 */
#include "client/menu/profile/StatisticsManager.h"

#include "client/core/ParameterHolder.h"
#include "client/core/Texts.h"
#include "client/ports/online/Calls.h"

#include <algorithm>

namespace ulvar {

namespace {

constexpr int MostComputers = 3;
/// The platform has results for this game, but profiles don't show them.
const QString HiddenGame = QStringLiteral("vob");

bool IsThisGame(const GameResults& results) { return results.Game == ParameterHolder::Prefix; }

QString TitleOf(const QString& game) {
    const QString term = "Products/" + game;
    return Translate(HasText(term) ? term : "Profile/OtherGame");
}

/// The results against computers, level by level. Scenarios don't count.
QList<ComputerResults> TableOf(const std::vector<LocalAiStatistics>& all) {
    // The list is flat, with three cells for each level: the cell for level 2 and three computers
    // is at 2 * 3 + 3 - 1 = 8. A combination without games gets an empty cell, or all later ones
    // would move up.
    QList<ComputerResults> table;
    for (int level = 0; level < ParameterHolder::AIDifficulties.size(); level++) {
        for (int computers = 1; computers <= MostComputers; computers++) {
            const auto found = std::ranges::find(all, LocalAiStatistics{.AiLevel = level, .AiCount = computers});
            if (found == all.end() || found->Games <= 0) {
                table += ComputerResults();
                continue;
            }
            // The check above keeps the divisor from being zero. The division drops the fraction:
            // 2 won of 3 games give 200 / 3 = 66.
            table += ComputerResults{.Games = found->Games,
                                     .Won = found->Won,
                                     .Share = found->Won * 100 / found->Games,
                                     .BestScore = found->Highscore};
        }
    }
    return table;
}

}  // namespace

GameResults GameResults::From(const IGameStatistics& told) {
    return {.IsKnown = true,
            .Rating = told.CurrentELOScore,
            .BestRating = told.HighestELOScore,
            .Ranked = {told.PlayedMatches, told.WonMatches, told.LostMatches},
            .Casual = {told.PlayedFriendlyMatches, told.WonFriendlyMatches, told.LostFriendlyMatches}};
}

// TableOf({}) gives a full table of empty cells, so the page has its rows before the first answer.
StatisticsManager::StatisticsManager(ProfileManager& profile) : profile_(profile), computers_(TableOf({})) {
    connect(&profile, &ProfileManager::shown, this, &StatisticsManager::Load);
    connect(&profile, &ProfileManager::tabOpened, this, [this](int tab) {
        if (tab == static_cast<int>(ProfileManager::Tab::Profile)) Load();
    });
}

GameResults StatisticsManager::Results() const {
    const auto found = std::ranges::find_if(games_, IsThisGame);
    // The default has an empty Game, by which Plays() tells that the player hasn't played this
    // game.
    return found == games_.end() ? GameResults() : *found;
}

QList<GameResults> StatisticsManager::OtherGames() const {
    QList<GameResults> others = games_;
    others.removeIf(IsThisGame);
    // Titles are set only in this copy. LoadGame replaces whole entries and so needn't keep any.
    for (GameResults& game : others) game.Title = TitleOf(game.Game);
    return others;
}

QStringList StatisticsManager::Levels() {
    QStringList levels;
    for (const QString& level : ParameterHolder::AIDifficulties) levels += Translate("Matchmaking/" + level);
    return levels;
}

void StatisticsManager::Load() {
    // Drops the answers to earlier requests, which could otherwise put another player's results
    // here.
    BeginVisit();
    hasFailed_ = false;
    const HalvexAccountInfo& person = profile_.Profile();
    // Earlier results of the same player are shown until new ones have been loaded.
    if (std::exchange(whose_, person.HalvexId) != person.HalvexId) {
        games_.clear();
        computers_ = TableOf({});
    }
    for (const std::string& game : person.GetAllAvailableGamePrefixes()) {
        const QString name = QString::fromStdString(game);
        if (name == HiddenGame) continue;
        // The entry has to exist before LoadGame, whose answer is ignored if its game isn't
        // listed. When the same player is loaded again, the entry keeps its place and its old
        // values.
        if (std::ranges::find(games_, name, &GameResults::Game) == games_.end()) games_ += GameResults{.Game = name};
        LoadGame(game);
    }
    LoadComputers();
    Q_EMIT changed();
}

void StatisticsManager::LoadGame(const std::string& game) {
    StatisticsSignal whose;
    whose.UserId = whose_;
    whose.Game = game;
    whose.ConvertToBaseStatistics = game != ParameterHolder::Prefix.toStdString();
    ports::Platform::Instance()
        .Call(GameCalls::Statistics, whose)
        .Fail(this, [this] { Fail(); })
        .Done(this, [this, game](const StatisticsReplySignal& reply) {
            if (!reply.GameStatistics) return;
            // Looked up by name again, because entries added since the request may have moved the
            // list in memory.
            const auto results = std::ranges::find(games_, QString::fromStdString(game), &GameResults::Game);
            if (results == games_.end()) return;
            const auto countOf = [](const auto& names) { return names ? static_cast<int>(names->size()) : 0; };
            GameResults fresh = GameResults::From(*reply.GameStatistics);
            fresh.Game = results->Game;
            fresh.Earned = countOf(reply.UnlockedAchievements);
            fresh.ToEarn = countOf(reply.AllAchievements);
            *results = fresh;
            Q_EMIT changed();
        });
}

void StatisticsManager::LoadComputers() {
    ports::Platform::Instance()
        .Call(GameCalls::LocalAiStatistics, {whose_, ParameterHolder::Prefix.toStdString()})
        .Fail(this, [this] { Fail(); })
        .Done(this, [this](const LocalAiStatisticsReplySignal& reply) {
            // An answer without a list counts as no games and gives a table of empty cells.
            computers_ = TableOf(reply.LocalAiStatistics.value_or(std::vector<LocalAiStatistics>()));
            Q_EMIT changed();
        });
}

void StatisticsManager::Fail() {
    hasFailed_ = true;
    Q_EMIT changed();
}

}  // namespace ulvar
