#pragma once

#include <gtest/gtest.h>

#include "ai/nn/WeightFile.h"

#include <unistd.h>
#include <fstream>
#include <sstream>

namespace ulvar::nn {

/// A file for weights of its own for each test.
inline std::string WeightPath() {
    const testing::TestInfo& test = *testing::UnitTest::GetInstance()->current_test_info();
    return testing::TempDir() + test.name() + std::to_string(getpid()) + ".csv";
}

inline std::string TextIn(const std::string& path) {
    std::ostringstream text;
    text << std::ifstream(path).rdbuf();
    return text.str();
}

/// The numbers that a net writes into its file, with doubles for exact comparisons.
template <class Net>
std::vector<double> NumbersOf(const Net& net) {
    net.Save(WeightPath());
    std::istringstream text(TextIn(WeightPath()));
    std::remove(WeightPath().c_str());
    std::vector<double> numbers;
    for (double number; text >> number; text.get()) numbers.push_back(number);
    return numbers;
}

}  // namespace ulvar::nn
