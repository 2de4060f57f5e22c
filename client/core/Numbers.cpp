/*
 * Turns numbers, lengths of time and ids into text, and short ids back into ids. ToShortText lays
 * the two 64-bit halves of an id out as 16 bytes in the sequence of ByteOrder and encodes them.
 * GuidOf, which FromShortText and HashGuid share, gathers the halves through the same table. Both
 * directions therefore depend on one ByteOrder and one ShortForm: changing either alters every
 * short text and makes those already written unreadable or wrong.
 */
#include "client/core/Numbers.h"

#include <QCryptographicHash>
#include <stdexcept>
#include <utility>

namespace ulvar {

QString ToRoman(int number) {
    if (number < 0 || number > 3999) throw std::out_of_range("insert value between 1 and 3999");
    // Goes from large to small and lists the subtractive pairs as entries of their own, so taking
    // the largest fitting value each time is enough: 1994 gives M, CM, XC, IV.
    constexpr std::pair<int, const char*> Numerals[] = {{1000, "M"}, {900, "CM"}, {500, "D"}, {400, "CD"}, {100, "C"},
                                                        {90, "XC"},  {50, "L"},   {40, "XL"}, {10, "X"},   {9, "IX"},
                                                        {5, "V"},    {4, "IV"},   {1, "I"}};
    QString roman;
    for (const auto& [value, numeral] : Numerals) {
        for (; number >= value; number -= value) roman += numeral;
    }
    return roman;
}

QString ToClock(TimeSpan left) {
    // The division drops fractions of a second. Hours are not wrapped into days: 90429 seconds
    // give 25:07:09.
    const std::int64_t seconds = left.Ticks / TimeSpan::TicksPerSecond;
    const auto twoPlaces = [](std::int64_t number) { return QString::number(number).rightJustified(2, '0'); };
    return twoPlaces(seconds / 3600) + ':' + twoPlaces(seconds / 60 % 60) + ':' + twoPlaces(seconds % 60);
}

namespace {

/// The order in which a GUID's bytes stand in its short text. The first three groups of a GUID are stored backwards.
constexpr int ByteOrder[] = {3, 2, 1, 0, 5, 4, 7, 6, 8, 9, 10, 11, 12, 13, 14, 15};

Guid GuidOf(const QByteArray& bytes) {
    Guid guid;
    for (int i = 0; i < 16; i++) {
        std::uint64_t& half = i < 8 ? guid.high : guid.low;
        // Each step moves the earlier bytes up by eight bits, so the first byte read ends at the
        // top of its half. The cast keeps a byte above 127 from being sign-extended over the bits
        // already gathered.
        half = half << 8 | static_cast<std::uint8_t>(bytes[ByteOrder[i]]);
    }
    return guid;
}

Guid HashGuid(const QByteArray& text) { return GuidOf(QCryptographicHash::hash(text, QCryptographicHash::Md5)); }

constexpr auto ShortForm = QByteArray::Base64UrlEncoding | QByteArray::OmitTrailingEquals;

}  // namespace

QString ToShortText(const Guid& id) {
    if (id.IsEmpty()) return QStringLiteral("_");
    QByteArray bytes(16, '\0');
    for (int i = 0; i < 16; i++) {
        // The shift runs from 56 down to 0 within each half: i = 0 takes the top byte of high, i =
        // 7 its lowest, and i = 8 starts again at the top of low.
        bytes[ByteOrder[i]] = static_cast<char>((i < 8 ? id.high : id.low) >> (56 - i % 8 * 8));
    }
    return QString::fromLatin1(bytes.toBase64(ShortForm));
}

Guid FromShortText(const QString& text) {
    if (text == "_") return Guid::Empty;
    const auto bytes =
        QByteArray::fromBase64Encoding(text.toLatin1(), ShortForm | QByteArray::AbortOnBase64DecodingErrors);
    // GuidOf reads 16 bytes without checking, so the length must be settled here.
    if (!bytes || (*bytes).size() != 16) throw std::invalid_argument("No identity: " + text.toStdString());
    return GuidOf(*bytes);
}

const std::array<Guid, 6>& AIGuids() {
    static const std::array<Guid, 6> guids{HashGuid("AI0"), HashGuid("AI1"), HashGuid("AI2"),
                                           HashGuid("AI3"), HashGuid("AI4"), HashGuid("AI5")};
    return guids;
}

}  // namespace ulvar
