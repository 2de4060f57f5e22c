/*
 * Adds, subtracts and negates resource lists in place, and turns a player's bitboards into lists
 * of hexes. The list functions look up the first entry of a resource, so they expect at most one
 * entry for each resource in the list they change.
 */
#include "rules/economy/PlayerController.h"

#include <algorithm>

namespace ulvar::PlayerController {

namespace {

ResourceList::iterator Find(ResourceList& list, Resource resource) {
    return std::ranges::find(list, resource, &ResourceAndAmount::Resource);
}

}  // namespace

void AddResourceAndAmounts(ResourceList& list, const ResourceList& add) {
    for (const ResourceAndAmount& added : add) {
        if (const auto present = Find(list, added.Resource); present != list.end())
            present->Amount += added.Amount;
        else
            list.push_back(added);
    }
}

// Taking 3 ore and 1 credit from a list with 2 ore empties the list and returns 1 ore and 1
// credit. An entry that is used up is erased, so no zero stays behind.
ResourceList SubstractResourceAndAmounts(ResourceList& list, const ResourceList& substract) {
    ResourceList uncovered;
    for (const auto& [resource, amount] : substract) {
        const auto present = Find(list, resource);
        if (present == list.end()) {
            uncovered.push_back({resource, amount});
            continue;
        }
        const int rest = present->Amount - amount;
        if (rest < 0) uncovered.push_back({resource, -rest});
        if (rest > 0)
            present->Amount = rest;
        else
            list.erase(present);
    }
    return uncovered;
}

ResourceList& InvertResourceAndAmounts(ResourceList& list) {
    for (ResourceAndAmount& entry : list) entry.Amount = -entry.Amount;
    return list;
}

std::vector<int> ListOfStructureLocations(const Player& player, Structure type) {
    return Bitboard::bitlist(player.StructureBitboards[type]);
}

std::vector<int> ListOfFederationLocations(const Player& player, bool satellitesOnly, bool includeSpaceStation) {
    Bitboard locations = player.FederationsBitboard;
    if (satellitesOnly) {
        // Satellites are the federation hexes without a building of this player. Space stations
        // have a set of their own and need the second step; without satellitesOnly,
        // includeSpaceStation changes nothing.
        locations &= ~player.StructureBitboards[Structure::ALL];
        if (!includeSpaceStation) locations &= ~player.SpaceStationBitboard;
    }
    return Bitboard::bitlist(locations);
}

}  // namespace ulvar::PlayerController
