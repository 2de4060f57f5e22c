/*
 * Spreads one straight line for each of 106 move classes into a table of values by class and
 * round, while compiling. Experience::Expect adds the value from PriorOf to its averages once
 * there are results for the seat and class; before that it answers 0. The rows stand in the order
 * of the class numbers, so the constants in MoveClass.h and the rows of trends have to change
 * together.
 */
#include "ai/search/MovePriors.h"

#include "ai/search/MoveClass.h"

namespace ulvar {
namespace {

/// A line over the rounds.
struct Trend {
    // Added once for each round after the first.
    double slope = 0;
    // The value in round 0.
    double start = 0;
};

// Row i belongs to class 306 + i.
constexpr int firstTrend = MoveClass::BuildMine;
// The rows reach from BuildMine at 306 to BurnPower at 411 without a gap. A row put in or taken
// out moves all later ones to another class, and if rows are too few the compiler quietly fills up
// with zeros.
constexpr std::array<Trend, 106> trends{{
    {0.12, -0.57},   // BuildMine
    {-0.12, 1.26},   // TradingStation
    {0.34, -2.53},   // ResearchLab
    {0.22, 0.08},    // PlanetaryInstitute
    {1.06, -6.41},   // Academy
    {-0.1, 0.26},    // AdvanceResearch
    {-0.21, 2.29},   // StartVessaProject
    {-0.29, 2.15},   // FormFederation
    {-0.08, 1.52},   // power actions
    {-0.27, 1.91},   //
    {-0.28, 2.49},   //
    {0.04, 0.77},    //
    {-0.14, 1.86},   //
    {0.03, -0.57},   //
    {0, 0.94},       //
    {0.08, 0.37},    // QIC actions
    {0.9, -3.66},    //
    {0.68, -3.63},   //
    {0.2, 0.06},     // TechPower4
    {0, 0.09},       // TechQIC5Credits
    {0, 0},          // TechOre3
    {0, 0},          // TechKnowledge3
    {0.02, -0.49},   // BoosterStep
    {0.31, -1.06},   // BoosterRange
    {0.22, 0.01},    // PassPoor
    {0.22, 0.01},    // PassFair
    {0.22, 0.01},    // PassRich
    {-0.17, 3.66},   // EndTurn
    {-0.02, -1.4},   // AcceptPower
    {0.13, -0.98},   //
    {0.02, -0.77},   //
    {0, -0.03},      //
    {0.41, -2.42},   // RefusePower
    {0.08, -0.82},   //
    {0.07, -1.13},   //
    {0, -0.12},      //
    {0.04, 1.31},    // ResearchTrack
    {-0.07, 2.68},   //
    {0.02, 2.17},    //
    {0.15, 1.39},    //
    {-0.31, 2.63},   //
    {-0.49, 3.51},   //
    {0, 0},          // CoverTile
    {0, 0},          //
    {0, 0},          //
    {0, 0},          //
    {0, 0},          //
    {0, 0},          //
    {0, 0},          //
    {0.47, -2.82},   // FederationToken
    {0.3, -1.86},    //
    {0.32, -1.88},   //
    {-0.06, -0.04},  //
    {0.29, -1.73},   //
    {0.28, -1.64},   //
    {0.39, -1.89},   // TechTile
    {0.51, -2.38},   //
    {0.48, -2.29},   //
    {0, 0},          //
    {1.56, -6.11},   //
    {1.25, -5.22},   //
    {1.21, -5.11},   //
    {-0.86, 3.41},   //
    {-0.87, 3.61},   //
    {0.3, -1.39},    //
    {-0.03, 0.11},   //
    {0.21, -0.86},   //
    {0.05, -0.09},   //
    {-0.06, 0.15},   //
    {0.13, -0.52},   //
    {0.09, -0.28},   // Option
    {-0.34, 1.59},   //
    {0, 0},          // without a move
    {0, 0},          //
    {-0.24, 0.88},   // RoundBooster
    {-0.09, 0.43},   //
    {-0.01, 0.06},   //
    {0.21, -0.72},   //
    {0.2, -0.78},    //
    {0, 0},          //
    {0, 0},          //
    {0.08, -0.36},   // SpendBrainstone
    {0.02, -0.09},   //
    {-0.11, 0.39},   // LoseBrainstone
    {0, -0.04},      //
    {0, 0},          //
    {0, 0},          //
    {-0.21, 1.07},   // FactionAction
    {-0.01, 0.16},   // AcademyAction
    {0.02, 0.01},    // BoosterAction
    {0.06, -0.08},   //
    {0.21, -1.09},   // Exchange
    {0.13, -0.75},   //
    {0.41, -2.04},   //
    {0.12, -0.5},    //
    {0.09, -0.74},   //
    {0.15, -0.66},   //
    {0.02, -0.1},    //
    {0.41, -2.02},   //
    {0.78, -3.11},   //
    {0.07, -0.11},   //
    {-0.04, 0.23},   //
    {-0.11, -0.02},  //
    {0.21, -0.67},   //
    {0.36, -0.88},   //
    {0.29, -1.11},   // BurnPower
}};

using Priors = std::array<std::array<float, 6>, MoveClass::COUNT>;

constexpr Priors priors = [] {
    // Starts with zeros, which remain for the classes without a line: Other and the hexes below
    // 306, and everything from ChooseFaction at 412 on.
    Priors values{};
    // Rounds count from 0 to 5. Academy starts at -6.41 and gains 1.06 a round, so it reaches 5 *
    // 1.06 - 6.41 = -1.11 in the last one.
    for (std::size_t i = 0; i < trends.size(); ++i)
        for (std::size_t round = 0; round < 6; ++round)
            values[firstTrend + i][round] =
                static_cast<float>(trends[i].slope * static_cast<double>(round) + trends[i].start);
    return values;
}();

}  // namespace

// Both lookups are checked: a round above 5 or a class outside the table throws, and so does a
// negative class, as it turns into a huge index.
float PriorOf(int moveClass, std::size_t round) { return priors.at(static_cast<std::size_t>(moveClass)).at(round); }

}  // namespace ulvar
