/*
 * Turns the actions of the rules into lines of signs and numbers that QML can show. Describe walks
 * an action and its follow-ups, OwnLine translates a single action, and Join merges the resulting
 * lines where they still read well. The EffectOf functions start that walk for actions, tiles,
 * boosters, tokens and research levels, and then adjust the result. Effects looks things up by
 * number in lists made once from the rules, so it shows them as printed, while EffectOfTechTile
 * reads the lists of a given game.
 */
#include "client/elements/Effect.h"

#include "client/stage/SignImage.h"
#include "rules/content/GameComponentController.h"
#include "rules/economy/PlayerController.h"

namespace ulvar {

namespace {

using Parts = QList<EffectPart>;

/// The number as text. A 1 is left out, unless `always` is set. Negative numbers get a true minus sign.
QString NumberOf(int amount, bool always = false) {
    if (amount == 1 && !always) return {};
    return amount < 0 ? QStringLiteral("−%1").arg(-amount) : QString::number(amount);
}

Parts PartsOf(const ResourceList& resources, bool always = false) {
    Parts parts;
    for (const auto& [resource, amount] : resources) parts.push_back({SignOf(resource), NumberOf(amount, always)});
    return parts;
}

// Leaves When empty. Describe sets it afterwards, because the same action can be instant,
// triggered or a reward for passing.
EffectLine Line(Parts gain, Parts per = {}, Parts price = {}) {
    return {{}, std::move(gain), std::move(per), std::move(price)};
}

EffectLine Line(const QString& sign, int amount) { return Line({{sign, NumberOf(amount)}}); }

Parts Sign(const QString& sign) { return {{sign, {}}}; }

/// The sign for an action's subject. It is used after "for each", and for actions that a player may take as a reward.
QString SubjectOf(ActionType type) {
    // An action without a sign gives an empty text. OwnLine takes that as nothing to show.
    switch (type) {
    case ActionType::StepPlanet: return "terraform-step";
    case ActionType::BuildVessaMine: return "planet-vessa";
    case ActionType::BuildMine: return "mine";
    case ActionType::BuildSecondaryMine: return "mine-second";
    case ActionType::UpgradeToTradingStation: return "trading-station";
    case ActionType::UpgradeToResearchLab: return "research-lab";
    case ActionType::UpgradeToPlanetaryInstitute: return "planetary-institute";
    case ActionType::UpgradeToAcademy: return "academy";
    case ActionType::ColonizeNewType: return "planet-type";
    case ActionType::AdvanceResearch:
    case ActionType::UpgradeLowestResearch: return "research";
    case ActionType::GainFederationToken:
    case ActionType::RescoreFederation: return "federation-token";
    case ActionType::GainTechTile: return "tech-tile";
    case ActionType::PlaceLostPlanet: return "planet-lost";
    case ActionType::ConvertTransdim: return "planet-transdim";
    case ActionType::DestroyPlanet: return "destroy";
    case ActionType::SwapPlanetaryInstitute: return "swap";
    case ActionType::PlaceSpaceStation: return "space-station";
    case ActionType::DowngradeResearchLab: return "trading-station";
    case ActionType::PlaceVessaformerInVessaArea: return "vessaformer";
    default: return {};
    }
}

// T must be the class that belongs to the action's type, and must have a ResourceAndAmount.
// OwnLine ensures this by choosing T in the case for that type.
template <class T>
EffectLine GainPer(const ActionPtr& action, const QString& subject) {
    return Line(PartsOf({As<T>(action).ResourceAndAmount}), Sign(subject));
}

/// What the action itself does, without the actions that follow it. Empty when there is nothing to show.
EffectLine OwnLine(const ActionPtr& action) {
    switch (action->Type) {
    case ActionType::GainResource: return Line(PartsOf(As<GainResourceAction>(action).ResourcesAndAmounts));
    case ActionType::SpendResource:
        // Prices keep their 1, unlike gains: a price of one ore reads "ore 1", a gain of one ore
        // only "ore".
        return Line({}, {}, PartsOf(As<SpendResourceAction>(action).ResourcesAndAmounts, true));
    case ActionType::AddIncome: return Line(PartsOf(As<AddIncomeAction>(action).ResourcesAndAmounts));
    case ActionType::GainResourcePerStructure:
        return GainPer<GainResourcePerStructureAction>(
            action, SignOf(As<GainResourcePerStructureAction>(action).PerStructureType));
    case ActionType::GainResourcePerPlanetType: return GainPer<GainResourcePerPlanetTypeAction>(action, "planet-type");
    case ActionType::GainResourcePerSector: return GainPer<GainResourcePerSectorAction>(action, "sector");
    case ActionType::GainResourcePerVessaPlanet:
        return GainPer<GainResourcePerVessaPlanetAction>(action, "planet-vessa");
    case ActionType::GainResourcePerFederation:
        return GainPer<GainResourcePerFederationAction>(action, "federation-token");
    case ActionType::GainResourcePerSatellite: return GainPer<GainResourcePerSatelliteAction>(action, "satellite");
    case ActionType::MovePower: {
        const auto& move = As<MovePowerAction>(action);
        // The area that the power leaves is itself a resource, so the move can be written as a
        // price. What it pays for usually follows as another action, and Join puts that on the
        // same line.
        return Line({}, {}, PartsOf({{move.FromArea, move.Amount}}, true));
    }
    case ActionType::BuildMine: {
        const auto& build = As<BuildMineAction>(action);
        // Only one aspect is shown, and free steps come before the range. One free step gives the
        // bare sign, two give "2", and a range bonus of 3 gives "+3". A build with neither is a
        // plain mine.
        if (build.FreeSteps > 0) return Line("terraform-step", build.FreeSteps);
        if (build.RangeBonus > 0) return Line({{"range", '+' + QString::number(build.RangeBonus)}});
        return Line("mine", 1);
    }
    case ActionType::ChangeRange: return Line({{"range", '+' + QString::number(As<ChangeRangeAction>(action).Change)}});
    case ActionType::ChangeInstituteAcademyPowerLevel:
        // This number is the new level itself and not a difference, so it has no plus sign. The
        // same holds for the terraforming cost below.
        return Line("planetary-institute", As<ChangeInstituteAcademyPowerLevelAction>(action).NewLevel);
    case ActionType::ChangeTerraformingCost:
        return Line("terraform-step", As<ChangeTerraformingCostAction>(action).NewCost);
    default: {
        // Any other action is shown as its subject, once and without a number. Without a subject
        // the line stays empty, and Join drops it.
        const QString subject = SubjectOf(action->Type);
        return subject.isEmpty() ? EffectLine() : Line(subject, 1);
    }
    }
}

// Per and When don't count: without a gain or a price they have nothing to refer to.
bool IsEmpty(const EffectLine& line) { return line.Gain.isEmpty() && line.Price.isEmpty(); }

/// Adds the next line of an effect, and joins it with the last one where that can be understood.
void Join(Effect& effect, const EffectLine& next) {
    if (IsEmpty(next)) return;
    if (effect.isEmpty()) return effect.push_back(next);
    EffectLine& last = effect.back();
    // Lines that happen at different times are never merged. Only the last line is compared, so
    // the order in which actions are described decides what can be joined.
    if (last.When != next.When) return effect.push_back(next);
    if (last.Gain.isEmpty() && next.Price.isEmpty()) {  // the last line was only a price: this is what it buys
        last.Gain = next.Gain;
        last.Per = next.Per;
    } else if (last.Gain == next.Gain && last.Per.isEmpty() && next.Per.isEmpty() && last.Gain.size() == 1) {
        QString& number = last.Gain[0].Number;  // the same twice
        // A missing number stands for 1, so "qic" twice becomes "qic 2", and "ore 3" twice becomes
        // "ore 6". This case must come before the plain joining below, which would list the sign
        // twice.
        number = QString::number(2 * (number.isEmpty() ? 1 : number.toInt()));
    } else if (last.Gain == next.Gain && !last.Per.isEmpty() && !next.Per.isEmpty()) {  // for each of several things
        // Two points for each mine and two points for each trading station become one line: two
        // points, with both signs in Per. The gains must be equal, or the amounts would be mixed
        // up.
        last.Per += next.Per;
    } else if (last.Per.isEmpty() && next.Per.isEmpty() && next.Price.isEmpty()) {
        // Neither line depends on a count, so their gains can stand side by side: "ore 2" and
        // "credits 3" share a line. With a Per on either side, the other gain would seem to be
        // counted too.
        last.Gain += next.Gain;
    } else {
        effect.push_back(next);
    }
}

// Adds the lines of an action and, by recursion, of everything that follows it. A null action adds
// nothing, so callers can pass optional actions as they are. `when` is the sign for lines that
// have no time of their own.
void Describe(Effect& effect, const ActionPtr& action, const QString& when) {
    if (!action) return;
    if (action->Type == ActionType::AddTrigger) {
        const auto& added = As<AddTriggerAction>(action);
        const bool passing = added.Trigger == ActionType::Pass;
        // The triggered lines are collected apart, because Per has to be set before they meet the
        // lines of the effect. Otherwise Join could merge a triggered gain with the last line as
        // if it came only once.
        Effect inner;
        Describe(inner, added.ActionToAdd, passing ? "pass" : "trigger");
        for (EffectLine& line : inner) {
            // The trigger becomes the thing that is counted. Passing has a sign of its own in
            // When, so there Per keeps what the action itself counts, such as planet types.
            if (!passing) line.Per = Sign(SubjectOf(added.Trigger));
            Join(effect, line);
        }
    } else if (action->Type == ActionType::AddSpecialAction) {
        const auto& added = As<AddSpecialActionAction>(action);
        // An action that joins the exchange has an empty When, like a lasting effect. The others
        // are special actions, whatever `when` the caller gave.
        Describe(effect, added.ActionToAdd, added.AddToExchange ? "" : "special-action");
    } else if (action->Type == ActionType::SelectAction) {
        // All ways to choose from have the same effect, so the first stands for all.
        Describe(effect, As<SelectActionAction>(action).ActionsToSelectFrom.at(0), when);
    } else {
        EffectLine line = OwnLine(action);
        const bool lasting = action->Type == ActionType::ChangeRange ||
                             action->Type == ActionType::ChangeInstituteAcademyPowerLevel ||
                             action->Type == ActionType::ChangeTerraformingCost;
        // Income overrides the caller's time, and a lasting change clears it.
        line.When = action->Type == ActionType::AddIncome ? "income" : lasting ? "" : when;
        Join(effect, line);
    }
    // Follow-ups get the caller's `when`, not the time chosen for the line above. What follows an
    // added income is thus still shown as instant if the caller said so.
    for (const ActionPtr& next : action->FollowUpActions) Describe(effect, next, when);
}

/// All things of one kind, by their numbers in the rules. The list is made once.
template <auto Create>
const auto& AllFrom() {
    // Create is a template argument, so each function has a list of its own, made at the first
    // call.
    static const auto all = Create();
    return all;
}

template <class List>
Effect EffectAt(const List& list, int id) {
    // Numbers can come straight from QML, so one outside the list gives an empty effect.
    if (id < 0 || id >= static_cast<int>(list.size())) return {};
    const auto& thing = list[static_cast<std::size_t>(id)];
    // Some lists hold pointers and others hold the things themselves. The choice is made when
    // compiling, by whether an EffectOf exists for what the element points to.
    if constexpr (requires { EffectOf(*thing); })
        return EffectOf(*thing);
    else
        return EffectOf(thing);
}

}  // namespace

QString SignOf(Resource resource) {
    switch (resource) {
    case Resource::QIC: return "qic";
    case Resource::Score: return "points";
    case Resource::PowerAmount: return "power-gain";
    // All areas of power share one sign, so the sign alone doesn't tell which area is meant.
    case Resource::Power1:
    case Resource::Power2:
    case Resource::Power3:
    case Resource::PowerVessa: return "power-token";
    default: return SignNamedAfter(NameOf(resource));
    }
}

QString SignOf(PlanetType kind) {
    // Values from ALL upwards are not single kinds of planet and get an empty sign.
    return kind < PlanetType::ALL ? "planet-" + SignNamedAfter(NameOf(kind)) : QString();
}

QString SignOf(Structure structure) { return SignNamedAfter(NameOf(structure)); }

QString SignOf(ResearchArea track) { return "track-" + SignNamedAfter(NameOf(track)); }

QString SignOf(SpecificEndScoring scoring) {
    switch (scoring) {
    case SpecificEndScoring::Structures: return "mine";
    case SpecificEndScoring::StructuresInFederation: return "federation";
    case SpecificEndScoring::PlanetTypes: return "planet-type";
    case SpecificEndScoring::VessaPlanets: return "planet-vessa";
    case SpecificEndScoring::Sectors: return "sector";
    case SpecificEndScoring::Satellites: return "satellite";
    default: return "research";
    }
}

QList<EffectPart> AmountsOf(const ResourceList& resources) {
    Parts parts = PartsOf(resources, true);
    for (EffectPart& part : parts) {
        // Prices and stocks are not charged, so power gets its plain sign here. GainsOf keeps the
        // sign for charging.
        if (part.Sign == "power-gain") part.Sign = "power";
    }
    return parts;
}

QList<EffectPart> GainsOf(const ResourceList& resources) { return PartsOf(resources, true); }

Effect EffectOf(const ActionPtr& action) {
    Effect effect;
    // The action is tested before it is read, since it may be null; the effect is then empty.
    Describe(effect, action, action && action->Exhaustable ? "special-action" : "instant");
    for (EffectLine& line : effect) {
        // Only prices change their sign: power in Gain is charged, power in Price is spent.
        for (EffectPart& part : line.Price) {
            if (part.Sign == "power-gain") part.Sign = "power";
        }
    }
    return effect;
}

Effect EffectOf(const TechTile& tile) { return EffectOf(tile.ActionWhenTaken); }

Effect EffectOfTechTile(const Game& game, bool advanced, int id) {
    return EffectAt(advanced ? game.AllAdvancedTechTiles : game.AllStandardTechTiles, id);
}

Effect EffectOf(const RoundBooster& booster) {
    // Each part has its own default time, which keeps the parts on separate lines as long as those
    // times differ.
    Effect effect;
    Describe(effect, booster.IncomeAction, "income");
    Describe(effect, booster.AdditionalActions, "special-action");
    Describe(effect, booster.WhenPassedAction, "pass");
    return effect;
}

Effect EffectOf(const Federation& token) { return EffectOf(ActionPtr(token.BonusResources)); }

Effect EffectOf(const RoundScoring& scoring) {
    EffectLine line = Line("points", scoring.ScoreAmount);
    // A scoring with two triggers gives one line with both signs in Per, which reads as points for
    // each of either.
    for (const ActionType type : scoring.TriggerActionTypes) line.Per.push_back({SubjectOf(type), {}});
    return {line};
}

Effect EffectOf(ResearchArea track, int level) {
    static const std::vector<ActionList> Tracks = GameComponentController::CreateAllResearchActions();
    const ActionList& levels = Tracks.at(static_cast<std::size_t>(track));
    Effect effect;
    // The start of a track shows nothing. Other levels must exist in the track; Effects::research
    // checks the number before it calls this.
    if (level == 0) return effect;
    Describe(effect, levels.at(static_cast<std::size_t>(level)), "");

    // The rules say how much the range grows; the effect shows the range that the player has then.
    int range = PlayerController::CreatePlayer({}, {}).BasicRange;
    // Adds up all growth to this level. If the range starts at 1 and grows by 1 on two levels so
    // far, the sign shows 3 and not "+1".
    for (int i = 0; i <= level; i++) {
        const ActionPtr& action = levels[static_cast<std::size_t>(i)];
        if (action && action->Type == ActionType::ChangeRange) range += As<ChangeRangeAction>(action).Change;
    }
    for (EffectLine& line : effect) {
        // The time is cleared only now, after Join has used it: income and instant gains of a
        // level stay on separate lines.
        line.When.clear();
        for (EffectPart& part : line.Gain) {
            if (part.Sign == "range") part.Number = QString::number(range);
        }
    }
    return effect;
}

QList<EffectLine> Effects::techTile(bool advanced, int id) {
    return advanced ? EffectAt(AllFrom<GameComponentController::CreateAllAdvancedTechTiles>(), id)
                    : EffectAt(AllFrom<GameComponentController::CreateAllStandardTechTiles>(), id);
}
QList<EffectLine> Effects::booster(int id) {
    return EffectAt(AllFrom<GameComponentController::CreateAllRoundBoosters>(), id);
}
QList<EffectLine> Effects::federationToken(int id) {
    return EffectAt(AllFrom<GameComponentController::CreateAllFederations>(), id);
}
QList<EffectLine> Effects::roundScoring(int id) {
    return EffectAt(AllFrom<GameComponentController::CreateAllRoundScorings>(), id);
}
QList<EffectLine> Effects::research(int track, int level, bool topTaken) {
    if (track < 0 || track >= +ResearchArea::COUNT || level < 0 || level > 5) return {};
    Effect effect = EffectOf(static_cast<ResearchArea>(track), level);
    // Only the first line is searched. It stays in the effect even if its gain is now empty, which
    // researchInBrief has to check.
    if (topTaken && !effect.isEmpty())
        effect[0].Gain.removeIf([](const EffectPart& part) { return part.Sign == "planet-lost"; });
    return effect;
}

QList<EffectLine> Effects::researchInBrief(int track, int level, bool topTaken) {
    const Effect effect = research(track, level, topTaken);
    if (effect.isEmpty() || effect[0].Gain.isEmpty()) return {};
    // The lost planet outweighs everything else. A sign without a number counts as 0, so "credits
    // 2" wins over a bare "qic"; among equals the first wins.
    const auto weight = [](const EffectPart& part) { return part.Sign == "planet-lost" ? 99 : part.Number.toInt(); };
    return {Line({*std::ranges::max_element(effect[0].Gain, {}, weight)})};
}

bool Effects::hasOwnColor(const QString& sign) {
    static const QStringList Resources = {"credits",    "ore",         "knowledge",   "qic",    "power",
                                          "power-gain", "power-spend", "power-token", "points", "brainstone"};
    return sign.startsWith("planet-") || Resources.contains(sign);
}

}  // namespace ulvar
