#pragma once

#include "ai/search/PositionNetwork.h"

#include <span>

/// What the networks that look at positions share.
namespace ulvar::NetworkParts {

template <class Cells>
struct CellMemory final : PositionNetwork::Memory {
    explicit CellMemory(Cells newCells) : cells(std::move(newCells)) {}
    Cells cells;
};

template <class Cells>
Cells& CellsIn(PositionNetwork::Memory& memory) {
    return dynamic_cast<CellMemory<Cells>&>(memory).cells;
}

/// Puts what is known for each described player in the order of seats. Outputs of one player are `step` apart.
std::vector<float> PointsBySeat(const PositionExample& position, std::span<const float> outputs, std::size_t step);

/// For each player, in the order of the flags: the points, then for each hex whether a structure will stand there.
std::vector<float> TargetsOf(const PositionExample& example, const std::vector<int>& hexesInPlay);
/// As above, but only what each player will have in all.
std::vector<float> TotalsOf(const PositionExample& example);

std::string PathFor(const std::string& folder, const std::string& kind, int numPlayers, const std::string& rest);

}  // namespace ulvar::NetworkParts
