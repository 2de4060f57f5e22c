#pragma once

#include "ai/nn/Workers.h"
#include "ai/search/PositionExample.h"
#include "rules/base/SubtractiveRandom.h"

#include <memory>

namespace ulvar {

/// A network that learns from games between computer players which moves are promising and how positions end. The game
/// itself does without: developers train networks and let players ask them.
///
/// Any number of players can share a network as long as it does not learn. Each brings a memory of its own.
class PositionNetwork {
public:
    class Memory {
    public:
        virtual ~Memory() = default;
        /// Threads that help to look at positions, if there are any.
        nn::Workers* Helpers = nullptr;
    };

    /// A network that knows nothing yet, for games with as many players and hexes as this one.
    static std::unique_ptr<PositionNetwork> Create(NetworkType type, const Game& game, SubtractiveRandom& random);
    virtual ~PositionNetwork() = default;

    virtual NetworkType Type() const = 0;
    virtual std::unique_ptr<Memory> CreateMemory() const = 0;

    /// How likely a good player makes each of the moves, given by their classes. Empty if the network can't tell.
    virtual std::vector<float> RateMoves(Memory& memory, const PositionExample& position,
                                         const std::vector<int>& moves) const = 0;
    /// For each seat, how many points more than the mean of all players it will have in the end.
    virtual std::vector<float> ForeseePoints(Memory& memory, const PositionExample& position) const = 0;

    /// Learns from an example. Where `collect` is set, nothing changes until LearnCollected.
    virtual void Learn(Memory& memory, const PositionExample& example, bool collect) = 0;
    virtual void LearnCollected() {}
    /// Shows developers what else there is to know about it, with a position whose end is known.
    virtual void Print(Memory&, const PositionExample&) {}

    /// The files get names of their own in the folder.
    virtual void Save(const std::string& folder) const = 0;
    virtual void Load(const std::string& folder) = 0;

    /// The points behind an output of 1.
    static constexpr float PointsPerOutput = 12.2f;
};

}  // namespace ulvar
