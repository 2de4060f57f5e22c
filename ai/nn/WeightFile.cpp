/*
 * Writes a net's weights as text and reads them back. The net's own list of lines drives both
 * ways: SaveWeights prints the marks and weights of each line, while LoadWeights reads all numbers
 * into one list and has Assign deal them out in the same order. A WeightLine holds pointers, so
 * reading writes straight into the net. Only the order of the numbers has to fit, not where the
 * lines break.
 */
#include "ai/nn/WeightFile.h"

#include <array>
#include <charconv>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <memory>
#include <sstream>
#include <stdexcept>

namespace ulvar::nn {
namespace {

/// The shortest text that reads back as the same number, whatever the country.
template <class Number>
void Append(std::string& line, Number number) {
    // Room enough for the shortest form of a float or an int, so the error code of to_chars goes
    // unread.
    std::array<char, 32> text;
    if (!line.empty()) line += ',';
    line.append(text.data(), std::to_chars(text.data(), text.data() + text.size(), number).ptr);
}

// The whole text must be one finite number: spaces, a leading plus, an empty text, inf and nan all
// end in the error.
float NumberIn(std::string_view text) {
    float number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || end != text.data() + text.size() || !std::isfinite(number))
        throw std::invalid_argument("Not a number in the weights: \"" + std::string(text) + "\"");
    return number;
}

std::vector<float> NumbersIn(std::istream& text) {
    std::vector<float> numbers;
    for (const std::string& line : ReadAllLines(text)) {
        std::string_view rest(line);
        while (rest.ends_with(',')) rest.remove_suffix(1);
        // Starts at 0 only to enter the loop; npos then marks the last number of the line.
        for (std::size_t comma = 0; comma != std::string_view::npos;) {
            comma = rest.find(',');
            numbers.push_back(NumberIn(rest.substr(0, comma)));
            rest.remove_prefix(comma == std::string_view::npos ? rest.size() : comma + 1);
        }
    }
    return numbers;
}

std::unique_ptr<std::istream> Open(const std::string& path, const EmbeddedFiles* embedded) {
    if (!embedded) {
        auto file = std::make_unique<std::ifstream>(path, std::ios::binary);
        if (!*file) throw std::runtime_error("Can't read " + path);
        return file;
    }
    const auto found = embedded->find(path);
    if (found == embedded->end()) throw std::runtime_error(path + " not found as embedded ressource.");
    return std::make_unique<std::istringstream>(std::string(found->second));
}

// Goes over the net's lines twice, first to compare and count, then to write, so that an error
// comes before the first weight changes. Both visits must bring the same lines. For a first line
// with 1 mark and 2 weights, next goes from 0 to 1 to 3 in each pass.
void Assign(const std::vector<float>& numbers, const ForEachWeightLine& forEachLine, const char* errorIfLonger) {
    std::size_t next = 0;
    forEachLine([&](const WeightLine& line) {
        for (const WeightLine::Mark& mark : line.marks) {
            if (next == numbers.size() || numbers[next] != static_cast<float>(mark.number))
                throw std::runtime_error(mark.errorIfDifferent);
            ++next;
        }
        next += line.weights.size();
        // Checked after each line, so next is never past the end when the marks of the following
        // line are compared.
        if (next > numbers.size()) throw std::out_of_range("Too few weights");
    });
    if (errorIfLonger && next < numbers.size()) throw std::runtime_error(errorIfLonger);

    next = 0;
    forEachLine([&](const WeightLine& line) {
        next += line.marks.size();
        for (float* weight : line.weights) *weight = numbers[next++];
    });
}

}  // namespace

std::vector<std::string> ReadAllLines(std::istream& text) {
    std::vector<std::string> lines;
    for (std::string line; std::getline(text, line);) {
        // Files are opened as binary, which leaves the carriage return of Windows line ends in
        // place.
        if (line.ends_with('\r')) line.pop_back();
        lines.push_back(line);
    }
    return lines;
}

// Keeps pointers, so the weights must stay where they are as long as the line is in use.
WeightLine LineOf(std::span<float> weights) {
    WeightLine line;
    for (float& weight : weights) line.weights.push_back(&weight);
    return line;
}

WeightLine LineOfPairs(std::span<float> first, std::span<float> second) {
    WeightLine line;
    for (std::size_t i = 0; i < first.size(); ++i) line.weights.insert(line.weights.end(), {&first[i], &second[i]});
    return line;
}

void SaveWeights(const std::string& path, const ForEachWeightLine& forEachLine) {
    const std::string newPath = path + ".new";
    std::ofstream file(newPath, std::ios::binary);
    forEachLine([&](const WeightLine& line) {
        std::string text;
        for (const WeightLine::Mark& mark : line.marks) Append(text, mark.number);
        for (const float* weight : line.weights) Append(text, *weight);
        file << text << '\n';
    });
    // Closing writes out what is still buffered, so only then does the stream tell whether all of
    // it was written.
    file.close();
    if (!file) throw std::runtime_error("Can't write " + newPath);
    std::filesystem::rename(newPath, path);
}

// Open names the path in its own errors; those about the content get it here.
void LoadWeights(const std::string& path, const EmbeddedFiles* embedded, const ForEachWeightLine& forEachLine,
                 const char* errorIfLonger) {
    const std::unique_ptr<std::istream> file = Open(path, embedded);
    try {
        Assign(NumbersIn(*file), forEachLine, errorIfLonger);
    } catch (const std::exception& error) {
        throw std::runtime_error(path + ": " + error.what());
    }
}

}  // namespace ulvar::nn
