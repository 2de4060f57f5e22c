#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace ulvar {

/// A kind of record that is stored or sent by itself, with two of them as JSON.
struct RecordKind {
    std::string_view Name;
    std::string New;
    /// With a value of its own in every member.
    std::string Filled;
    /// Reads such a record and writes it again.
    std::string (*Relay)(const std::string& json);
};

/// All kinds but games and messages.
std::vector<RecordKind> EveryRecord();

}  // namespace ulvar
