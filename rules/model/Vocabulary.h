#pragma once

#include "rules/base/Record.h"

/// The words of the game. Names and values are those of stored games and messages, and several rules calculate with
/// the values, so a member keeps both for good.
namespace ulvar {

/// The kind of a planet. The seven home kinds come first; ALL indexes the union of all kinds.
ULVAR_ENUM(PlanetType, Terra, Oxide, Volcanic, Desert, Swamp, Titanium, Ice, Vessa, Lost, Transdim, ALL, None,
           COUNT = 10)

/// The buildings of a player. ALL indexes the union of all buildings.
ULVAR_ENUM(Structure, Mine, TradingStation, ResearchLab, PlanetaryInstitute, Academy, ALL, None, COUNT = 5)

/// What a player holds, up to COUNT; what lies behind it occurs in prices and gains only.
ULVAR_ENUM(Resource, Credits, Ore, Knowledge, QIC, Vessaformer, Power1, Power2, Power3, PowerVessa, Mines,
           TradingStations, ResearchLabs, PlanetaryInstitute, Academy1, Academy2, COUNT, Score, PowerAmount, PowerToken)

/// Two factions live on each home planet: a faction's value divided by 2 is its home kind.
ULVAR_ENUM(Faction, Revorov, Derarid, RezideRevedu, Rurud, Vavirud, ZizOvid, Zerid, Vevuvu, Vazerod, Dizav, Zerura,
           Rarudir, Zivav, Vevizo, None, COUNT = 14)

/// The six research tracks.
ULVAR_ENUM(ResearchArea, Terraforming, Navigation, Intelligence, VessaProject, Economy, Science, COUNT)

ULVAR_ENUM(GamePhase, NONE, StartPhase, RotateSectorPhase, SelectFactionPhase, FactionAuctionPhase,
           InitialMinePlacementPhase, SelectInitialBoosters, IncomePhase, VessaPhase, ActionPhase, PassiveCharging,
           RoundEndPhase, EndPhase)

/// The scenarios; NONE is a free game.
ULVAR_ENUM(ChallengeType, NONE, TheSpiceMustFlow, Fahrenheit451, FinalFrontier, PropertyTax, PlanetKiller,
           TheHitchhikersGuideToTerraforming, RingWorld, AllHailTheBugKing, SquidProQuo, CrimsonPlague, Reravadude,
           MorePower, TheDroidAwakens, WaterWorld, TestNewComponents)

ULVAR_ENUM(FactionSelectionMethod, PlayerChoice, Random, Assigned, Limited)

ULVAR_ENUM(OptionalRuleOptions, FirstGameSetup, PassingPlayerOrder, DelayPowerAccept, LastPlayerRotatesTiles,
           FactionAuction, COUNT)

/// The kind of answer that a pending decision waits for.
ULVAR_ENUM(ReplyType, Integer, Bool, IntegerList, ActionList, EnumList)

/// Where an action record or a score comes from.
ULVAR_ENUM(Source, None, StandardTechTile, AdvancedTechTile, VessaTrack, EconTrack, ScienceTrack, RoundScoring,
           RoundBooster, PlanetaryInstitute, Academy, Faction, Federation, PassiveCharge, QICAction, Handicap,
           Challenge)

ULVAR_ENUM(PreconditionType, LogicalAnd, LogicalOr, HasMinResources, HasMaxResources, CanPlaceSpecificMine,
           CanPlaceAnyMine, CanUpgradeSpecificBuilding, HasOpponentWithinRangeOfSpecificPlanet,
           HasOpponentWithinRangeOfUpgradableMine, HasUpgradableMine, CanStartVessaProject,
           CanStartSpecificVessaProject, HasTechTileToCover, CanAdvanceInSpecificResearch, CanFormFederation,
           HasGreenFederation, HasAnyFederation, AnyFederationTokensLeft, CanGainTechTile, CanAdvanceAnyResearch,
           CanDestroyPlanet, HasPlanetOfType)

/// The kind of an action record.
ULVAR_ENUM(ActionType, Optional, Continue, StartGame, ScoringAndEndGame, ChangeGamePhase, SelectFaction,
           StartInitialMinePlacements, ChangeVessaPhaseAction, ChangePlanetTypeBonus, ZivavVessaPhase, SelectAction,
           GainResource, SpendResource, ChangeSpendPowerValue, CreateVevizoExchange, AddIncome, AddTrigger,
           AddSpecialAction, RemoveIncome, RemoveTrigger, RemoveSpecial, GainResourcePerStructure,
           GainResourcePerPlanet, GainResourcePerPlanetType, GainResourcePerSector, GainResourcePerVessaPlanet,
           GainResourcePerFederation, GainResourcePerFederationStructure, GainResourcePerSatellite, BurnPower,
           MovePower, RoundStart, RoundEnd, VessaPhaseNonZivav, StepPlanet, ColonizeNewType, BuildMine, BuildVessaMine,
           BuildSecondaryMine, UpgradeToTradingStation, UpgradeToResearchLab, UpgradeToPlanetaryInstitute,
           UpgradeToAcademy, StartVessaProject, SelectRoundBooster, ConvertTransdim, AcceptPower, PlaceLostPlanet,
           GainTechTile, CoverTechTile, FormFederation, GainFederationToken, AdvanceResearch, RescoreFederation, Pass,
           PlaceStructureFreely, RotateSector, ChangeTerraformingCost, ChangeVessaProjectCost, ChangeRange,
           GainTerranResources, ChangeFederationPowerLevel, ChangeInstituteAcademyPowerLevel, ChangeUnableToGainQIC,
           UseBrainstoneOnPowerSpend, UseBrainstoneAsTokenLost, SwapPlanetaryInstitute, PlaceSpaceStation,
           ChangeUnableToGainNavigation, PlaceVessaformerInVessaArea, DowngradeResearchLab, UpgradeLowestResearch,
           PlayerTurn, EndTurn, ChangePlayer, CheckForOpponentGainPower, FactionBid, ResolveAuction, DestroyPlanet)

/// What a player can choose to do, free exchanges first.
ULVAR_ENUM(Enumerated, None, Exch4pw1q, Exch3pw1o, Exch4pw1k, Exch1pw1c, Exch1q1o, Exch1k1c, Exch1o1c, Exch1o1t,
           Exch3pw3c, Exch2pw2c, Exch4pw1o1c, Exch6pw2o, Exch4c1q, Exch3c1o, Exch4c1k, Act3pw2t, Act3pw1step, Act4pw2k,
           Act4pw7c, Act4pw2o, Act5pw2step, Act7pw3k, Act2qVP_types, Act3qRescoreFed, Act4qTech, ChallengeAct3p2range,
           ChallengeAct4p1c1o1k, ChallengeAct4qfed, ChallengeAct5q2adv, EndTurn, PlayerBuildMine,
           PlayerBuildTradingStation, PlayerBuildResearchLab, PlayerBuildPlanetaryInstitute, PlayerBuildAcademy,
           PlayerAdvanceResearch, PlayerStartVessaProject, PlayerFormFederation, PlayerBooster,
           PlayerFactionExhaustableAction, PlayerAcademyExhaustableAction, PlayerPlanetaryInstituteExhaustableAction,
           PlayerBurn, Pass, AdvancedTechKnowledge3, AdvancedTechOre3, AdvancedTechQIC5c, StandardTechPower4,
           MaxResources, MaxPower, Skip_OnlyForPlanning, ChallengeAdvTechDestroyPlanet, ChallengeAct1k3o,
           ChallengeAct4c8vp, ChallengeAct3pTransdim)

ULVAR_ENUM(InGameHelpType, AcceptPower, AdvanceResearch, FactionBid, FormFederation, GainTechTile, PlaceStructureFreely,
           RotateSector, SelectFactionNormal, SelectFactionForAuction, SelectRoundBooster, StartVessaProject, GainPower,
           SpendPower, SpendToken, IncomePhase, COUNT)

ULVAR_ENUM(WarningType, BurningBrainstone, SpendTokenFromBowl3, DontNeedToTakeSpecialAction, ShouldUseSpecialAction,
           VessaProjectLastRound, COUNT)

/// Tiles and boosters with a value from `COUNT_STANDARD` on occur in scenarios only.
ULVAR_ENUM(SpecificStandardTechTile, OreQIC, KnowledgePerPlanetType, PowerLevelTo4, Score7, IncomeOrePower,
           IncomeKnowledgeCredit, Score3WhenVessaMine, Income4Credit, Action4Power, Range1, FreeStep, Act1k3o, Act4c8vp,
           COUNT_WITH_CHALLENGES, COUNT_STANDARD = 9)

ULVAR_ENUM(SpecificAdvancedTechTile, PassScore3PerFederation, Score2WhenAdvanceResearch, ActionQIC5Credit,
           Score2PerMine, PassScore3PerResearchLab, OrePerSector, PassScore1PerPlanetType, Score2PerVessa,
           Score4PerTradingStation, Score2PerSector, Action3Ore, Score5PerFederation, Action3Knowledge, Score3WhenMine,
           Score3WhenTradingStation, Score1PerSatellite, Score5PerAcademyPlanetaryInstitute,
           Action10PowerToDestroyPlanet, PassScore1PerVessa, COUNT_WITH_CHALLENGES, COUNT_STANDARD = 15)

ULVAR_ENUM(SpecificFederation, Score12, Score8QIC, Score8Tokens2, Score7Ore2, Score7Credits6, Score6Knowledge2,
           VevuvuOreKnowledgeCredits2, Score4QIC2EndResourceBonus, COUNT_WITH_CHALLENGES, STANDARD_COUNT = 6,
           COUNT_WITH_VEVUVU)

ULVAR_ENUM(SpecificRoundBooster, IncomeKnowledgeOre, IncomeOre2Tokens, IncomeQIC2Credits, Income2Credits_FreeStep,
           Income2Power_TempRange3, IncomeOre_PassScore1PerMine, IncomeOre_PassScore2PerTradingStation,
           IncomeKnowledge_PassScore3PerResearchLab, Income4Power_PassScore4PerInstituteAcademy,
           Income4Credits_PassScore1PerVessa, Income2QIC4PowerNegativeOre, Income2Credits_Pass3PerFederation,
           COUNT_WITH_CHALLENGES, COUNT_STANDARD = 10)

ULVAR_ENUM(SpecificRoundScoring, Step2, AdvanceResearch2, Mine2, Federation5, TradingStation4, MineVessa4,
           InstituteAcademy5, TradingStation3, MineVessa3, AdvanceResearchNegative5, COUNT_WITH_CHALLENGES,
           COUNT_STANDARD = 9)

ULVAR_ENUM(SpecificEndScoring, Structures, StructuresInFederation, PlanetTypes, VessaPlanets, Sectors, Satellites,
           Research, LeastResearch, COUNT_WITH_CHALLENGES, COUNT_STANDARD = 6)

/// The platform's kinds of game.
ULVAR_ENUM(GameType, Ranked, Casual, Local, Tutorial, Replay, League, Competition)

ULVAR_ENUM(RankedGameTimeMode, Linear, ChessClock)

/// What happens to a player of a custom game whose time runs out.
ULVAR_ENUM(CustomGameTimeoutMode, Win, AI, Skip)

/// The entry of Player::Resources that counts a player's buildings of one kind; Academy means the first academy.
constexpr Resource CounterOf(Structure structure) { return static_cast<Resource>(+structure + +Resource::Mines); }

/// Whether factions come from such planets. All others can only be settled by special means.
constexpr bool IsHomeKind(PlanetType type) { return type <= PlanetType::Ice; }
constexpr int HomeKinds = +PlanetType::Ice + 1;

constexpr PlanetType HomePlanetOf(Faction faction) { return static_cast<PlanetType>(+faction / 2); }

}  // namespace ulvar
