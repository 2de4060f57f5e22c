/*
 * Works out once, when a grid is made, which cells lie around which, so that layers can look
 * neighbours up instead of reckoning with rows and columns. The constructor picks a table of steps
 * for the row, fills cellsAt_ with the cell at each place, and notes the same pair the other way
 * round in sources_.
 */
#include "ai/nn/HexGrid.h"

namespace ulvar::nn {
namespace {

struct Step {
    int rows;
    int columns;
};
using Steps = std::array<Step, HexGrid::NumPlaces>;

// Weight files rely on the order of the places. Opposite neighbours are three places apart.
constexpr Steps slantedSteps{{{1, -1}, {1, 0}, {0, 1}, {-1, 1}, {-1, 0}, {0, -1}, {0, 0}}};
constexpr Steps evenRowSteps{{{-1, 0}, {0, 1}, {1, 0}, {1, -1}, {0, -1}, {-1, -1}, {0, 0}}};
constexpr Steps oddRowSteps{{{-1, 1}, {0, 1}, {1, 1}, {1, 0}, {0, -1}, {-1, 0}, {0, 0}}};

}  // namespace

HexGrid::HexGrid(int width, int height, Rows rows)
    : cellsAt_(static_cast<std::size_t>(width) * static_cast<std::size_t>(height)), sources_(cellsAt_.size()) {
    for (int row = 0; row < height; ++row)
        for (int column = 0; column < width; ++column) {
            const int cell = column + row * width;
            const Steps& steps = rows == Rows::Slanted ? slantedSteps : row % 2 == 0 ? evenRowSteps : oddRowSteps;
            for (std::size_t place = 0; place < steps.size(); ++place) {
                // With Offset rows, width 5 and cell 7 (row 1, column 2), place 0 is row 0, column
                // 3: cell 3, whose sources then gain {7, 0}.
                const int otherRow = row + steps[place].rows;
                const int otherColumn = column + steps[place].columns;
                const bool isOnGrid = otherRow >= 0 && otherRow < height && otherColumn >= 0 && otherColumn < width;
                const int other = isOnGrid ? otherColumn + otherRow * width : -1;
                cellsAt_[static_cast<std::size_t>(cell)][place] = other;
                if (isOnGrid) sources_[static_cast<std::size_t>(other)].push_back({cell, static_cast<int>(place)});
            }
        }
}

}  // namespace ulvar::nn
