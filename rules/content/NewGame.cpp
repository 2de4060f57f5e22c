/*
 * Puts together a Game ready for its start phase. The other ways in all lead to the CreateNewGame
 * that takes NewGameSettings. There the presets of a scenario or a first game overwrite the
 * settings, the faction choice is checked, and then the Game is filled: basic fields, seats,
 * components and at last the map. Later steps use what earlier ones stored, so the order matters.
 * Unusable settings end in an exception, and the caller gets no Game.
 */
#include "rules/content/NewGame.h"

#include "rules/board/MapController.h"
#include "rules/content/GameComponentController.h"
#include "rules/content/Scenarios.h"
#include "rules/economy/PlayerController.h"
#include "rules/protocol/OnlineGames.h"

#include <set>

namespace ulvar::GameLogicController {

namespace {

using OptionalRules = decltype(Game::OptionalRules);

OptionalRules ReadOptionalRules(const std::vector<bool>& given) {
    OptionalRules rules;
    // The test for empty must come first, because given[0] is read after it. The upper limit keeps
    // the copy below inside rules. A shorter list is allowed while its first rule is off; the
    // rules it does not name keep their defaults.
    if (given.empty() || given.size() > rules.values.size() || (given[0] && given.size() < rules.values.size()))
        throw std::invalid_argument("A game needs 1 to 5 optional rules, a first game all 5");
    std::copy(given.begin(), given.end(), rules.begin());
    return rules;
}

// The preset replaces the caller's rules, factions, seed and selection method. Its factions are
// still checked against the seats later, so a preset of 2 factions fails with 3 seats.
void ApplyScenario(NewGameSettings& settings) {
    const ScenarioPreset& preset = PresetOf(settings.Challenge);
    settings.OptionalRules = {false, true, false, false, false};  // PassingPlayerOrder
    settings.Factions.emplace(preset.Factions.begin(), preset.Factions.end());
    settings.RandomSeed = preset.RandomSeed;
    settings.FactionSelectionMethod = FactionSelectionMethod::Assigned;
}

// The rules have already been read out of the settings, so switching them off has to happen in
// rules; a write to settings.OptionalRules would have no effect.
void ApplyFirstGame(NewGameSettings& settings, OptionalRules& rules) {
    // Without a list, CreateNewGame offers every faction.
    settings.Factions.reset();
    settings.FactionSelectionMethod = FactionSelectionMethod::PlayerChoice;
    rules[OptionalRuleOptions::LastPlayerRotatesTiles] = false;
    rules[OptionalRuleOptions::FactionAuction] = false;
    // With three seats one of the fixed first mines needs a planet that only the full board has.
    if (settings.SortedPlayerNamePairs.size() == 3) settings.NumSectors = 10;
}

/// The two factions of a home planet share its colour, and only one of them can play.
std::size_t CountColors(const std::vector<Faction>& factions) {
    std::set<PlanetType> colors;
    for (const Faction faction : factions) colors.insert(HomePlanetOf(faction));
    return colors.size();
}

void CheckFactions(const NewGameSettings& settings) {
    const std::size_t seats = settings.SortedPlayerNamePairs.size();
    // An enum can hold a number that has no name, so the range is tested before the method is
    // used.
    if (settings.FactionSelectionMethod < FactionSelectionMethod::PlayerChoice ||
        settings.FactionSelectionMethod > FactionSelectionMethod::Limited)
        throw std::invalid_argument("No such way to select factions");
    if (settings.FactionSelectionMethod == FactionSelectionMethod::Assigned) {
        if (!settings.Factions) throw RulesError("Faction list missing");
        if (settings.Factions->size() != seats) throw RulesError("Wrong size faction list");
        // The list is as long as there are seats, so a different number of colours means that two
        // seats share one. This also catches a faction given twice.
        if (CountColors(*settings.Factions) != seats) throw RulesError("Factions have same color");
    }
    // Each seat needs its own colour: 4 factions in 2 colours cannot serve 3 seats. Without a list
    // there is nothing to check.
    if (settings.FactionSelectionMethod == FactionSelectionMethod::Limited && settings.Factions &&
        CountColors(*settings.Factions) < seats)
        throw RulesError("Not enough free colors");
}

std::vector<Faction> AllFactions() {
    std::vector<Faction> factions;
    // Relies on the enum running from 0 to COUNT without gaps.
    for (int faction = 0; faction < +Faction::COUNT; ++faction) factions.push_back(static_cast<Faction>(faction));
    return factions;
}

/// The milliseconds of the day.
int SeedFromClock(DateTime now) {
    constexpr std::int64_t ticksPerMillisecond = TimeSpan::TicksPerSecond / 1000;
    constexpr std::int64_t millisecondsPerDay = 24 * 60 * 60 * 1000;
    // The remainder is below 86,400,000 and so fits an int. One second past midnight gives 1000.
    return static_cast<int>(now.Ticks / ticksPerMillisecond % millisecondsPerDay);
}

// Needs the start date, the turn time and StoredOfflineActions in the game already. Called in seat
// order, it keeps that order in PlayerGuidsSorted and at level 0 of every research ranking.
void AddSeat(Game& game, const PlayerIdNamePic& seat) {
    // The id is the key of the player, the offline actions and the due time, so a repeated one
    // would merge two seats.
    if (seat.Id.IsEmpty() || game.Players.Contains(seat.Id))
        throw std::invalid_argument("Every seat needs an id of its own");
    Player& player = game.Players.Set(seat.Id, PlayerController::CreatePlayer(seat.Name.value_or(""), seat.Id));
    player.ImageUrl = seat.ImageUrl;
    player.AvatarRank = seat.AvatarRank;
    player.AvatarElements = seat.AvatarElements;

    game.PlayerGuidsSorted.push_back(seat.Id);
    game.StoredOfflineActions->Set(seat.Id, {});
    game.MetaGameInfos.PlayerDueTimes.Set(seat.Id, game.MetaGameInfos.GameStartDate + game.MetaGameInfos.TimeForTurn);
    for (Game::RankingsOfArea& rankings : game.ResearchRankings) rankings[0].push_back(seat.Id);
}

// Needs CurrentChallenge set, as it picks the power and QIC actions. The logs are sized after
// those lists are made, with one entry per action.
void AddComponents(Game& game) {
    using namespace GameComponentController;
    game.AllStandardTechTiles = CreateAllStandardTechTiles();
    game.AllAdvancedTechTiles = CreateAllAdvancedTechTiles();
    game.AllFederations = CreateAllFederations();
    game.RoundBoosters = CreateAllRoundBoosters();
    game.AllRoundScorings = CreateAllRoundScorings();
    game.AllEndScorings = CreateAllEndScorings();
    game.ResearchRankActions = CreateAllResearchActions();
    game.PowerActions = CreateAllPowerActions(game.CurrentChallenge);
    game.QICActions = CreateQICActions(game.CurrentChallenge);
    game.PowerActionUsedLog.resize(game.PowerActions.size());
    game.QICActionUsedLog.resize(game.QICActions.size());

    // The start of the game fills the supply.
    const bool withScenarioTokens = game.CurrentChallenge == ChallengeType::TheHitchhikersGuideToTerraforming;
    game.FederationTilesLeft.resize(withScenarioTokens ? game.AllFederations.size()
                                                       : +SpecificFederation::STANDARD_COUNT);
}

}  // namespace

GameSettingsError ValidateGameSettings(const UlvarAdditionalData& settings, bool withComputerPlayers, bool online) {
    const auto& rules = settings.OptionalRules;
    // A missing or short list counts as no auction; the size test keeps at() from throwing.
    const bool auction = rules && rules->size() > +OptionalRuleOptions::FactionAuction &&
                         rules->at(+OptionalRuleOptions::FactionAuction);
    // All four conditions must hold together. Take away one, for instance by playing offline, and
    // the settings pass here.
    const bool impossible =
        withComputerPlayers && online && auction && settings.FactionSelectionMethod == FactionSelectionMethod::Assigned;
    return impossible ? GameSettingsError::NoAiWithAssignedFactionsAndFactionAuction : GameSettingsError::Valid;
}

Game CreateNewGame(NewGameSettings settings, Clock utcNow) {
    const bool isScenario = settings.Challenge != ChallengeType::NONE;
    // Must come before the rules are read: CreateNewChallenge passes an empty rule list, which
    // would be refused if the preset had not filled it.
    if (isScenario) ApplyScenario(settings);
    OptionalRules rules = ReadOptionalRules(settings.OptionalRules);
    if (rules[OptionalRuleOptions::FirstGameSetup]) ApplyFirstGame(settings, rules);
    CheckFactions(settings);

    // Without a clock the start date is the default DateTime, and a seed of at least 1 is
    // required.
    const DateTime now = utcNow ? utcNow() : DateTime{};
    if (settings.RandomSeed < 1) {
        if (!utcNow) throw std::invalid_argument("A game without a clock needs a seed");
        settings.RandomSeed = SeedFromClock(now);
    }

    Game game;
    game.Id = settings.GameId;
    game.UtcNow = utcNow;
    game.MetaGameInfos.GameType = settings.GameType;
    game.MetaGameInfos.TimeForTurn = TimeSpan::FromMinutes(settings.TurnTimeInMinutes);
    game.MetaGameInfos.GameStartDate = now;
    game.TurnSteps.emplace(1);
    game.SavePoints.emplace();
    game.StoredOfflineActions.emplace();
    game.RandomSeed = settings.RandomSeed;
    game.RandGenerator = SubtractiveRandom(settings.RandomSeed);
    game.GamePhase = GamePhase::StartPhase;
    game.CurrentRoundIndex = -1;
    game.OptionalRules = rules;
    game.CurrentChallenge = settings.Challenge;
    game.CurrentChallengeStars = settings.ChallengeStars;
    game.FactionSelectionMethod = settings.FactionSelectionMethod;
    // Moves the list out, so settings.Factions must not be read from here on.
    game.AvailableFactions = settings.Factions ? std::move(*settings.Factions) : AllFactions();

    for (const PlayerIdNamePic& seat : settings.SortedPlayerNamePairs) AddSeat(game, seat);
    AddComponents(game);
    // Fixed sectors are handed over for a scenario alone; other games pass nullopt.
    game.Map = MapController::CreateMap(game, settings.NumSectors,
                                        isScenario ? PresetOf(settings.Challenge).SpecificSectors : std::nullopt);
    return game;
}

// 2 players get 7 and 3 get 8; 4 get 10, one more than the formula would give.
int UsualNumberOfSectors(int numPlayers) { return numPlayers == 4 ? 10 : numPlayers + 5; }

// Rules, seed and factions stay at their defaults, because ApplyScenario fills them. With
// ChallengeType::NONE nothing would, and the empty rules would be refused. The description must
// hold seats, as value() throws without them.
Game CreateNewChallenge(ChallengeType challengeType, int challengeStars, const CustomGameDescription& gameDescription,
                        Clock utcNow) {
    NewGameSettings settings;
    settings.GameId = gameDescription.GameId;
    settings.TurnTimeInMinutes = gameDescription.TurnTimeInMinutes;
    settings.SortedPlayerNamePairs = gameDescription.SortedPlayerNamePairs.value();
    settings.NumSectors = UsualNumberOfSectors(static_cast<int>(settings.SortedPlayerNamePairs.size()));
    settings.Challenge = challengeType;
    settings.ChallengeStars = challengeStars;
    return CreateNewGame(std::move(settings), utcNow);
}

// Missing seats and rules become empty lists; empty rules are then refused unless a scenario
// supplies its own.
Game CreateNewGame(const UlvarAdditionalData& additionalData, Clock utcNow) {
    return CreateNewGame(
        NewGameSettings{
            .GameType = additionalData.GameType,
            .GameId = additionalData.GameId,
            .TurnTimeInMinutes = additionalData.TurnTimeInMinutes,
            .SortedPlayerNamePairs = additionalData.SortedPlayerNamePairs.value_or(std::vector<PlayerIdNamePic>{}),
            .OptionalRules = additionalData.OptionalRules.value_or(std::vector<bool>{}),
            .NumSectors = additionalData.NumSectors,
            .RandomSeed = additionalData.RandomSeed,
            .Challenge = additionalData.Challenge,
            .ChallengeStars = additionalData.ChallengeStars,
            .FactionSelectionMethod = additionalData.FactionSelectionMethod,
            .Factions = additionalData.Factions,
        },
        utcNow);
}

}  // namespace ulvar::GameLogicController
