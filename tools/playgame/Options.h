#pragma once

#include "ai/GameRunner.h"
#include "ai/search/Simulator.h"
#include "rules/engine/GameLogicController.h"

#include <span>

namespace ulvar {

/// What the command line asks for.
struct PlaygameOptions {
    int Seats = 4;
    /// As many as fit the seats unless given.
    std::optional<int> Sectors;
    std::optional<int> Seed;
    ChallengeType Scenario = ChallengeType::NONE;
    std::vector<bool> Rules = std::vector<bool>(+OptionalRuleOptions::COUNT);
    ulvar::FactionSelectionMethod FactionSelectionMethod = FactionSelectionMethod::PlayerChoice;
    /// Those on offer; empty for all.
    std::vector<Faction> Factions;
    /// One name for each seat, or one for all.
    std::vector<std::string> Players{"random"};
    /// What the first player has ahead of the others: resources with each income, and another way to search.
    ResourceList Handicap;
    std::vector<SearchTrial> Trials;
    /// Many games are played without a word about each.
    std::optional<int> Games;
    /// So many of them are played side by side.
    int Jobs = 1;
    /// How many times faster than usual players think who go by the clock.
    int Haste = 1;
    /// Check the whole game after every decision.
    bool Check = false;
    /// Draw the board before each round, and tell what computer players thought of their moves.
    bool Board = false;
    bool Explain = false;
    /// Tell before each round which federations are possible, and what their searches had still to try.
    bool Federations = false;
    bool FederationSearches = false;
    bool StopAtStart = false;
    std::optional<std::string> SaveFile;
    bool Help = false;
};

extern const char* const PlaygameHelp;

/// A value that can't be used is a std::invalid_argument that names it.
PlaygameOptions ParseOptions(std::span<char* const> arguments);

/// Creates the computer players of one game. Seats with a handicap get its income in `game` at once.
GameRunner::Seats CreatePlayers(const PlaygameOptions& options, Game& game);
const std::string& PlayerOf(const PlaygameOptions& options, int seat);

}  // namespace ulvar
