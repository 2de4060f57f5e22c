/*
 * Fills the preferences of a bug report, leaving out those whose names IsSecret recognises.
 */
#include "rules/protocol/ServiceSignals.h"

namespace ulvar {

void ReportBugSignal::SetPreferences(const Dictionary<std::string, std::string>& preferences) {
    // Drops what an earlier call stored; with nothing kept, the dictionary is empty rather than
    // null.
    Pravendict.emplace();
    for (const auto& [name, value] : preferences)
        if (!IsSecret(name)) Pravendict->Set(name, value);
}

}  // namespace ulvar
