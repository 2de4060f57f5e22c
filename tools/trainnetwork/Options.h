#pragma once

#include "ai/search/PickMove.h"
#include "ai/search/PositionExample.h"

#include <map>
#include <span>

namespace ulvar {

/// What a network learns from: what the players thought of all their moves, or how the moves that they made turned out.
ULVAR_ENUM(TrainingLessons, Thoughts, Moves)

/// What the command line asks for.
struct TrainingOptions {
    std::string Folder;
    NetworkType Network = NetworkType::Combo;
    MoveTaste Moves = MoveTaste::Favourite;
    TrainingLessons Lessons = TrainingLessons::Thoughts;
    std::map<std::string, int> Numbers{{"--seats", 2},  {"--games", 600}, {"--simulations", 4},
                                       {"--passes", 2}, {"--jobs", 2},    {"--workers", 1},
                                       {"--batch", 1},  {"--pooling", 0}, {"--show", 0}};

    int operator[](const std::string& name) const { return Numbers.at(name); }
    std::string FileOfGames() const;
};

extern const char* const TrainingHelp;

/// What can't be used is a std::invalid_argument that names it.
TrainingOptions ParseTrainingOptions(std::span<char* const> arguments);

}  // namespace ulvar
