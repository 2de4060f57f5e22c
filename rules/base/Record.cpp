/*
 * Turns the text of an enumeration's member list into names with their values, for the lookups by
 * name and by value.
 */
#include "rules/base/Record.h"

#include <charconv>

namespace ulvar {

EnumNames ParseEnumMembers(std::string_view members) {
    EnumNames names;
    int next = 0;
    while (!members.empty()) {
        std::string_view entry = members.substr(0, members.find(','));
        members.remove_prefix(std::min(members.size(), entry.size() + 1));
        entry.remove_prefix(std::min(entry.size(), entry.find_first_not_of(" \n")));
        const std::string_view name = entry.substr(0, entry.find_first_of(" ="));
        if (const auto equals = entry.find('='); equals != std::string_view::npos) {
            const std::string_view number = entry.substr(entry.find_first_not_of(' ', equals + 1));
            // Sets the counter itself, so that later members count on from here: "A, B = 5, C"
            // gives 0, 5 and 6.
            std::from_chars(number.data(), number.data() + number.size(), next);
        }
        if (!name.empty()) names.emplace_back(name, next++);
    }
    return names;
}

}  // namespace ulvar
