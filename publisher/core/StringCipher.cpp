/*
 * Encrypts texts with Rijndael in blocks of 256 bits, a size that AES leaves out. `KeyFor` makes
 * the key from pass phrase and salt, `ExpandKey` turns it into 15 round keys, and `Encipher` and
 * `Decipher` apply these to one block. The text functions pad the text and chain its blocks: each
 * is combined with the encrypted block before it, the first with random bytes. Salt and random
 * bytes lead the result, so `Decrypt` needs only the pass phrase.
 */
#include "publisher/core/StringCipher.h"

#include "client/core/SecretBox.h"

#include <QCryptographicHash>
#include <QPasswordDigestor>
#include <array>
#include <bit>

namespace ulvar::StringCipher {

namespace {

using Byte = std::uint8_t;

constexpr int Size = 32;  // of keys and blocks
constexpr int Rows = 4;
constexpr int Columns = Size / Rows;
constexpr int Rounds = 14;
constexpr int Iterations = 1000;
/// How far each row of a block is rotated.
constexpr std::array<int, Rows> Shifts{0, 1, 3, 4};

/// A block of bytes, column by column.
using Block = std::array<Byte, Size>;
using Schedule = std::array<Block, Rounds + 1>;

/// Arithmetic in the finite field with 256 elements.
constexpr Byte Double(Byte a) { return static_cast<Byte>((a << 1) ^ (a & 0x80 ? 0x1b : 0)); }
// Sums `a` times each power of two in `b`, where adding is XOR. For 2 and 0x80, `a` is doubled
// seven times and overflows to 0x1b, the product.
constexpr Byte Multiply(Byte a, Byte b) {
    Byte product = 0;
    for (; b; b >>= 1, a = Double(a))
        if (b & 1) product ^= a;
    return product;
}

struct Substitution {
    std::array<Byte, 256> To{};
    std::array<Byte, 256> From{};

