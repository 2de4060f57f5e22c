/*
 * Adds up rows of floats: the functions that change sums hand bare pointers to loops that work in
 * blocks.
 */
#include "ai/nn/Table.h"

namespace ulvar::nn {
namespace {

/// In blocks of a fixed size, as only those become vector instructions everywhere.
void AddScaledRow(float* __restrict sums, float factor, const float* __restrict row, std::size_t count) {
    constexpr std::size_t block = 16;
    // With 40 numbers, two blocks take the first 32 and the loop after them the other 8.
    std::size_t i = 0;
    for (; i + block <= count; i += block)
        for (std::size_t j = i; j < i + block; ++j) sums[j] += factor * row[j];
    for (; i < count; ++i) sums[i] += factor * row[i];
}

void AddProductsOfRows(float* __restrict sums, const float* __restrict a, const float* __restrict b,
                       std::size_t count) {
    constexpr std::size_t block = 16;
    std::size_t i = 0;
    for (; i + block <= count; i += block)
        for (std::size_t j = i; j < i + block; ++j) sums[j] += a[j] * b[j];
    for (; i < count; ++i) sums[i] += a[i] * b[i];
}

}  // namespace

// The length of sums counts: row must be at least as long, and must not overlap sums, as
// __restrict promises the compiler.
void AddScaled(std::span<float> sums, float factor, std::span<const float> row) {
    AddScaledRow(sums.data(), factor, row.data(), sums.size());
}

void AddProducts(std::span<float> sums, std::span<const float> a, std::span<const float> b) {
    AddProductsOfRows(sums.data(), a.data(), b.data(), sums.size());
}

// Strictly in order, since floats added in another order may round to another sum.
float SumOfProducts(std::span<const float> a, std::span<const float> b, float start) {
    for (std::size_t i = 0; i < a.size(); ++i) start += a[i] * b[i];
    return start;
}

}  // namespace ulvar::nn
