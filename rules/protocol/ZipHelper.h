#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace ulvar {

using Bytes = std::vector<std::uint8_t>;

/// Texts as packed bytes: an LZ4 block behind two little-endian 32-bit lengths, that of the text and that of the block.
/// Text that does not shrink follows as it is, and both lengths are equal.
namespace ZipHelper {

Bytes ZipText(std::string_view text);

/// Throws a runtime_error for bytes that are no packed text.
std::string UnzipText(const Bytes& bytes);

}  // namespace ZipHelper

}  // namespace ulvar
