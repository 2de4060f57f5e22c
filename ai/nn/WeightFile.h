#pragma once

#include <functional>
#include <istream>
#include <map>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace ulvar::nn {

/// Files that a program carries inside itself, by name.
using EmbeddedFiles = std::map<std::string, std::string_view, std::less<>>;

std::vector<std::string> ReadAllLines(std::istream& text);

/// Weights are kept as text: numbers with a decimal point, separated by commas and, anywhere, by line breaks.
///
/// A net tells what its file consists of by calling a function for each line in turn; so the same list serves to write
/// the file and to read it.
struct WeightLine {
    /// A number that must stand in the file, as it tells what the weights are for.
    struct Mark {
        int number;
        const char* errorIfDifferent;
    };
    std::vector<Mark> marks;
    std::vector<float*> weights;
};
WeightLine LineOf(std::span<float> weights);
/// The first of each, then the second of each, and so on.
WeightLine LineOfPairs(std::span<float> first, std::span<float> second);

using ForEachWeightLine = std::function<void(const std::function<void(const WeightLine&)>& visit)>;

/// Replaces the file only once the new one is complete. The weights stay as they are.
void SaveWeights(const std::string& path, const ForEachWeightLine& forEachLine);

/// Takes the weights from a file: one of `embedded`, if given, or else one on the disk. Unless the whole file fits,
/// this throws an error that names it, and no weight changes. A file may be longer than needed if `errorIfLonger` is null.
void LoadWeights(const std::string& path, const EmbeddedFiles* embedded, const ForEachWeightLine& forEachLine,
                 const char* errorIfLonger);

}  // namespace ulvar::nn
