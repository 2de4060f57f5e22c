#pragma once

#include "ai/nn/HexNet.h"

namespace ulvar::nn {

/// For developers: compares what learning expects of a small change to what the change really does, and prints both
/// slopes and how far they lie apart. The errors of the net must be those of the lesson, as PassBackErrors leaves them.
/// Where something hardly matters, rounding hides its effect.
class GradientPrinter {
public:
    GradientPrinter(HexNet& net, HexNet::Cells& cells, HexNet::Lesson lesson, std::vector<float> inputs)
        : net_(net), cells_(cells), lesson_(std::move(lesson)), inputs_(std::move(inputs)) {}

    /// The points, then layer by layer what matters most there.
    void CheckNet();

    /// All inputs of a layer, which can't be the first one, when they move where its errors lead them. So layers of
    /// every kind can be checked.
    void CheckInputs(int layer);
    /// Any weight, if the caller knows its input and the error of its output.
    void CheckWeight(float& weight, float input, float error);
    /// A weight of the plain net.
    void CheckScoreWeight(int layer, int from, int to);
    /// A weight of a residual layer, into its middle or from there; a constant one if `channel` is negative.
    void CheckResidualWeight(int layer, int place, int channel, int outChannel, bool intoMiddle);
    void CheckPoolingWeight(int layer, int pooled, int outChannel);

private:
    /// Moves something away from where it was before, by so much.
    using Shift = std::function<void(HexNet::Cells&, float)>;
    void Check(const Shift& shift, float step, int firstLayer, float wanted, const std::string& remark);
    void Check(float& weight, float wanted, const std::string& remark);
    std::string Remark() const;
    void CheckBlock(int layer);

    HexNet& net_;
    HexNet::Cells& cells_;
    HexNet::Lesson lesson_;
    std::vector<float> inputs_;
};

}  // namespace ulvar::nn