    constexpr Substitution() {
        // Each step multiplies `number` by 3 and divides `inverse` by 3, so that they stay inverse.
        Byte number = 1;
        Byte inverse = 1;
        // 3 generates all 255 nonzero elements, so the loop meets each once before `number` is 1
        // again. The first step gives 3, its inverse 0xf6 and the substitute 0x7b.
        do {
            number = static_cast<Byte>(number ^ Double(number));
            for (int shift : {1, 2, 4}) inverse = static_cast<Byte>(inverse ^ (inverse << shift));
            if (inverse & 0x80) inverse ^= 0x09;
            Set(number, static_cast<Byte>(inverse ^ std::rotl(inverse, 1) ^ std::rotl(inverse, 2) ^
                                          std::rotl(inverse, 3) ^ std::rotl(inverse, 4) ^ 0x63));
        } while (number != 1);
        // Zero has no inverse and never comes up in the loop.
        Set(0, 0x63);
    }
    constexpr void Set(Byte plain, Byte substitute) {
        To[plain] = substitute;
        From[substitute] = plain;
    }
};
constexpr Substitution Box;

// Makes 120 words of 4 bytes. The first 8 are the key; each later one is the word 8 places back,
// combined with its predecessor, which is altered first at every fourth word.
Schedule ExpandKey(const Block& key) {
    constexpr int Words = Columns * (Rounds + 1);
    std::array<std::array<Byte, Rows>, Words> words{};
    for (int i = 0; i < Size; i++) words[i / Rows][i % Rows] = key[i];
    Byte constant = 1;
    for (int i = Columns; i < Words; i++) {
        std::array<Byte, Rows> last = words[i - 1];
        if (i % Columns == 0) std::ranges::rotate(last, last.begin() + 1);
        if (i % 4 == 0)
            for (Byte& byte : last) byte = Box.To[byte];
        if (i % Columns == 0) last[0] ^= std::exchange(constant, Double(constant));
        for (int row = 0; row < Rows; row++) words[i][row] = words[i - Columns][row] ^ last[row];
    }
    Schedule schedule;
    for (int i = 0; i < Words * Rows; i++) schedule[i / Size][i % Size] = words[i / Rows][i % Rows];
    return schedule;
}

void Add(Block& block, const Block& other) {
    for (int i = 0; i < Size; i++) block[i] ^= other[i];
}

void Substitute(Block& block, const std::array<Byte, 256>& table) {
    for (Byte& byte : block) byte = table[byte];
}

// Bytes lie column by column, so moving a row by one column moves the index by 4. Byte 2 is in row
// 2, which shifts by 3 columns: it comes from byte 14, or from byte 22 on the way back.
void ShiftRows(Block& block, bool back) {
    const Block before = block;
    for (int i = 0; i < Size; i++) {
        const int shift = Shifts[i % Rows] * Rows;
        block[i] = before[(i + (back ? Size - shift : shift)) % Size];
    }
}

/// Multiplies each column by a polynomial with these factors, beginning with the lowest.
void MixColumns(Block& block, const std::array<Byte, Rows>& factors) {
    const Block before = block;
    for (int i = 0; i < Size; i++) {
        const int column = i - i % Rows;
        block[i] = 0;
        for (int row = 0; row < Rows; row++)
            block[i] ^= Multiply(before[column + row], factors[(row - i % Rows + Rows) % Rows]);
    }
}

void Encipher(Block& block, const Schedule& keys) {
    Add(block, keys[0]);
    for (int round = 1; round <= Rounds; round++) {
        Substitute(block, Box.To);
        ShiftRows(block, false);
        if (round < Rounds) MixColumns(block, {2, 3, 1, 1});
        Add(block, keys[round]);
    }
}

// Undoes the steps of `Encipher` in reverse order. `Add` is its own inverse, the factors 14, 11,
// 13, 9 undo 2, 3, 1, 1, and the last round is unmixed in both.
void Decipher(Block& block, const Schedule& keys) {
    for (int round = Rounds; round > 0; round--) {
        Add(block, keys[round]);
        if (round < Rounds) MixColumns(block, {14, 11, 13, 9});
        ShiftRows(block, true);
        Substitute(block, Box.From);
    }
    Add(block, keys[0]);
}

Block BlockAt(const QByteArray& bytes, qsizetype start) {
    Block block{};
    std::copy_n(bytes.begin() + start, Size, block.begin());
    return block;
}

QByteArray BytesOf(const Block& block) { return {reinterpret_cast<const char*>(block.data()), Size}; }

QByteArray KeyFor(const QString& passPhrase, const QByteArray& salt) {
    return QPasswordDigestor::deriveKeyPbkdf2(QCryptographicHash::Sha1, passPhrase.toUtf8(), salt, Iterations, Size);
}

}  // namespace

QByteArray EncryptBlock(const QByteArray& block, const QByteArray& key) {
    if (block.size() != Size || key.size() != Size) return {};
    Block enciphered = BlockAt(block, 0);
    Encipher(enciphered, ExpandKey(BlockAt(key, 0)));
    return BytesOf(enciphered);
}

QString Encrypt(const QString& plainText, const QString& passPhrase) {
    const QByteArray random = SecretBox::RandomBytes(2 * Size);
    return random.isEmpty() ? QString() : Encrypt(plainText, passPhrase, random.first(Size), random.last(Size));
}

QString Encrypt(const QString& plainText, const QString& passPhrase, const QByteArray& salt, const QByteArray& first) {
    QByteArray text = plainText.toUtf8();
    // Fills the last block. Each added byte is the number of added bytes.
    const auto missing = static_cast<int>(Size - text.size() % Size);
    // A text of 5 bytes gets 27 bytes of value 27. One of 32 bytes gets a whole further block, so
    // that there is a count at the end in every case.
    text.append(missing, static_cast<char>(missing));

    const QByteArray key = KeyFor(passPhrase, salt);
    QByteArray cipherText = salt + first;
    for (qsizetype start = 0; start < text.size(); start += Size) {
        Block block = BlockAt(text, start);
        // These last 32 bytes are `first` at the start and the preceding encrypted block later.
        // `Decrypt` takes 32 bytes each for salt and `first`, so both need that length.
        Add(block, BlockAt(cipherText, cipherText.size() - Size));
        cipherText += EncryptBlock(BytesOf(block), key);
    }
    return QString::fromLatin1(cipherText.toBase64());
}

std::optional<QString> Decrypt(const QString& cipherText, const QString& passPhrase) {
    const auto decoded = QByteArray::fromBase64Encoding(cipherText.toLatin1(), QByteArray::AbortOnBase64DecodingErrors);
    const QByteArray& bytes = *decoded;
    // The shortest valid form has 96 bytes: salt, random bytes and one block, since even an empty
    // text is padded to a block.
    if (!decoded || bytes.size() < 3 * Size || bytes.size() % Size != 0) return {};

    const Schedule keys = ExpandKey(BlockAt(KeyFor(passPhrase, bytes.first(Size)), 0));
    QByteArray text;
    for (qsizetype start = 2 * Size; start < bytes.size(); start += Size) {
        Block block = BlockAt(bytes, start);
        Decipher(block, keys);
        Add(block, BlockAt(bytes, start - Size));
        text += BytesOf(block);
    }
    // At least one block was deciphered, so there is a last byte. The cast keeps values from 0x80
    // on from becoming negative where `char` is signed.
    const int added = static_cast<Byte>(text.back());
    if (added == 0 || added > Size || text.last(added) != QByteArray(added, text.back())) return {};
    text.chop(added);
    return QString::fromUtf8(text);
}

}  // namespace ulvar::StringCipher
