#pragma once

#include <span>
#include <vector>

namespace ulvar::nn {

/// Numbers in rows of the same length.
class Table {
public:
    Table() = default;
    Table(int rows, int columns, float value = 0)
        : rows_(rows),
          columns_(columns),
          values_(static_cast<std::size_t>(rows) * static_cast<std::size_t>(columns), value) {}

    int Rows() const { return rows_; }
    int Columns() const { return columns_; }

    std::span<float> operator[](int row) { return {values_.data() + Start(row), static_cast<std::size_t>(columns_)}; }
    std::span<const float> operator[](int row) const {
        return {values_.data() + Start(row), static_cast<std::size_t>(columns_)};
    }

    void Fill(float value) { std::fill(values_.begin(), values_.end(), value); }

private:
    std::size_t Start(int row) const { return static_cast<std::size_t>(row) * static_cast<std::size_t>(columns_); }

    int rows_ = 0;
    int columns_ = 0;
    std::vector<float> values_;
};

/// sums[i] += factor * row[i]
void AddScaled(std::span<float> sums, float factor, std::span<const float> row);

/// sums[i] += a[i] * b[i]
void AddProducts(std::span<float> sums, std::span<const float> a, std::span<const float> b);

/// The sum of the products of a and b, added to `start` one after the other.
float SumOfProducts(std::span<const float> a, std::span<const float> b, float start = 0);

}  // namespace ulvar::nn
