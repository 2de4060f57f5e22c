#pragma once

#include "ai/nn/HexNet.h"
#include "ai/search/PositionNetwork.h"

namespace ulvar {

/// A network that looks at the board hex by hex. Besides moves and points, it foresees which hexes each player will
/// hold.
class ComboNetwork final : public PositionNetwork {
public:
    /// As a Combo it has light layers. As a Residual it has layers that learn more and take longer.
    ComboNetwork(NetworkType type, const Game& game, bool pooling, SubtractiveRandom& random);

    NetworkType Type() const override { return type_; }
    std::unique_ptr<Memory> CreateMemory() const override;
    std::vector<float> RateMoves(Memory& memory, const PositionExample& position,
                                 const std::vector<int>& moves) const override;
    std::vector<float> ForeseePoints(Memory& memory, const PositionExample& position) const override;

    /// Examples are never collected: it learns from each at once.
    void Learn(Memory& memory, const PositionExample& example, bool collect) override;
    /// Learns from the move that was made, by how the game ended, instead of from what a search thought of all moves.
    void LearnFromMoveMade(Memory& memory, const PositionExample& example);
    /// From now on a Residual that was made without pooling learns what each hex should know about the whole board. It
    /// is saved in the folder at once.
    void AddPooling(const std::string& folder, SubtractiveRandom& random);

    /// What it thinks of the moves, what it finds on the board, and whether its errors lead it the right way.
    void Print(Memory& memory, const PositionExample& example) override;

    void Save(const std::string& folder) const override { net_.Save(PathIn(folder)); }
    void Load(const std::string& folder) override { net_.Load(PathIn(folder)); }

private:
    std::string PathIn(const std::string& folder) const;
    std::vector<float> InputsOf(const PositionExample& position) const;
    nn::HexNet::Lesson LessonOf(const PositionExample& example) const;
    nn::HexNet::Cells& Look(Memory& memory, const PositionExample& position) const;

    NetworkType type_;
    bool pooling_;
    nn::HexNet net_;
};

}  // namespace ulvar
