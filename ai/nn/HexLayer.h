#pragma once

#include "ai/nn/HexGrid.h"
#include "ai/nn/WeightFile.h"
#include "ai/nn/Weights.h"
#include "ai/nn/Workers.h"

#include <memory>

namespace ulvar::nn {

/// The kinds of layers, with the numbers that stand for them in weight files.
ULVAR_ENUM(HexLayerType, None, Convolutional, Residual, Mobile)

/// A layer of a net that looks at a board. For every cell of the board it turns some numbers, the channels, into
/// others, and takes into account what the neighbours have. The weights are the same everywhere on the board: what a
/// layer learns in one corner it knows in all.
///
/// As with any net, the weights serve any number of users, who bring their own cells.
class HexLayer {
public:
    struct Plan {
        std::shared_ptr<const HexGrid> Grid;
        int Channels = 0;
        float LearningRate = 0;
        /// Whether inputs of 0 are skipped.
        bool Sparse = true;
        /// Whether each cell also gets to know about the whole board.
        bool Pooling = false;
    };

    /// What one user has in the layer. Tables have a row for each cell of the board and a column for each channel.
    struct Cells {
        Table Inputs;
        /// Between the two steps of layers that have two.
        Table Middle;
        Table Outputs;
        /// What belongs to no cell; only a first layer listens to it.
        std::vector<bool> OtherInputs;
        /// Mean and greatest value of each channel over the board, and where the greatest was.
        std::vector<float> Pooled;
        std::vector<int> GreatestAt;

        // How much greater the same numbers should have been; empty until something is to be learnt.
        Table InputErrors;
        Table MiddleErrors;
        Table OutputErrors;
        std::vector<float> PooledErrors;

        struct ActiveInput {
            int Channel;
            float Value;
        };
        /// For each cell the inputs that have an effect, noted for the time of a run.
        std::vector<std::vector<ActiveInput>> Active;
    };

    HexLayer(Plan plan, int inChannels) : plan_(std::move(plan)), inChannels_(inChannels) {}
    virtual ~HexLayer() = default;

    virtual HexLayerType Type() const = 0;
    int InChannels() const { return inChannels_; }
    int OutChannels() const { return plan_.Channels; }
    const HexGrid& Grid() const { return *plan_.Grid; }

    Cells CreateCells() const;
    virtual void Run(Cells& cells, Workers* workers) const = 0;

    void ClearErrors(Cells& cells) const;
    /// Leads the errors of the outputs back to the inputs and, if `learn` is set, improves the weights on the way.
    virtual void PassBack(Cells& cells, bool learn) = 0;

    virtual void ForEachLine(const std::function<void(const WeightLine&)>& visit) = 0;

protected:
    void RefuseUnlessSparse(const char* error) const;

    Plan plan_;
    int inChannels_;
};

}  // namespace ulvar::nn
