#include "client/tutorial/scenarios/Scenarios.h"

#include "client/core/Texts.h"
#include "client/elements/ScenarioSigns.h"

#include <algorithm>
#include <array>

namespace ulvar {

namespace {

QString Term(ChallengeType challenge, const char* what) {
    return QString("Scenarios/Scenario%1%2").arg(+challenge).arg(what);
}

/// The numbers that a description names: the aim, and what the fourth level adds. Nothing stands for no number.
struct Aim {
    std::optional<int> Number;
    std::optional<int> Addition;
};

Aim AimOf(ChallengeType challenge, int level) {
    const auto atFourth = [level](int number) { return level == 4 ? std::optional(number) : std::nullopt; };
    const auto byLevel = [level](std::array<int, 4> numbers) {
        return numbers[static_cast<std::size_t>(std::clamp(level, 1, 4) - 1)];
    };
    switch (challenge) {
    case ChallengeType::TheSpiceMustFlow: return {10, atFourth(3)};
    case ChallengeType::Fahrenheit451: return {6, atFourth(4)};
    case ChallengeType::FinalFrontier: return {byLevel({8, 8, 9, 11}), {}};
    case ChallengeType::PropertyTax: return {byLevel({16, 20, 21, 25}), {}};
    case ChallengeType::PlanetKiller: return {{}, atFourth(3)};
    case ChallengeType::TheHitchhikersGuideToTerraforming:
    case ChallengeType::SquidProQuo: return {byLevel({8, 9, 9, 9}), atFourth(2)};
    case ChallengeType::RingWorld: return {level + 2, atFourth(6)};
    case ChallengeType::AllHailTheBugKing:
    case ChallengeType::CrimsonPlague: return {15, atFourth(0)};
    case ChallengeType::MorePower: return {byLevel({7, 7, 7, 11}), {}};
    case ChallengeType::TheDroidAwakens: return {byLevel({2, 3, 3, 3}), {}};
    case ChallengeType::WaterWorld: return {8, atFourth(0)};
    default: return {};
    }
}

QString WithNumber(const QString& text, std::optional<int> number) {
    return number && text.contains("%1") ? text.arg(*number) : text;
}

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
    return found == All().end() ? nullptr : &*found;
}

int Scenarios::ComputerLevel(int level) {
    constexpr std::array levels{0, 1, 2, 3};
    return levels[static_cast<std::size_t>(std::clamp(level, 1, Levels + 1) - 1)];
}

QString Scenarios::Title(ChallengeType challenge) { return Translate(Term(challenge, "Title")); }

std::string Scenarios::Portrait(ChallengeType challenge) {
    return "avatars/ulvar_" + std::to_string(PortraitOfFirstScenario + +challenge - 1);
}

QString Scenarios::Description(ChallengeType challenge, int level) {
    const Aim aim = AimOf(challenge, level);
    const QString text = WithNumber(Translate(Term(challenge, "Description")), aim.Number);
    const bool isFourth = level == 4;
    const QString addition = Term(challenge, isFourth ? "Description4Stars" : "Description1To3Stars");
    QString more;
    if (HasText(addition)) more = WithNumber(Translate(addition), isFourth ? aim.Addition : aim.Number);
    // This one says by itself that only the score counts.
    if (challenge == ChallengeType::Reravadude) return QString(text).replace("%2", more).trimmed();

    const bool hasAim = aim.Number || aim.Addition;
    const QString score = Translate(hasAim ? "Scenarios/HighestScoreAppendix" : "Scenarios/HighestScore");
    return (more.isEmpty() ? text : text + " " + more) + "\n" + score;
}

}  // namespace ulvar
