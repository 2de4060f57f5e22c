/*
 * Sets up and resets what a user of a layer brings along. CreateCells leaves the error tables
 * empty; ClearErrors makes them when first called and zeroes them at each call, so it must come
 * before errors are written.
 */
#include "ai/nn/HexLayer.h"


namespace ulvar::nn {

HexLayer::Cells HexLayer::CreateCells() const {
    const int numCells = Grid().NumCells();
    const auto numChannels = static_cast<std::size_t>(OutChannels());
    Cells cells;
    cells.Inputs = Table(numCells, InChannels());
    cells.Middle = Table(numCells, OutChannels());
    cells.Outputs = Table(numCells, OutChannels());
    cells.Pooled.resize(2 * numChannels);
    cells.GreatestAt.resize(numChannels);
    cells.Active.resize(static_cast<std::size_t>(numCells));
    return cells;
}

void HexLayer::ClearErrors(Cells& cells) const {
    const int numCells = Grid().NumCells();
    // No rows means that these cells have not been used for learning yet.
    if (cells.OutputErrors.Rows() == 0) {
        cells.InputErrors = Table(numCells, InChannels());
        cells.MiddleErrors = Table(numCells, OutChannels());
        cells.OutputErrors = Table(numCells, OutChannels());
    }
    for (Table* errors : {&cells.InputErrors, &cells.MiddleErrors, &cells.OutputErrors}) errors->Fill(0);
    cells.PooledErrors.assign(cells.Pooled.size(), 0);
}

void HexLayer::RefuseUnlessSparse(const char* error) const {
    if (!plan_.Sparse) throw std::logic_error(error);
}

}  // namespace ulvar::nn
