/*
 * Keeps the chosen scenario and level and works out what the page shows. Stars come from two
 * sources, the preferences and the statistics of won games, and they limit the levels that can be
 * chosen. Nothing is chosen before the first `Open`, so most getters allow for a null scenario.
 * Choices go through `select` and `setLevel`, which write them to the preferences. `play` passes
 * on the seats alone.
 */
#include "client/tutorial/scenarios/ScenariosManager.h"

#include "client/core/Preferences.h"
#include "client/core/Texts.h"
#include "client/elements/PlayerNames.h"
#include "client/elements/ScenarioSigns.h"
#include "client/ports/identity/People.h"
#include "client/ports/online/Platform.h"
#include "client/ports/online/PushedMessages.h"
#include "rules/content/NewGame.h"

#include <algorithm>

namespace ulvar {

namespace {

// The key contains the challenge's number, such as "Scenario3Stars" for number 3. Stars already
// stored are found only as long as this form and the numbers stay the same.
QString StarsKey(ChallengeType challenge) { return QString("Scenario%1Stars").arg(+challenge); }

}  // namespace

ScenariosManager::ScenariosManager(const RewardsManager& results) : results_(results) {
    // New wins are stored before the signal goes out, so the page reads the new stars and level.
    connect(&results, &RewardsManager::changed, this, [this] {
        KeepStars();
        Q_EMIT changed();
    });
    // The platform remembers the stars of the account that has signed out. The next account has its own.
    ports::LPManager::Instance().AddListener<ports::SignedOut>(this, [this](const auto&) {
        // The chosen level stays as it is for now. The next `Open` limits it again by the stars
        // that are left.
        for (const Scenario& scenario : Scenarios::All()) Prefs().DeleteKey(StarsKey(scenario.Challenge));
        Q_EMIT changed();
    });
}

void ScenariosManager::Open() {
    // If new stars are found for the chosen scenario, this also moves its level on. On the first
    // visit nothing is chosen yet, and the stored challenge number is turned into a place in the
    // list: number 3 becomes place 2.
    KeepStars();
    ports::RewardsManager::Instance().Init();
    // The line may have been missing when the program started. Nobody has to sign in for this page.
    if (!ports::Platform::Instance().IsOnline() && !OwnId().IsEmpty()) ports::MenuScreenManager::Instance().SignIn();
    // The chosen scenario stays. Its level may be lower, because another account may have signed in.
    Chosen() ? setLevel(level_) : select(Prefs().GetInt(pref::Scenario, 1) - 1);
}

const Scenario* ScenariosManager::Chosen() const {
    const auto& all = Scenarios::All();
    // One test covers both the start value -1 and an empty list. The pointer leads into the list
    // itself, so `KeepStars` can compare addresses.
    return selected_ < 0 || selected_ >= std::ssize(all) ? nullptr : &all[static_cast<std::size_t>(selected_)];
}

// What the player has reached

int ScenariosManager::StarsOf(ChallengeType challenge) const {
    // The stars are the highest level won, not a count of wins: a single win at level 3 gives
    // three stars. The stored value is the lower bound, and the result never exceeds 4.
    int stars = Prefs().GetInt(StarsKey(challenge), 0);
    for (const LocalAiStatistics& record : results_.Statistics())
        if (record.Scenario == +challenge && record.Won > 0) stars = std::max(stars, record.AiLevel);
    return std::min(stars, Scenarios::Levels + 1);
}

/// Keeps the stars in the preferences, so that a level stays open even if the statistics no longer contain its win. A
/// new star leads on to the next level.
void ScenariosManager::KeepStars() {
    for (const Scenario& scenario : Scenarios::All()) {
        const int stars = StarsOf(scenario.Challenge);
        // Stored stars are only ever raised here, so statistics with fewer wins don't close a
        // level.
        if (stars <= Prefs().GetInt(StarsKey(scenario.Challenge), 0)) continue;
        Prefs().SetInt(StarsKey(scenario.Challenge), stars);
        // Other scenarios get their stars without a change of the level on the page. With two
        // stars the level becomes 3; with four, `setLevel` limits 5 to 4.
        if (&scenario == Chosen()) setLevel(stars + 1);
    }
}

QList<ScenarioRow> ScenariosManager::Rows() const {
    QList<ScenarioRow> rows;
    // The order of the two flags counts: the achievement comes first, then the portrait.
    for (const Scenario& scenario : Scenarios::All())
        rows.push_back({Scenarios::Title(scenario.Challenge),
                        SignOfScenario(+scenario.Challenge),
                        StarsOf(scenario.Challenge),
                        {results_.HasEarned(Reward::Achievement, NameOf(scenario.Challenge)),
                         results_.HasEarned(Reward::AvatarElement, Scenarios::Portrait(scenario.Challenge))}});
    return rows;
}

QStringList ScenariosManager::BestScores() const {
    QStringList scores;
    const Scenario* scenario = Chosen();
    // There are three entries, and a fourth only while the fourth level is chosen. Without a
    // scenario the list stays empty.
    for (int level = 1; scenario && level <= std::max(Scenarios::Levels, level_); ++level) {
        std::optional<int> best;
        bool isWon = false;
        for (const LocalAiStatistics& record : results_.Statistics()) {
            if (record.Scenario != +scenario->Challenge || record.AiLevel != level) continue;
            isWon = isWon || record.Won > 0;
            // The first record sets the value whatever its score is, so no start value such as 0
            // can win over a lower score.
            best = std::max(best.value_or(record.Highscore), record.Highscore);
        }
        // `best` has a value whenever `isWon` is true, because the same record sets both.
        scores << (isWon ? QString::number(*best) : QString("–"));
    }
    return scores;
}

// The scenario

void ScenariosManager::select(int index) {
    // With an empty list the upper limit below would be -1, and `std::clamp` is undefined if the
    // upper limit is less than the lower one.
    if (Scenarios::All().empty()) return;
    selected_ = std::clamp(index, 0, static_cast<int>(Scenarios::All().size()) - 1);
    // Stores the challenge's number rather than its place in the list. `Open` subtracts 1 to get
    // the place back.
    Prefs().SetInt(pref::Scenario, +Chosen()->Challenge);
    // Starts at the hardest open level: no stars lead to level 1, two stars to level 3.
    setLevel(StarsOf(Chosen()->Challenge) + 1);
}

int ScenariosManager::Players() const {
    const Scenario* scenario = Chosen();
    return scenario ? GameLogicController::NumberOfPlayersInChallenge(scenario->Challenge) : 0;
}

// The person at this device is one of the players and isn't counted.
QString ScenariosManager::Opponents() const { return TranslateCounted("Scenarios/Opponents", Players() - 1); }

QList<int> ScenariosManager::Planets() const {
    const Scenario* scenario = Chosen();
    return scenario ? PlanetsOf(scenario->Challenge) : QList<int>();
}

QList<int> ScenariosManager::PlanetsOf(ChallengeType challenge) const {
    QList<int> planets;
    // Looks the scenario up by its challenge, so it needn't be the chosen one. An unknown
    // challenge gives an empty list.
    if (const Scenario* scenario = Scenarios::Find(challenge))
        for (const PlanetType kind : scenario->Planets) planets.push_back(+kind);
    return planets;
}

QString ScenariosManager::Picture() const {
    const Scenario* scenario = Chosen();
    return scenario ? PictureOfScenario(+scenario->Challenge) : QString();
}

QStringList ScenariosManager::Description() const {
    const Scenario* scenario = Chosen();
    if (!scenario) return {};
    // Each line becomes a paragraph of its own, and blank lines between them are dropped.
    return Scenarios::Description(scenario->Challenge, level_).split('\n', Qt::SkipEmptyParts);
}

// With one star, level 1 can be raised to 2, but level 2 can't be raised, because it hasn't been
// won. Level 3 can't be raised here in any case.
bool ScenariosManager::CanIncrease() const { return level_ < Scenarios::Levels && Chosen() && !IsNextLocked(); }

bool ScenariosManager::IsNextLocked() const {
    const Scenario* scenario = Chosen();
    return scenario && level_ <= Scenarios::Levels && level_ > StarsOf(scenario->Challenge);
}

void ScenariosManager::setLevel(int level) {
    // The highest open level is one above the stars. One star allows level 2; three and four stars
    // both allow level 4, as the stars are cut to 3 before 1 is added.
    const Scenario* scenario = Chosen();
    if (!scenario) return;
    // A level opens when the level before it has been won.
    level_ = std::clamp(level, 1, std::min(StarsOf(scenario->Challenge), Scenarios::Levels) + 1);
    // Despite its name, this preference holds the chosen level, not the stars won.
    Prefs().SetInt(pref::ScenarioStars, level_);
    Q_EMIT changed();
}

void ScenariosManager::play() {
    if (!Chosen()) return;
    const QString computer = NameOfComputer(Scenarios::ComputerLevel(level_));
    std::vector<MenuPlayer> seats{{Prefs().GetString(pref::ProfileName, Translate("Game/Local Player")), false}};
    // The first seat is the person's. The new ones are all filled with the same computer, so three
    // players mean one person and two computers.
    seats.resize(static_cast<std::size_t>(Players()), {computer, true});
    ports::MenuScreenManager::Instance().StartLocalPlay(seats, true);
}

void ScenariosManager::showRewards(int index) {
    // Set before the panel opens, so that it has its scenario from the start.
    explained_ = index;
    Q_EMIT changed();
    rewardsTweener_.Enter();
}

void ScenariosManager::back() { ports::MenuScreenManager::Instance().GoToTab(MenuTab::NewGame3); }

}  // namespace ulvar
