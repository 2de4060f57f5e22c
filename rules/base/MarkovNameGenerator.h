#pragma once

#include <map>
#include <random>
#include <span>
#include <string>
#include <vector>

namespace ulvar {

/// Makes up names that sound like its samples: each letter follows the ones before it as often as in them.
class MarkovNameGenerator {
public:
    /// A sample may hold several names with commas between them. `order` letters decide on the next one.
    MarkovNameGenerator(std::span<const std::string> sampleNames, int order, int minLength);

    /// The generator of this system's own names.
    static MarkovNameGenerator& Instance();

    std::string NextName();

private:
    template <class List>
    const auto& Any(const List& list);
    std::string NextRawName();

    std::size_t order_;
    std::size_t minLength_;
    std::vector<std::string> samples_;
    /// The letters seen after each group of letters.
    std::map<std::string, std::string, std::less<>> chains_;
    std::mt19937 random_{std::random_device()()};
};

}  // namespace ulvar
