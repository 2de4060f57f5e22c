#pragma once

#include <QString>
#include <stdexcept>

namespace ulvar {

/// The number in hexadecimal digits: 255 is "ff".
inline QString ToHex(quint64 number) { return QString::number(number, 16); }
/// The same for a text with a number in decimal digits. Throws std::invalid_argument for any other text.
inline QString ToHex(const QString& text) {
    bool isNumber = false;
    const quint64 number = text.toULongLong(&isNumber);
    if (!isNumber) throw std::invalid_argument("'" + text.toStdString() + "' is no number");
    return ToHex(number);
}

}  // namespace ulvar
