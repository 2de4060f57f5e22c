/*
 * Finds an answer's type name by comparing its typeid with each kind in AnswerSignals.
 */
#include "rules/protocol/AnswerSignals.h"

namespace ulvar {
namespace {

template <class... Kinds>
std::string NameAmong(const HalvexBaseSignal& answer, TypeList<Kinds...>) {
    // Stays empty when no kind matches; typeid compares exact types, so a class derived from a
    // kind doesn't count.
    std::string_view name;
    ((name = typeid(answer) == typeid(Kinds) ? Kinds::RecordName : name), ...);
    return name.empty() ? "" : std::string(AnswerSignal::TypeNamespace) + "." + std::string(name);
}

}  // namespace

std::string TypeNameOf(const HalvexBaseSignal& answer) { return NameAmong(answer, AnswerSignals()); }

}  // namespace ulvar
