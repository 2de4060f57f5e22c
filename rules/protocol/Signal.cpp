/*
 * Defines the special members of the base payload in one place, with their default behaviour.
 */
#include "rules/protocol/Signal.h"

namespace ulvar {

HalvexBaseSignal::HalvexBaseSignal() = default;
// As copying is declared and moving is not, moving a signal copies this base part.
HalvexBaseSignal::HalvexBaseSignal(const HalvexBaseSignal&) = default;
HalvexBaseSignal& HalvexBaseSignal::operator=(const HalvexBaseSignal&) = default;
HalvexBaseSignal::~HalvexBaseSignal() = default;

}  // namespace ulvar
