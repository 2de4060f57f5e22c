/*
 * Makes random ids and converts them between two 64-bit halves and hyphenated text. Parse and
 * ToString walk the same 36 positions, skip the same four hyphens and match the first 16 digits to
 * high and the other 16 to low, so Parse reads back what ToString writes.
 */
#include "rules/base/Guid.h"

#include <random>

namespace ulvar {

namespace {

constexpr std::string_view HexDigits = "0123456789abcdef";
constexpr bool HyphenAt(std::size_t position) {
    return position == 8 || position == 13 || position == 18 || position == 23;
}

int DigitValue(char c) {
    if (c >= 'A' && c <= 'F') c = static_cast<char>(c - 'A' + 'a');
    // A character that is no digit gives npos, which the cast turns into -1; Parse relies on that
    // sign to refuse the text.
    return static_cast<int>(HexDigits.find(c));
}

}  // namespace

Guid Guid::NewGuid() {
    // The device is slow, and a platform gives each message an id.
    thread_local std::mt19937_64 next = [] {
        std::random_device device;
        std::seed_seq seed{device(), device(), device(), device(), device(), device()};
        return std::mt19937_64(seed);
    }();
    Guid id{next(), next()};
    id.high = (id.high & ~std::uint64_t{0xF000}) | 0x4000;                     // version 4: random
    id.low = (id.low & ~(std::uint64_t{3} << 62)) | (std::uint64_t{1} << 63);  // the common variant
    return id;
}

std::optional<Guid> Guid::Parse(std::string_view text) {
    if (text.size() != 36) return std::nullopt;
    Guid id;
    int places = 0;
    for (std::size_t i = 0; i < text.size(); ++i) {
        if (HyphenAt(i)) {
            if (text[i] != '-') return std::nullopt;
            continue;
        }
        const int digit = DigitValue(text[i]);
        if (digit < 0) return std::nullopt;
        std::uint64_t& half = places++ < 16 ? id.high : id.low;
        half = (half << 4) | static_cast<std::uint64_t>(digit);
    }
    return id;
}

std::string Guid::ToString() const {
    std::string text(36, '-');
    int places = 0;
    for (std::size_t i = 0; i < text.size(); ++i) {
        if (HyphenAt(i)) continue;
        const std::uint64_t half = places < 16 ? high : low;
        // Place 0 is the topmost digit of high, shifted by 60; place 17 is the second digit of
        // low, shifted by 60 - 4 * 1 = 56.
        text[i] = HexDigits[(half >> (60 - 4 * (places++ % 16))) & 15];
    }
    return text;
}

}  // namespace ulvar
