/*
 * Describes each faction by trying it out: a small game is made, the faction is added to its first
 * player, and the numbers are read from that player. TryOut joins these numbers with translated
 * texts and with a fixed table of players' experience. Known keeps the result for each language
 * and faction, and both ProfileOf and StartOf hand out references into it. BuildingsOf works on
 * any player and lists building prices, places and incomes; FactionTable offers both to QML by
 * number.
 */
#include "client/elements/Factions.h"

#include "client/core/Texts.h"
#include "client/elements/Effect.h"
#include "client/elements/Words.h"
#include "client/stage/SignImage.h"
#include "rules/actions/ActionController.h"
#include "rules/content/FactionFactory.h"
#include "rules/content/NewGame.h"
#include "rules/economy/PlayerController.h"

namespace ulvar {

namespace {

/// What the rules don't tell about a faction: how it plays, as players have found out.
struct Experience {
    // The sign, the ratings and the words are copied into the profile as they stand. Only
    // expandsBy is also evaluated: TryOut chooses a sign by it.
    const char* abilitySign;
    int economy;
    int science;
    int expansion;
    const char* expandsBy;
    const char* complexity;
    std::initializer_list<int> bestWith;
};

const Experience& ExperienceWith(Faction faction) {
    // The rows must stand in the order of the Faction values, because the lookup is by number and
    // the names behind the rows are only comments. A missing row would still compile and leave an
    // empty entry at the end.
    static const std::array<Experience, +Faction::COUNT> table{{
        {"power-token", 3, 3, 3, "VessaProject", "Easy", {2, 3, 4}},      // Revorov
        {"mine-second", 3, 2, 5, "Flexible", "Normal", {3, 4}},           // Derarid
        {"credits", 5, 2, 3, "Flexible", "Easy", {2, 3, 4}},              // RezideRevedu
        {"federation", 2, 2, 4, "Flexible", "Difficult", {2, 3, 4}},      // Rurud
        {"track-terraforming", 3, 4, 4, "Terraforming", "Easy", {3, 4}},  // Vavirud
        {"vessaformer", 3, 3, 3, "VessaProject", "Tricky", {2, 3}},       // ZizOvid
        {"mine", 3, 2, 4, "Terraforming", "Normal", {2, 3, 4}},           // Zerid
        {"planet-vessa", 2, 3, 5, "VessaProject", "Normal", {3, 4}},      // Vevuvu
        {"brainstone", 4, 3, 3, "Flexible", "Normal", {3, 4}},            // Vazerod
        {"mine", 4, 2, 5, "Terraforming", "Easy", {3, 4}},                // Dizav
        {"research-lab", 2, 5, 3, "Flexible", "Normal", {2, 3, 4}},       // Zerura
        {"research", 3, 4, 3, "Flexible", "Tricky", {3, 4}},              // Rarudir
        {"burn", 3, 4, 2, "Flexible", "Difficult", {2, 3}},               // Zivav
        {"power-action", 4, 4, 2, "Flexible", "Difficult", {2, 3, 4}},    // Vevizo
    }};
    return table.at(static_cast<std::size_t>(+faction));
}

/// A game with two players, in which a faction is tried out to read its numbers.
struct Trial {
    // Finds the player by the first of the ids that Settings has put into the game. `player`
    // refers into `game`, so a Trial must not be copied: the copy's player would belong to the old
    // game.
    Trial() : game(GameLogicController::CreateNewGame(Settings(), nullptr)), player(game.Players[Seats()[0]]) {
        game.Copy = true;
        game.NetworkGameInfos.emplace().Version = GameLogicController::LogicVersion;
        game.GamePhase = GamePhase::VessaPhase;  // Nobody takes turns.
        // The tried player is both the current one and the only one awaited, to fit the action
        // that TryOut executes in that player's name.
        game.CurrentPlayer = player.Id;
        game.AwaitingInputFromPlayers = {player.Id};
    }

    static std::array<Guid, 2> Seats() { return {Guid{0, 1}, Guid{0, 2}}; }
    static GameLogicController::NewGameSettings Settings() {
        GameLogicController::NewGameSettings settings;
        settings.GameId = {0, 1};
        settings.OptionalRules = std::vector<bool>(+OptionalRuleOptions::COUNT);
        settings.NumSectors = GameLogicController::UsualNumberOfSectors(2);
        // The seed and the ids are fixed, so every trial starts from the same settings.
        settings.RandomSeed = 1;
        for (const Guid& seat : Seats()) settings.SortedPlayerNamePairs.emplace_back().Id = seat;
        return settings;
    }

