/*
 * Translates between examples, which keep results by seat, and networks, whose outputs and targets
 * follow the order of example.Seats. Points are divided by PointsPerOutput on the way in and
 * multiplied by it on the way out.
 */
#include "ai/search/NetworkParts.h"

namespace ulvar::NetworkParts {

std::vector<float> PointsBySeat(const PositionExample& position, std::span<const float> outputs, std::size_t step) {
    std::vector<float> points(position.Seats.size());
    // With Seats {2, 0, 1} and a step of 3, outputs[3] belongs to seat 0. The outputs are read
    // unchecked, so they must reach that far for the last player.
    for (std::size_t i = 0; int seat : position.Seats)
        points.at(static_cast<std::size_t>(seat)) = outputs[step * i++] * PositionNetwork::PointsPerOutput;
    return points;
}

std::vector<float> TargetsOf(const PositionExample& example, const std::vector<int>& hexesInPlay) {
    std::vector<float> targets;
    for (int seat : example.Seats) {
        // Results are looked up by seat, so they must have been filled in before.
        const PlayerResult& result = example.Results.at(static_cast<std::size_t>(seat));
        for (float points : result.Points) targets.push_back(points / PositionNetwork::PointsPerOutput);
        for (int hex : hexesInPlay) targets.push_back(Contains(result.Hexes, hex) ? 1 : 0);
    }
    return targets;
}

std::vector<float> TotalsOf(const PositionExample& example) {
    std::vector<float> points;
    for (int seat : example.Seats)
        points.push_back(example.Results.at(static_cast<std::size_t>(seat)).Points.at(0) /
                         PositionNetwork::PointsPerOutput);
    return points;
}

std::string PathFor(const std::string& folder, const std::string& kind, int numPlayers, const std::string& rest) {
    return folder + "/" + kind + "_" + std::to_string(numPlayers) + "_" + rest + ".csv";
}

}  // namespace ulvar::NetworkParts
