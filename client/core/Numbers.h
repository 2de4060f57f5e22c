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

/// Nothing for 0; throws outside 0 to 3999.
QString ToRoman(int number);

/// "25:07:09", for the time that somebody has left.
QString ToClock(TimeSpan left);

/// An identity in 22 characters that fit into names and addresses, "_" for nobody's.
QString ToShortText(const Guid& id);
/// Throws for a text that is none of those.
Guid FromShortText(const QString& text);

/// The identities of computer players on the platform, by level.
const std::array<Guid, 6>& AIGuids();

}  // namespace ulvar
