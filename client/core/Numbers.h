#pragma once

#include "rules/base/DateTime.h"
#include "rules/base/Guid.h"

#include <QString>
#include <array>

namespace ulvar {

/// The remainder that has the sign of the divisor: -1 of 4 is 3.
template <class Number>
constexpr Number FlooredModulo(Number dividend, Number divisor) {
    const Number rest = dividend - divisor * static_cast<int>(dividend / divisor);
    return rest != 0 && (rest < 0) != (divisor < 0) ? rest + divisor : rest;
}

/// The number in Roman numerals, empty for 0. Throws for a number below 0 or above 3999.
QString ToRoman(int number);

/// A length of time as hours, minutes and seconds: "25:07:09".
QString ToClock(TimeSpan left);

/// An id in 22 characters that may stand in file names and web addresses. The empty id becomes "_".
QString ToShortText(const Guid& id);
/// The id that ToShortText has written so. Throws for any other text.
Guid FromShortText(const QString& text);

/// The ids that the platform has given to computer players, by level.
const std::array<Guid, 6>& AIGuids();

}  // namespace ulvar
