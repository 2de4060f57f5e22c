/*
 * Turns the difference between what the net told and what a lesson says into errors, and leads
 * them back from the heads to the inputs. FindErrors or TrainActorCritic fills the errors of
 * scores, maps and moves from the cells of the last run; PassBack then takes them through the
 * score net, onto the board and down the layers. A positive error means that the number should
 * have been greater. LossOf measures the goals of FindErrors as one number, so the weights in both
 * must change together.
 */
#include "ai/nn/HexNet.h"

#include <algorithm>
#include <cmath>

namespace ulvar::nn {
namespace {

// How much each part of the net matters.
constexpr float moveWeight = 8;
// The factor 2 comes from the slope of a squared miss, so LossOf counts the first score with 1,
// not 2.
constexpr float scoreWeight = 2;
constexpr float weightOfOtherScores = 0.025f;
// Shared among the map values: 2 players, 1 map and 30 hexes leave 0.01 for each.
constexpr float mapWeight = 0.6f;

float Square(float x) { return x * x; }

/// 0 where there is nothing to divide among.
float MeanOf(float sum, std::size_t count) { return count == 0 ? 0 : sum / static_cast<float>(count); }

/// Where only one move was possible there was nothing to choose.
std::span<const int> ChoicesIn(const HexNet::Lesson& lesson) {
    return lesson.Moves.size() < 2 ? std::span<const int>() : std::span(lesson.Moves);
}

float TargetOfMove(const HexNet::Lesson& lesson, std::size_t move) {
    if (lesson.MoveProbabilities.empty()) return move == 0 ? 1 : 0;
    return lesson.MoveProbabilities.at(move);
}

}  // namespace

HexNet::Errors HexNet::FindScoreErrors(Cells& cells, const Lesson& lesson) const {
    const auto numPlayers = static_cast<std::size_t>(plan_.Players);
    const auto numScores = static_cast<std::size_t>(plan_.ScoresPerPlayer);
    const auto numMaps = static_cast<std::size_t>(plan_.MapsPerPlayer);
    const std::size_t numHexes = plan_.HexesInPlay.size();
    // This check lets the loops below read `target` without looking for the end. With 2 players, 3
    // scores, 1 map and 30 hexes there are 2 * (3 + 30) = 66 targets, and the second player begins
    // at 33.
    if (lesson.Targets.size() != numPlayers * (numScores + numMaps * numHexes))
        throw std::invalid_argument("Not the targets of this net");

    Errors errors;
    const std::size_t numMapValues = numPlayers * numMaps * numHexes;
    const float weightOfHex = MeanOf(mapWeight, numMapValues);
    cells.MapErrors.Fill(0);
    auto target = lesson.Targets.begin();
    for (std::size_t player = 0; player < numPlayers; ++player) {
        for (std::size_t score = 0; score < numScores; ++score) {
            const std::size_t output = player * numScores + score;
            const float miss = *target++ - cells.Scores.Outputs()[output];
            (score == 0 ? errors.FirstScores : errors.OtherScores) += Square(miss);
            cells.Scores.OutputErrors()[output] = miss * scoreWeight * (score == 0 ? 1 : weightOfOtherScores);
        }
        for (std::size_t i = 0; i < numMaps; ++i)
            for (int hex : plan_.HexesInPlay) {
                const auto map = static_cast<int>(player * numMaps + i);
                const auto h = static_cast<std::size_t>(hex);
                const float miss = *target++ - cells.Maps[map][h];
                errors.Maps += Square(miss);
                // Minus the slope of the cross entropy in LossOf with regard to the value before
                // Logistic, so no factor for the curve is needed.
                cells.MapErrors[map][h] = 2 * weightOfHex * miss;
            }
    }
    errors.FirstScores = MeanOf(errors.FirstScores, numPlayers);
    // With a single score per player the count is 0 and MeanOf returns 0.
    errors.OtherScores = MeanOf(errors.OtherScores, numPlayers * (numScores - 1));
    errors.Maps = MeanOf(errors.Maps, numMapValues);
    return errors;
}

HexNet::Errors HexNet::FindErrors(Cells& cells, const Lesson& lesson) const {
    Errors errors = FindScoreErrors(cells, lesson);
    // Moves that were not possible keep an error of 0.
    std::ranges::fill(cells.MoveErrors, 0.0f);
    const std::vector<float> probabilities = ProbabilitiesOf(cells.MoveRatings, lesson.Moves);
    // A lone possible move gets an error here as well; callers keep it from being passed back by
    // means of ChoicesIn.
    for (std::size_t i = 0; i < lesson.Moves.size(); ++i) {
        const float miss = TargetOfMove(lesson, i) - probabilities[i];
        errors.Moves += Square(miss);
        cells.MoveErrors[static_cast<std::size_t>(lesson.Moves[i])] = miss * moveWeight;
    }
    return errors;
}

double HexNet::LossOf(const Cells& cells, const Lesson& lesson) const {
    const auto numScores = static_cast<std::size_t>(plan_.ScoresPerPlayer);
    const std::size_t numHexes = plan_.HexesInPlay.size();
    const double weightOfHex = MeanOf(mapWeight, static_cast<std::size_t>(toMaps_.Rows()) * numHexes);
    // As good as certain: the logarithm of 0 would drown everything else.
    const auto surprise = [](double probability) { return -std::log(std::max(probability, 1e-9)); };
    double loss = 0;
    auto target = lesson.Targets.begin();
    for (int player = 0, map = 0; player < plan_.Players; ++player) {
        for (std::size_t score = 0; score < numScores; ++score) {
            const double miss =
                *target++ - cells.Scores.Outputs()[static_cast<std::size_t>(player) * numScores + score];
            loss += miss * miss * (score == 0 ? 1 : weightOfOtherScores);
        }
        for (const int end = map + plan_.MapsPerPlayer; map < end; ++map)
            for (int hex : plan_.HexesInPlay) {
                const double wanted = *target++;
                const double drawn = cells.Maps[map][static_cast<std::size_t>(hex)];
                // Cross entropy: wanted 1, drawn 0.5 and a weightOfHex of 0.01 add 2 * 0.01 *
                // 0.693 = 0.0139.
                loss += 2 * weightOfHex * (wanted * surprise(drawn) + (1 - wanted) * surprise(1 - drawn));
            }
    }
    const std::span<const int> moves = ChoicesIn(lesson);
    const std::vector<float> probabilities = ProbabilitiesOf(cells.MoveRatings, moves);
    for (std::size_t i = 0; i < moves.size(); ++i)
        loss += moveWeight * TargetOfMove(lesson, i) * surprise(probabilities[i]);
    return loss;
}

void HexNet::PassBackErrors(Cells& cells, const Lesson& lesson) {
    FindErrors(cells, lesson);
    PassBack(cells, ChoicesIn(lesson), true, false);
}

HexNet::Errors HexNet::Train(Cells& cells, const Lesson& lesson) {
    const Errors errors = FindErrors(cells, lesson);
    PassBack(cells, ChoicesIn(lesson), true, true);
    return errors;
}

HexNet::Errors HexNet::TrainActorCritic(Cells& cells, const Lesson& lesson, float advantage, float shareOfMove) {
    constexpr float caution = 0.1f;
    constexpr float leastProbability = 0.001f;
    const Errors errors = FindScoreErrors(cells, lesson);
    std::ranges::fill(cells.MoveErrors, 0.0f);
    // At least one move is needed: `at` throws if there is none. The lower bound keeps the
    // logarithm finite.
    const float probability = std::max(leastProbability, ProbabilitiesOf(cells.MoveRatings, lesson.Moves).at(0));
    // The minus sign cancels that of the logarithm below, so a positive advantage raises the
    // rating. With probability and shareOfMove 0.5 and an advantage worth one score, gain is
    // -0.025 and the error 0.693 * 0.025 = 0.0173. Dividing by shareOfMove, which must not be 0,
    // makes up for how rarely the move was tried.
    const float gain =
        probability * -caution / shareOfMove * (advantage / plan_.PointsPerScore) * probability * (1 - probability);
    cells.MoveErrors[static_cast<std::size_t>(lesson.Moves[0])] =
        static_cast<float>(std::log(static_cast<double>(probability)) * gain);
    // Just the move that was made is rated. Maps are left out: their errors are reported but
    // change nothing.
    PassBack(cells, ChoicesIn(lesson).first(lesson.Moves.size() < 2 ? 0 : 1), false, true);
    return errors;
}

void HexNet::PassBack(Cells& cells, std::span<const int> ratedMoves, bool withMaps, bool learn) {
    PassBackThroughScoreNet(cells, ratedMoves, learn);
    // Clearing must come before PassBackToBoard, which writes into the last layer's OutputErrors,
    // and that before the heads learn, so that errors go back through the weights that made the
    // guesses.
    for (std::size_t i = 0; i < layers_.size(); ++i) layers_[i]->ClearErrors(cells.Layers[i]);
    PassBackToBoard(cells, ratedMoves, withMaps);
    if (learn) {
        LearnMoves(cells, ratedMoves);
        if (withMaps) LearnMaps(cells);
    }
    for (std::size_t i = layers_.size(); i-- > 0;) {
        layers_[i]->PassBack(cells.Layers[i], learn);
        if (i > 0) cells.Layers[i - 1].OutputErrors = cells.Layers[i].InputErrors;
    }
}

void HexNet::PassBackThroughScoreNet(Cells& cells, std::span<const int> ratedMoves, bool learn) {
    const auto last = static_cast<std::size_t>(LastHidden());
    scoreNet_.FindErrors(cells.Scores, LastHidden());
    const std::vector<float>& values = cells.Scores.Values[last];
    std::vector<float>& errors = cells.Scores.Errors[last];
    // The last hidden layer serves both scores and other moves, so the moves' share must be added
    // before the layers below get their errors. Index 0 is the constant cell, which has no inputs
    // to blame.
    for (int move : ratedMoves)
        if (!IsOfCell(move))
            for (std::size_t i = 1; i < values.size(); ++i)
                if (values[i] > Nothing)
                    errors[i] += cells.MoveErrors[static_cast<std::size_t>(move)] * toOtherMoves_[move - NumCells()][i];
    for (int layer = LastHidden() - 1; layer >= 0; --layer) scoreNet_.FindErrors(cells.Scores, layer);
    // Last, because FindErrors still needs the weights of the run.
    if (learn) scoreNet_.Learn(cells.Scores);
}

void HexNet::PassBackToBoard(Cells& cells, std::span<const int> ratedMoves, bool withMaps) const {
    HexLayer::Cells& board = cells.Layers.back();
    // Behind the constant cell, the plain net has the channels of one hex after the other.
    std::span<const float> errorsOfScores = std::span(cells.Scores.Errors.front()).subspan(1);
    for (int hex : plan_.HexesInPlay) {
        const std::span<float> errors = board.OutputErrors[hex];
        // Overwrites, so it must come before the additions below. With 64 channels the second hex
        // in play begins at index 65 of the score net's first layer.
        std::copy_n(errorsOfScores.begin(), errors.size(), errors.begin());
        errorsOfScores = errorsOfScores.subspan(errors.size());
        if (std::ranges::find(ratedMoves, hex) != ratedMoves.end())
            AddScaled(errors, cells.MoveErrors[static_cast<std::size_t>(hex)], toCellMoves_[0]);
        if (withMaps)
            for (int map = 0; map < toMaps_.Rows(); ++map)
                AddScaled(errors, cells.MapErrors[map][static_cast<std::size_t>(hex)], toMaps_[map]);
        // An output of 0 counts as cut off: small changes before the cut would not show, so no
        // error goes further.
        for (std::size_t channel = 0; channel < errors.size(); ++channel)
            if (board.Outputs[hex][channel] <= 0) errors[channel] = 0;
    }
}

void HexNet::LearnMoves(const Cells& cells, std::span<const int> ratedMoves) {
    for (int move : ratedMoves) {
        const float error = cells.MoveErrors[static_cast<std::size_t>(move)];
        if (IsOfCell(move))
            toCellMoves_.Learn(0, cells.Layers.back().Outputs[move], error, plan_.LearningRate);
        else
            toOtherMoves_.Learn(move - NumCells(), cells.Scores.Values[static_cast<std::size_t>(LastHidden())], error,
                                plan_.LearningRate);
    }
}

void HexNet::LearnMaps(const Cells& cells) {
    for (int map = 0; map < toMaps_.Rows(); ++map) {
        float sum = 0;
        for (int hex : plan_.HexesInPlay) {
            const float error = cells.MapErrors[map][static_cast<std::size_t>(hex)];
            toMaps_.Learn(map, cells.Layers.back().Outputs[hex], error, plan_.LearningRate);
            sum += error;
        }
        // The constant acts as a weight with input 1 on each hex, so it learns in one step from
        // the sum of errors.
        mapConstants_.LearnOne(map, 0, sum, 1, plan_.LearningRate);
    }
}

}  // namespace ulvar::nn
