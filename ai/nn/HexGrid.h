#pragma once

#include <array>
#include <span>
#include <vector>

namespace ulvar::nn {

/// A rectangular board of hexes. The cell at a column and a row has the index column + row * width, and its seven
/// places are its six neighbours and, last, the cell itself.
class HexGrid {
public:
    static constexpr int NumPlaces = 7;

    enum class Rows {
        /// Each row begins half a hex further to one side than the row before.
        Slanted,
        /// Odd rows begin half a hex further to the right.
        Offset
    };

    HexGrid(int width, int height, Rows rows);

    int NumCells() const { return static_cast<int>(cellsAt_.size()); }

    /// The cell at each place, -1 beyond the edge.
    const std::array<int, NumPlaces>& CellsAt(int cell) const { return cellsAt_[static_cast<std::size_t>(cell)]; }

    /// A cell, and the place that the cell which asks for it has there.
    struct Source {
        int Cell;
        int Place;
    };
    /// All cells that have this cell at one of their places, in the order of their indices.
    std::span<const Source> SourcesOf(int cell) const { return sources_[static_cast<std::size_t>(cell)]; }

private:
    std::vector<std::array<int, NumPlaces>> cellsAt_;
    std::vector<std::vector<Source>> sources_;
};

}  // namespace ulvar::nn
