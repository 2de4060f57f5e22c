/*
 * Packs text into bytes and back, and feeds the reader valid, unusual and damaged input. Packed
 * bytes begin with two lengths of four bytes each, lowest byte first: that of the text, then that
 * of the block after them. The reader has to check both against what is really there before it
 * trusts the block.
 */
#include "rules/protocol/ZipHelper.h"

#include <gmock/gmock.h>

namespace ulvar {
namespace {

using testing::ThrowsMessage;

/// A block of one literal and its repetition: "a", nine more of it from one place back, and the last five literals.
const Bytes RepeatedBytes{15, 0, 0, 0, 10, 0, 0, 0, 0x15, 'a', 1, 0, 0x50, 'b', 'c', 'd', 'e', 'f'};

/// The same with a repetition of a hundred million bytes.
Bytes RepeatedWithoutEnd() {
    Bytes block{0x1F, 'a', 1, 0};
    // A byte of 255 lengthens the repetition by 255, so 400,000 of them make 102,000,000. With the
    // first literal, 15 + 4 for the repetition's own start and the last five literals that is
    // 102,000,025, the length announced below.
    block.insert(block.end(), 400'000, 0xFF);
    block.insert(block.end(), {0, 0x50, 'b', 'c', 'd', 'e', 'f'});
    Bytes bytes;
    for (const std::size_t length : {std::size_t{102'000'025}, block.size()})
        for (int i = 0; i < 4; ++i) bytes.push_back(static_cast<std::uint8_t>(length >> 8 * i));
    bytes.insert(bytes.end(), block.begin(), block.end());
    return bytes;
}

TEST(ZipHelperTest, PutsTwoLengthsBeforeTheBlock) {
    EXPECT_EQ(ZipHelper::ZipText(""), Bytes(8));
    // Text that doesn't get shorter is stored as it is, with two equal lengths.
    EXPECT_EQ(ZipHelper::ZipText("{}"), (Bytes{2, 0, 0, 0, 2, 0, 0, 0, '{', '}'}));

    // The last letter takes two bytes in UTF-8 and lengths count bytes, so the text has 70,002, or
    // 0x11172.
    const std::string longText = std::string(70'000, 'x') + "\xC3\xA9";
    const Bytes packed = ZipHelper::ZipText(longText);
    EXPECT_THAT(Bytes(packed.begin(), packed.begin() + 4), testing::ElementsAre(0x72, 0x11, 0x01, 0));
    // Two bytes of the block's length are enough here, as the whole result stays below 1000 bytes.
    EXPECT_EQ(packed[4] + 256u * packed[5], packed.size() - 8);
    EXPECT_LT(packed.size(), 1000u);
    EXPECT_EQ(ZipHelper::UnzipText(packed), longText);
}

TEST(ZipHelperTest, ReadsEveryValidForm) {
    // Bytes behind the announced block are ignored, and a block no shorter than its text, even one
    // with a negative text length, is taken as it stands.
    const std::vector<std::pair<Bytes, std::string>> cases{
        {Bytes(8), ""},
        {RepeatedBytes, "aaaaaaaaaabcdef"},
        {{2, 0, 0, 0, 2, 0, 0, 0, 'o', 'k', 'x', 'y'}, "ok"},
        {{1, 0, 0, 0, 2, 0, 0, 0, 'o', 'k'}, "ok"},
        {{0, 0, 0, 0x80, 2, 0, 0, 0, 'o', 'k'}, "ok"},
    };
    for (const auto& [packed, text] : cases) EXPECT_EQ(ZipHelper::UnzipText(packed), text);
}

TEST(ZipHelperTest, RefusesDamagedBytes) {
    const std::string invalid = "inputBuffer size is invalid";
    const std::string damaged = invalid + " or has been corrupted";
    Bytes wrongLength = RepeatedBytes;
    // The block yields 15 bytes, one fewer than announced now.
    wrongLength[0] = 16;
    // Fewer than eight bytes can't hold both lengths and get the shorter message. ThrowsMessage
    // compares the whole text, so the two problems can't be mistaken for each other.
    const std::vector<std::pair<Bytes, std::string>> cases{
        {Bytes(), invalid},
        {Bytes(7), invalid},
        {{2, 0, 0, 0, 3, 0, 0, 0, 'o', 'k'}, damaged},
        {{2, 0, 0, 0, 0, 0, 0, 0x80, 'o', 'k'}, damaged},
        {wrongLength, damaged},
        // Two bytes never hold two billion.
        {{0xFF, 0xFF, 0xFF, 0x7F, 2, 0, 0, 0, 'o', 'k'}, damaged},
        {RepeatedWithoutEnd(), damaged},
    };
    for (const auto& [packed, problem] : cases)
        EXPECT_THAT([&] { ZipHelper::UnzipText(packed); }, ThrowsMessage<std::runtime_error>(problem));
}

}  // namespace
}  // namespace ulvar
