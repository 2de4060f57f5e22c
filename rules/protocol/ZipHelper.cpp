/*
 * Packs a text with LZ4 behind an eight-byte header and unpacks it again. ZipText keeps the text
 * as it is when packing gains nothing, and equal lengths in the header tell UnzipText so.
 * UnzipText checks both lengths before it uses them for unpacking or allocating.
 */
#include "rules/protocol/ZipHelper.h"

#include "rules/model/Json.h"

#include <lz4.h>

#include <stdexcept>

namespace ulvar {

namespace {

constexpr std::size_t HeaderSize = 8;

void PutLength(Bytes& bytes, std::size_t place, std::size_t length) {
    // Lowest byte first: 300 is stored as 44, 1, 0, 0.
    for (int i = 0; i < 4; ++i) bytes[place + i] = static_cast<std::uint8_t>(length >> 8 * i);
}

std::uint32_t GetLength(const Bytes& bytes, std::size_t place) {
    std::uint32_t length = 0;
    for (int i = 0; i < 4; ++i) length |= std::uint32_t{bytes[place + i]} << 8 * i;
    return length;
}

/// No block of this size can hold more text.
std::uint64_t LongestText(std::uint32_t blockSize) { return std::uint64_t{255} * blockSize + 64; }

[[noreturn]] void RefuseDamaged() { throw std::runtime_error("inputBuffer size is invalid or has been corrupted"); }

}  // namespace

Bytes ZipHelper::ZipText(std::string_view text) {
    if (text.size() > json::MaxTextSize) throw std::length_error("This text is too long to be packed");
    const int size = static_cast<int>(text.size());

    Bytes bytes(HeaderSize + text.size());
    char* const block = reinterpret_cast<char*>(bytes.data()) + HeaderSize;
    // LZ4 may write no more than size bytes here and returns 0 when the block does not fit.
    const int packedSize = LZ4_compress_default(text.data(), block, size, size);
    const bool shrank = packedSize > 0 && packedSize < size;
    if (!shrank) text.copy(block, text.size());

    const std::size_t storedSize = shrank ? packedSize : size;
    PutLength(bytes, 0, text.size());
    PutLength(bytes, 4, storedSize);
    bytes.resize(HeaderSize + storedSize);
    return bytes;
}

std::string ZipHelper::UnzipText(const Bytes& bytes) {
    if (bytes.size() < HeaderSize) throw std::runtime_error("inputBuffer size is invalid");
    const std::uint32_t textSize = GetLength(bytes, 0);
    const std::uint32_t storedSize = GetLength(bytes, 4);
    // The subtraction cannot wrap, since the size was checked above. Bytes after the block are
    // ignored.
    if (storedSize > bytes.size() - HeaderSize || static_cast<std::int32_t>(storedSize) < 0) RefuseDamaged();

    const char* const stored = reinterpret_cast<const char*>(bytes.data()) + HeaderSize;
    // Peers compare the lengths as signed numbers.
    if (static_cast<std::int32_t>(storedSize) >= static_cast<std::int32_t>(textSize)) return {stored, storedSize};
    // Comes before the allocation: a block of 10 bytes may claim at most 2614 bytes of text.
    if (textSize > LongestText(storedSize) || textSize > json::MaxTextSize) RefuseDamaged();

    std::string text(textSize, '\0');
    const int size = LZ4_decompress_safe(stored, text.data(), static_cast<int>(storedSize), static_cast<int>(textSize));
    // LZ4 returns a negative number for a broken block; a text shorter than promised is refused
    // too.
    if (size != static_cast<int>(textSize)) RefuseDamaged();
    return text;
}

}  // namespace ulvar