    // Must stay before `player`: members are initialized in this order, and the reference needs a
    // finished game.
    Game game;
    Player& player;
};

void PlaceFirstBuildings(Player& player) {
    // Sets only the counters, which is enough for the income; nothing is placed on the map. Rurud
    // starts with no mines and therefore gets the institute, Zerid has three mines, and all others
    // have two.
    const int mines = player.Faction == Faction::Rurud ? 0 : player.Faction == Faction::Zerid ? 3 : 2;
    player.Resources[Resource::Mines] = mines;
    player.Resources[Resource::PlanetaryInstitute] = mines == 0;
}

/// The price with credits first.
QList<EffectPart> PriceOf(ResourceList price) {
    // The list is taken by value, so sorting it doesn't touch the player's own costs. The fixed
    // order also lets PriceOfTradingStation compare two prices entry by entry.
    std::ranges::stable_sort(price, {}, &ResourceAndAmount::Resource);
    return AmountsOf(price);
}

/// The effect whose numbers stand in the text about the faction's ability.
Effect CountedInAbility(const Player& player) {
    // Derarid's text gets the price of a mine. For the others it is the first action that building
    // a Vessa mine triggers, and an empty effect if there is none.
    if (player.Faction == Faction::Derarid) return {{{}, PriceOf(player.MineCost), {}, {}}};
    const ActionList* triggered = player.TriggerActions.Find(ActionType::BuildVessaMine);
    return triggered && !triggered->empty() ? EffectOf(triggered->front()) : Effect();
}

Effect CountedInInstitute(const Player& player) {
    // The first follow-up of either type decides. A trigger gives the effect of its action; a new
    // federation level of 6 gives the part "power 6".
    for (const ActionPtr& gift : player.BuildPlanetaryInstituteAction->FollowUpActions) {
        if (gift->Type == ActionType::AddTrigger) return EffectOf(As<AddTriggerAction>(gift).ActionToAdd);
        if (gift->Type == ActionType::ChangeFederationPowerLevel) {
            const int level = As<ChangeFederationPowerLevelAction>(gift).NewValue;
            return {{{}, {{"power", QString::number(level)}}, {}, {}}};
        }
    }
    return {};
}

// The player is kept without the game of the trial, which ends with TryOut.
struct Tried {
    FactionProfile Profile;
    Player Start;
};

// The order of the steps matters: starting resources are read first, then the first research is
// executed, then buildings are placed, and only then is the income computed.
Tried TryOut(Faction faction) {
    Trial trial;
    Player& player = trial.player;
    FactionProfile profile;
    PlayerController::CreateBasePlayerInfo(player);
    // Emptied first, so that what stands in the queue afterwards comes from adding the faction.
    trial.game.RoundDescription.EnqueuedActions.clear();
    FactionFactory::AddFactionToPlayer(trial.game, player, faction);

    // This is a reference, not a copy. The resources below are read before the research step, but
    // Vessaformers is read through it after that step and includes what the step gave.
    const auto& held = player.Resources;
    profile.Resources = {held[Resource::Credits], held[Resource::Ore], held[Resource::Knowledge], held[Resource::QIC]};
    profile.Bowls = {held[Resource::Power1], held[Resource::Power2], held[Resource::Power3]};
    profile.Brainstone = player.BrainstoneLocation;

    // Texts and tables
    const QString name = QString::fromStdString(NameOf(faction));
    const QString term = "Factions/" + name;
    profile.Faction = +faction;
    profile.Home = +HomePlanetOf(faction);
    profile.Name = Translate(term);
    profile.Sign = "faction-" + SignNamedAfter(NameOf(faction));
    profile.Ability = TextWithNumbers(term + "AbilityDescription", CountedInAbility(player));
    // The ban on gaining QIC is a rule of its own, so its sentence is added to the ability's text.
    if (player.UnableToGainQIC)
        profile.Ability =
            TranslateJoined("Generic/Sentences", {profile.Ability, Translate("Factions/VevuvuOreForQIC")});
    profile.Institute = TextWithNumbers(term + "PlanetaryInstituteDescription", CountedInInstitute(player));

    const Experience& experience = ExperienceWith(faction);
    profile.AbilitySign = experience.abilitySign;
    profile.Economy = experience.economy;
    profile.Science = experience.science;
    profile.Expansion = experience.expansion;
    profile.Complexity = experience.complexity;
    profile.ExpandsBy = experience.expandsBy;
    // Compared as QString, because == on two C strings would compare their addresses. A flexible
    // faction gets no sign.
    profile.ExpandsBySign = QString(experience.expandsBy) == "Terraforming"   ? "terraform-step"
                            : QString(experience.expandsBy) == "VessaProject" ? "vessaformer"
                                                                              : "";
    profile.BestWith = experience.bestWith;

    // The first step of research, and what the step gives
    auto& queue = trial.game.RoundDescription.EnqueuedActions;
    if (!queue.empty()) {
        // The pointer is copied before the queue is cleared, which keeps the action alive until it
        // is executed.
        const ActionPtr research = queue[0];
        queue.clear();
        profile.Research = +As<AdvanceResearchAction>(research).trackIndex;
        UlvarDummyMessageManager nobody;
        ActionController::CheckAndExecuteAction(research, trial.game, player, nobody);
    }
    profile.Vessaformers = held[Resource::Vessaformer];
    const QString track =
        profile.Research < 0 ? QString() : QString::fromStdString(NameOf(static_cast<ResearchArea>(profile.Research)));
    // A number below 0 means that the faction starts without research. The other two texts get the
    // name of the track, so `track` is empty in just the first case.
    profile.FirstSteps = profile.Research < 0       ? Translate("Factions/StartsWithoutResearch")
                         : profile.Vessaformers > 0 ? Translate("Factions/StartsWithVessaformer")
                                                    : Translate("Factions/StartsWithResearch");
    if (!track.isEmpty()) profile.FirstSteps = profile.FirstSteps.arg(Translate("Research/" + track));
    // Needed before the incomes, which depend on the buildings. The buildings also stay on the
    // player that StartOf returns, so its board shows them as built.
    PlaceFirstBuildings(player);
    const auto income = PlayerController::NextRoundNonPowerIncome(trial.game, player, true);
    profile.Income = {income[Resource::Credits], income[Resource::Ore], income[Resource::Knowledge],
                      income[Resource::QIC]};
    profile.PowerIncome = {PlayerController::NextRoundPowerTokenIncome(trial.game, player),
                           PlayerController::NextRoundPowerAmountIncome(trial.game, player, false)};
    // The player is moved out of the trial's game, so nothing may use that game after this.
    return {profile, std::move(player)};
}

/// The faction's description and first board. They are made once for each language.
const Tried& Known(Faction faction) {
    static std::map<std::pair<QString, Faction>, Tried> known;
    // The language is part of the key because the profile holds translated texts. Entries of a
    // std::map stay in place when others are added, so references that were handed out remain
    // valid.
    const std::pair key(SpokenLanguage::Instance().Name(), faction);
    const auto tried = known.find(key);
    return tried != known.end() ? tried->second : known.emplace(key, TryOut(faction)).first->second;
}

}  // namespace

const FactionProfile& ProfileOf(Faction faction) { return Known(faction).Profile; }
const Player& StartOf(Faction faction) { return Known(faction).Start; }

// Buildings

namespace {

/// The income that one more building adds. The rules list incomes by the number of buildings.
QList<EffectPart> IncomeOfNext(const GainResourceAction* with, const GainResourceAction* without) {
    // Subtracts one income from the next: with 3 ore against 2 ore, 1 ore is left. A null action
    // counts as no income, so the full income of the other remains. What doesn't grow is dropped.
    ResourceList more;
    if (with) PlayerController::AddResourceAndAmounts(more, with->ResourcesAndAmounts);
    ResourceList less;
    if (without) PlayerController::AddResourceAndAmounts(less, without->ResourcesAndAmounts);
    PlayerController::AddResourceAndAmounts(more, PlayerController::InvertResourceAndAmounts(less));
    std::erase_if(more, [](const ResourceAndAmount& entry) { return entry.Amount <= 0; });
    QList<EffectPart> income = GainsOf(more);
    for (EffectPart& part : income) {
        // A gain of 1 is shown by its sign alone, as in the effects.
        if (part.Number == "1") part.Number.clear();
    }
    return income;
}

template <typename Incomes>
QList<BuildingPlace> PlacesFor(const Incomes& incomes, int built) {
    QList<BuildingPlace> places;
    // Entry 0 is the income without any such building, so the places start at 1, and place i shows
    // what entry i adds to entry i - 1. With two built, places 1 and 2 are taken.
    for (std::size_t i = 1; i < incomes.size(); i++) {
        places.push_back({static_cast<int>(i) <= built, IncomeOfNext(incomes[i].get(), incomes[i - 1].get())});
    }
    return places;
}

/// The price of a trading station, with the lower price beside an opponent first: "3/6".
QList<EffectPart> PriceOfTradingStation(const Player& player) {
    QList<EffectPart> price = PriceOf(player.StandardTradingStationCost);
    const QList<EffectPart> nearby = PriceOf(player.DiscountedTradingStationCost);
    // Both prices come sorted from PriceOf, so the same index means the same resource as long as
    // both list the same ones. Equal numbers stay single.
    for (qsizetype i = 0; i < std::min(price.size(), nearby.size()); i++) {
        if (price[i].Number != nearby[i].Number) price[i].Number = nearby[i].Number + '/' + price[i].Number;
    }
    return price;
}

QList<EffectPart> GainOfSecondAcademy(const Player& player) {
    QList<EffectPart> gain{{"special-action", {}}};
    // Only the first line's gain is added to the sign. If the effect has no lines, value(0) gives
    // an empty line, and the sign stands alone.
    if (player.Academy2WhenBuiltAction) gain += EffectOf(player.Academy2WhenBuiltAction->ActionToAdd).value(0).Gain;
    return gain;
}

}  // namespace

QString SignOfAcademy(Resource academy, Faction owner) {
    // Every resource other than Academy2 counts as the first academy, whose sign is the same for
    // all factions.
    if (academy != Resource::Academy2) return "academy-knowledge";
    return owner == Faction::ZizOvid ? "academy-credits" : "academy-qic";
}

QList<BuildingKind> BuildingsOf(const Player& player) {
    const auto built = [&](Resource counter) { return player.Resources[counter]; };
    const auto title = [](const char* name) { return Translate(QStringLiteral("Structures/") + name); };
    const auto income = [](const std::shared_ptr<GainResourceAction>& action) {
        // Compared with nothing, so the whole income is shown. For mines, trading stations and
        // labs this is entry 0, the income that needs no building.
        return IncomeOfNext(action.get(), nullptr);
    };
    // The first additional income that comes from the faction itself. It is shown with the
    // institute, or left empty if there is none.
    const auto ofFaction = std::ranges::find(player.AdditionalIncomeActions, Source::Faction,
                                             [](const auto& action) { return action->Source; });
    QList<BuildingKind> kinds{
        {+Structure::Mine,
         title("Mines"),
         {"mine"},
         PriceOf(player.MineCost),
         PlacesFor(player.MineIncomeActions, built(Resource::Mines)),
         income(player.MineIncomeActions[0])},
        {+Structure::TradingStation,
         title("TradingStations"),
         {"trading-station"},
         PriceOfTradingStation(player),
         PlacesFor(player.TradingStationIncomeActions, built(Resource::TradingStations)),
         income(player.TradingStationIncomeActions[0])},
        {+Structure::ResearchLab,
         title("ResearchLabs"),
         {"research-lab"},
         PriceOf(player.ResearchLabCost),
         PlacesFor(player.ResearchLabIncomeActions, built(Resource::ResearchLabs)),
         income(player.ResearchLabIncomeActions[0])},
        {+Structure::PlanetaryInstitute,
         title("Institute"),
         {"planetary-institute"},
         PriceOf(player.PlanetaryInstituteCost),
         {{built(Resource::PlanetaryInstitute) > 0, income(player.PlanetaryInstituteIncomeAction)}},
         ofFaction == player.AdditionalIncomeActions.end() ? QList<EffectPart>() : income(*ofFaction)},
        {+Structure::Academy,
         title("Academies"),
         {SignOfAcademy(Resource::Academy1, player.Faction), SignOfAcademy(Resource::Academy2, player.Faction)},
         PriceOf(player.AcademyCost),
         {{built(Resource::Academy1) > 0, income(player.Academy1IncomeAction)},
          {built(Resource::Academy2) > 0, GainOfSecondAcademy(player)}},
         {}},
    };
    // Places 3 and 4 are the institute and the academies in the list above, so a change of that
    // order must be made here too. Swapped, the institute comes after the academies for factions
    // that build it from a lab.
    if (player.PlanetaryInstituteUpgradesFrom == Structure::ResearchLab) kinds.swapItemsAt(3, 4);
    return kinds;
}

namespace {

// Checks numbers from QML before they are cast to a Faction, as ExperienceWith throws for one
// outside its table. The callers then return an empty result.
bool IsFaction(int number) { return number >= 0 && number < +Faction::COUNT; }

}  // namespace

FactionProfile FactionTable::profile(int faction) {
    return IsFaction(faction) ? ProfileOf(static_cast<Faction>(faction)) : FactionProfile();
}

QList<BuildingKind> FactionTable::buildings(int faction) {
    // Uses the board after the first buildings, not an empty one, so the starting mines or the
    // institute appear as built.
    return IsFaction(faction) ? BuildingsOf(StartOf(static_cast<Faction>(faction))) : QList<BuildingKind>();
}

}  // namespace ulvar
