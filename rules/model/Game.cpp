/*
 * Turns a game into a working copy of another, either newly constructed or refilled in place.
 * ValueCopyBase does the work and treats state in three ways: plain values are assigned,
 * components that stay fixed are shared by pointer, and records that play changes go through the
 * refresh helpers. History and queue come before players and boosters, because they may still hold
 * the same records.
 */
#include "rules/model/Game.h"

#include "rules/model/Refresh.h"

namespace ulvar {

namespace {

// Both dictionaries are walked in step, so RefreshKeys has to come first: without equal keys in
// equal order, a player would receive another seat's state.
void RefreshPlayers(Dictionary<Guid, Player>& copy, const Dictionary<Guid, Player>& source, bool setAllPlayersToAI) {
    RefreshKeys(copy, source);
    for (auto to = copy.begin(); const auto& from : source) {
        Player& player = (to++)->second;
        player.ValueCopyBase(from.second, setAllPlayersToAI);
        // Comes after the copy so that the source's flag cannot stand: when AI plays all seats,
        // nobody counts as dropped out.
        if (setAllPlayersToAI) player.DroppedOut = false;
    }
}

// Boosters are matched by position. Assigning a whole booster would copy the pointer in
// IncomeAction and leave both games with one action object.
void RefreshBoosters(std::vector<RoundBooster>& copy, const std::vector<RoundBooster>& source) {
    copy.resize(source.size());
    for (std::size_t i = 0; i < source.size(); ++i)
        ForEachMember<RoundBooster>(
            [&](std::string_view, auto member) { Refresh(copy[i].*member, source[i].*member); });
}

}  // namespace

Game::Game() = default;
Game::Game(const Game& copyFrom, bool copyHistory, bool setAllPlayersToAI) {
    ValueCopyBase(copyFrom, copyHistory, setAllPlayersToAI);
}
// A move takes the Copy flag over as it is, whereas ValueCopyBase sets it.
Game::Game(Game&&) = default;
Game& Game::operator=(Game&&) = default;
Game::~Game() = default;

void Game::ValueCopyBase(const Game& copyFrom, bool copyHistory, bool setAllPlayersToAI) {
    Copy = true;
    Id = copyFrom.Id;
    MetaGameInfos.CopyFrom(copyFrom.MetaGameInfos);
    // The infos are created afresh, so Version is the only part that comes from the source.
    if (copyFrom.NetworkGameInfos) NetworkGameInfos.emplace().Version = copyFrom.NetworkGameInfos->Version;
    TIdPre = copyFrom.TIdPre;
    TIdPost = copyFrom.TIdPost;

    // The history and the queue let go of the records that they share with players and components, so that those can
    // be filled in place.
    GameHistory.clear();
    // Entries are cloned one by one, but SavePoints copies pointers: both games then refer to the
    // same saved games. Without copyHistory the history stays empty.
    if (copyHistory) {
        for (const auto& entry : copyFrom.GameHistory) GameHistory.push_back(GameHistoryEntry::CopyHistory(*entry));
        StoredOfflineActions = copyFrom.StoredOfflineActions;
        SavePoints = copyFrom.SavePoints;
    }
    RoundDescription.CopyFrom(copyFrom.RoundDescription);
    // Gains and payments still waiting to be shown belong to the source and are dropped.
    EnqueuedResourceGains.clear();
    EnqueuedResourceSpending.clear();
    RandomSeed = copyFrom.RandomSeed;
    // The generator is assigned, not rebuilt from RandomSeed, which would start its sequence over.
    RandGenerator = copyFrom.RandGenerator;
    UtcNow = copyFrom.UtcNow;

    RefreshPlayers(Players, copyFrom.Players, setAllPlayersToAI);
    PlayerGuidsSorted = copyFrom.PlayerGuidsSorted;
    CurrentPlayer = copyFrom.CurrentPlayer;
    AwaitingInputFromPlayers = copyFrom.AwaitingInputFromPlayers;
    AwaitingEndTurnFromPlayers = copyFrom.AwaitingEndTurnFromPlayers;
    CurrentPlayerOrder = copyFrom.CurrentPlayerOrder;
    PassedPlayerOrder = copyFrom.PassedPlayerOrder;
    CurrentRoundIndex = copyFrom.CurrentRoundIndex;
    GamePhase = copyFrom.GamePhase;
    SectorRotationsCount = copyFrom.SectorRotationsCount;
    AvailableFactions = copyFrom.AvailableFactions;
    FactionsForAuction = copyFrom.FactionsForAuction;
    // Rankings are emptied, not copied, so the copy has none until they are computed again.
    // Clearing the inner lists keeps their memory.
    for (auto& ranks : FinalBonusRankings)
        for (auto& players : ranks) players.clear();

    OptionalRules = copyFrom.OptionalRules;
    CurrentChallenge = copyFrom.CurrentChallenge;
    CurrentChallengeStars = copyFrom.CurrentChallengeStars;
    FactionSelectionMethod = copyFrom.FactionSelectionMethod;

    // Tiles, tokens, scorings and what the research tracks give never change in play: both games hold the same ones.
    AllStandardTechTiles = copyFrom.AllStandardTechTiles;
    AllAdvancedTechTiles = copyFrom.AllAdvancedTechTiles;
    AllFederations = copyFrom.AllFederations;
    AllRoundScorings = copyFrom.AllRoundScorings;
    AllEndScorings = copyFrom.AllEndScorings;
    ResearchRankActions = copyFrom.ResearchRankActions;
    RoundScorings = copyFrom.RoundScorings;
    EndScorings = copyFrom.EndScorings;
    StandardTechsOnResearchAreas = copyFrom.StandardTechsOnResearchAreas;
    // Holds ids, not tiles: when the copy sets an area to -1, the source still shows its tile,
    // though both share the TechTile object.
    AdvancedTechsOnResearchAreas = copyFrom.AdvancedTechsOnResearchAreas;
    StandardTechsOnFreeAreas = copyFrom.StandardTechsOnFreeAreas;
    FederationTilesLeft = copyFrom.FederationTilesLeft;
    TerraformingFederation = copyFrom.TerraformingFederation;
    ResearchRankings = copyFrom.ResearchRankings;

    RefreshBoosters(RoundBoosters, copyFrom.RoundBoosters);
    // The vectors hold pointers, so plain assignment as for the tiles would let a change in the
    // copy reach the source.
    Refresh(PowerActions, copyFrom.PowerActions);
    Refresh(QICActions, copyFrom.QICActions);
    // The flags are held by value, so a use logged in one game stays unknown to the other.
    PowerActionUsedLog = copyFrom.PowerActionUsedLog;
    QICActionUsedLog = copyFrom.QICActionUsedLog;

    Map = copyFrom.Map;
    DestroyedPlanetLocations = copyFrom.DestroyedPlanetLocations;
}

}  // namespace ulvar
