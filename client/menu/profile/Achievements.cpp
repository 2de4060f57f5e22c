/*
 * Builds the list of achievements from translated terms, faction profiles and scenario titles,
 * once for each language, and hands out references to the stored list. The order in
 * MakeAchievements() matters beyond display: AchievementsManager counts in the same order and
 * opens an achievement by its position. A key that isn't in the list gets a title derived from the
 * key itself.
 */
#include "client/menu/profile/Achievements.h"

#include "client/core/Texts.h"
#include "client/elements/Factions.h"
#include "client/elements/ScenarioSigns.h"

#include <QRegularExpression>
#include <algorithm>

namespace ulvar {

namespace {

Achievement Single(const std::string& key, const char* sign) {
    const QString term = "Achievements/" + QString::fromStdString(key);
    return {.Key = key, .Title = Translate(term + "Title"), .Text = Translate(term + "Description"), .Sign = sign};
}

Achievement OfFaction(Faction faction) {
    const FactionProfile& profile = ProfileOf(faction);
    return {.Key = NameOf(faction),
            .Title = profile.Name,
            .Text = Translate("Achievements/FactionDescription").arg(profile.Name),
            .Sign = profile.Sign};
}

// MakeAchievements() passes each scenario twice. The "Avatar" before the name keeps the two keys
// apart, while both carry the same scenario number and so lead to the same rewards.
Achievement OfScenario(int scenario, bool isPortrait) {
    const std::string name = NameOf(static_cast<ChallengeType>(scenario));
    const QString title = Translate(QString("Scenarios/Scenario%1Title").arg(scenario));
    return {.Key = isPortrait ? "Avatar" + name : name,
            .Title = isPortrait ? Translate("Achievements/PortraitTitle").arg(title) : title,
            .Text = Translate(isPortrait ? "Achievements/PortraitDescription" : "Achievements/ScenarioDescription"),
            .Sign = SignOfScenario(scenario),
            .Scenario = scenario,
            .IsPortrait = isPortrait};
}

std::vector<Achievement> MakeAchievements() {
    std::vector<Achievement> all{Single("Noob", "check"), Single("DavidGoliath", "computer"),
                                 Single("Champion", "trophy")};
    const auto addScenarios = [&all](bool arePortraits) {
        for (int scenario = +ChallengeType::TheSpiceMustFlow; scenario <= +ChallengeType::WaterWorld; scenario++)
            all.push_back(OfScenario(scenario, arePortraits));
    };
    for (int faction = 0; faction < +Faction::COUNT; faction++) all.push_back(OfFaction(static_cast<Faction>(faction)));
    all.push_back(Single("AvatarCollector", "person"));
    addScenarios(false);
    all.push_back(Single("Unstoppable", "upgrade"));
    addScenarios(true);
    return all;
}

}  // namespace

const std::vector<Achievement>& Achievements() {
    static std::map<QString, std::vector<Achievement>> known;
    // The first request in a language creates an empty list here, which is then filled. A map
    // doesn't move its entries, so references handed out earlier stay valid when another language
    // is added.
    std::vector<Achievement>& all = known[SpokenLanguage::Instance().Name()];
    if (all.empty()) all = MakeAchievements();
    return all;
}

QString TitleOfAchievement(const std::string& key) {
    const auto known = std::ranges::find(Achievements(), key, &Achievement::Key);
    if (known != Achievements().end()) return known->Title;
    // The last capital of a run belongs to the word after it: "WinABCGame" becomes "Win ABC Game".
    static const QRegularExpression innerCapitals("(\\B[A-Z]+?(?=[A-Z][^A-Z])|\\B[A-Z]+?(?=[^A-Z]))");
    return QString::fromStdString(key).replace(innerCapitals, " \\1");
}

}  // namespace ulvar
