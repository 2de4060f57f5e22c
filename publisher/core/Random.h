#pragma once

#include <cstdint>
#include <ctime>
#include <random>
#include <stdexcept>
#include <vector>

namespace ulvar {

/// Random numbers that depend only on the seed, and functions that pick and shuffle with them.
class RandomGenerator {
public:
    virtual ~RandomGenerator() = default;

    std::uint32_t Seed() const { return seed_; }
    void SetSeed(std::uint32_t seed) {
        seed_ = seed;
        SeedUpdated();
    }
    virtual std::uint32_t Rand() = 0;

    template <class T>
    std::size_t RandomIndex(const std::vector<T>& list) {
        if (list.empty()) throw std::out_of_range("Empty list");
        return Rand() % static_cast<std::uint32_t>(list.size());
    }
    /// A random item of the list; a default value if the list is empty.
    template <class T>
    T ObjectAtRandomIndex(const std::vector<T>& list) {
        return list.empty() ? T() : list[RandomIndex(list)];
    }
    template <class T>
    void Shuffle(std::vector<T>& list) {
        for (auto left = static_cast<std::uint32_t>(list.size()); left >= 2; left--)
            std::swap(list[Rand() % left], list[left - 1]);
    }

protected:
    explicit RandomGenerator(std::uint32_t seed) : seed_(seed) {}
    virtual void SeedUpdated() {}

    std::uint32_t seed_;
};

/// A generator in which each number is the seed of the next.
class LCGRandomGenerator : public RandomGenerator {
public:
    explicit LCGRandomGenerator(std::uint32_t seed = static_cast<std::uint32_t>(std::time(nullptr)))
        : RandomGenerator(seed) {}
    std::uint32_t Rand() override { return seed_ = seed_ * 1664525 + 1013904223; }
};

/// A generator that uses the one of the standard library.
class SystemRandomGenerator : public RandomGenerator {
public:
    SystemRandomGenerator() : RandomGenerator(0), generator_(std::random_device()()) {}
    explicit SystemRandomGenerator(std::uint32_t seed) : RandomGenerator(seed), generator_(seed) {}
    std::uint32_t Rand() override { return seed_ = static_cast<std::uint32_t>(generator_()) >> 1; }

protected:
    void SeedUpdated() override { generator_.seed(seed_); }

private:
    std::mt19937 generator_;
};

/// The source of random numbers that the whole program shares.
class IRandomManager {
public:
    virtual ~IRandomManager() = default;
    virtual int GetSeed() const = 0;
    virtual void SetSeed(int seed) = 0;
    /// A random number from 0 to 1, both included.
    virtual float GetValue() = 0;
    /// A random number from `min` to below `max`.
    virtual int GetValue(int min, int max) = 0;
};

class RandomManagerTarnvik : public IRandomManager {
public:
    int GetSeed() const override { return static_cast<int>(state_); }
    void SetSeed(int seed) override { state_ = static_cast<std::uint32_t>(seed); }
    float GetValue() override { return static_cast<float>(Next()) / static_cast<float>(UINT32_MAX); }
    int GetValue(int min, int max) override {
        const auto range = static_cast<std::uint64_t>(std::int64_t{max} - min);
        return static_cast<int>(min + static_cast<std::int64_t>(Next() * range >> 32));
    }

private:
    std::uint64_t Next() {
        state_ = state_ * 747796405 + 2891336453;
        const std::uint32_t word = ((state_ >> ((state_ >> 28) + 4)) ^ state_) * 277803737;
        return (word >> 22) ^ word;
    }

    std::uint32_t state_ = 0;
};

/// Gives access to the program's source. `Init` must be called first.
class RandomManager {
public:
    static void Init(IRandomManager& manager) { installed_ = &manager; }
    static IRandomManager& Instance() {
        return installed_ ? *installed_ : throw std::logic_error("No source of random numbers is installed");
    }

private:
    static inline IRandomManager* installed_ = nullptr;
};

/// A generator that uses the program's source, but with a seed of its own.
class TarnvikRandomGenerator : public RandomGenerator {
public:
    TarnvikRandomGenerator()
        : TarnvikRandomGenerator(static_cast<std::uint32_t>(RandomManager::Instance().GetSeed())) {}
    explicit TarnvikRandomGenerator(std::uint32_t seed) : RandomGenerator(seed) {}
    std::uint32_t Rand() override {
        IRandomManager& source = RandomManager::Instance();
        source.SetSeed(static_cast<int>(seed_));
        const int drawn = source.GetValue(INT32_MIN, INT32_MAX);
        SetSeed(static_cast<std::uint32_t>(source.GetSeed()));
        return static_cast<std::uint32_t>(drawn);
    }
};

}  // namespace ulvar
