/*
 * Lists the scenarios with the planets of each, and makes their titles, portraits and
 * descriptions. All holds the one table that Find searches, while the texts are looked up under
 * keys that Term builds from the scenario's number. Description joins those texts with the aims
 * that the game's rules give for a level.
 */
#include "client/tutorial/scenarios/Scenarios.h"

#include "client/core/Texts.h"
#include "client/elements/ScenarioSigns.h"
#include "rules/actions/FinalScoring.h"

#include <algorithm>

namespace ulvar {

namespace {

// For a challenge with the value 3 and "Title" this gives "Scenarios/Scenario3Title".
QString Term(ChallengeType challenge, const char* what) {
    return QString("Scenarios/Scenario%1%2").arg(+challenge).arg(what);
}

// QString::arg fills the lowest marker it finds, so a text with only %2 would have that one filled
// by the number. Hence the test for %1.
QString WithNumber(const QString& text, int number) { return text.contains("%1") ? text.arg(number) : text; }

}  // namespace

const std::vector<Scenario>& Scenarios::All() {
    using enum ChallengeType;
    using enum PlanetType;
    static const std::vector<Scenario> all{
        {TheSpiceMustFlow, {Desert, Desert, Vessa, Oxide, Desert}},
        {Fahrenheit451, {Volcanic, Oxide, Volcanic, Desert, Titanium}},
        {FinalFrontier, {Vessa, Transdim, Vessa, Terra, Vessa}},
        {PropertyTax, {Terra, Swamp, Oxide, Titanium, Ice}},
        {PlanetKiller, {Titanium, Lost, Volcanic, Lost}},
        {TheHitchhikersGuideToTerraforming, {Swamp, Terra, Desert, Ice, Vessa, Volcanic, Titanium}},
        {RingWorld, {Ice, Terra, Volcanic, Transdim, Vessa, Oxide, Desert, Titanium, Swamp}},
        {AllHailTheBugKing, {Swamp, Swamp, Transdim, Swamp}},
        {SquidProQuo, {Ice, Terra, Ice, Terra}},
        {CrimsonPlague, {Oxide, Oxide, Titanium, Oxide, Volcanic}},
        {Reravadude, {Vessa, Vessa, Terra, Vessa, Vessa}},
        {MorePower, {Transdim, Volcanic, Transdim, Desert}},
        {TheDroidAwakens, {Titanium, Ice, Titanium, Oxide, Titanium}},
        {WaterWorld, {Terra, Terra, Terra, Ice, Terra}},
    };
    return all;
}

const Scenario* Scenarios::Find(ChallengeType challenge) {
    const auto found = std::ranges::find(All(), challenge, &Scenario::Challenge);
    // The pointer leads into the static table, so it stays valid and the caller doesn't own it. A
    // challenge that isn't listed gives null.
    return found == All().end() ? nullptr : &*found;
}

// Turns levels counted from 1 into levels counted from 0: 3 becomes 2, and 0 or less becomes 0.
int Scenarios::ComputerLevel(int level) { return std::clamp(level, 1, Levels) - 1; }

QString Scenarios::Title(ChallengeType challenge) { return Translate(Term(challenge, "Title")); }

std::string Scenarios::Portrait(ChallengeType challenge) {
    // The challenge with the value 1 gets PortraitOfFirstScenario itself, and later ones the
    // numbers after it.
    return "avatars/ulvar_" + std::to_string(PortraitOfFirstScenario + +challenge - 1);
}

QString Scenarios::Description(ChallengeType challenge, int level) {
    std::vector<GameLogicController::ChallengeAim> aims = GameLogicController::AimsOfChallenge(challenge, level);
    const bool hasAim = !aims.empty();
    // A default aim stands in when there is none, because front() and back() need an element.
    // hasAim keeps the real answer for the last line of the text.
    if (!hasAim) aims.emplace_back();
    const QString text = WithNumber(Translate(Term(challenge, "Description")), aims.front().Number);
    const bool isFourth = level == 4;
    const QString addition = Term(challenge, isFourth ? "Description4Stars" : "Description1To3Stars");
    QString more;
    // The description takes the first aim's number and the addition the last one's; with a single
    // aim both are the same.
    if (HasText(addition)) more = WithNumber(Translate(addition), aims.back().Number);
    // The text of this scenario says itself that only the score counts.
    if (challenge == ChallengeType::Reravadude) return QString(text).replace("%2", more).trimmed();

    const QString score = Translate(hasAim ? "Scenarios/HighestScoreAppendix" : "Scenarios/HighestScore");
    return (more.isEmpty() ? text : text + " " + more) + "\n" + score;
}

}  // namespace ulvar
