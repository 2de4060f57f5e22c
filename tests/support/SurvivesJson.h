#pragma once

#include "rules/model/Json.h"
#include "tests/support/FilledRecord.h"

#include <gtest/gtest.h>

namespace ulvar {

/// Expects that the record comes back from its JSON text as it was. The other one is new.
inline void ExpectSameFromJson(std::string_view name, const void* record, void* other, const json::Form& form) {
    const std::string json = json::ToText(record, form);
    json::FromText(json, other, form);
    EXPECT_EQ(json::ToText(other, form), json) << name;
}

/// Expects that a new record of each kind comes back from its JSON text as it was, and so does one with a value in
/// every member.
template <class... Types>
void ExpectToSurviveJson() {
    const auto expectEach = []<class T>(T* const) {
        T records[3];
        ExpectSameFromJson(T::RecordName, &records[0], &records[1], json::FormOf<T>());
        Filler().Fill(records[0]);
        ExpectSameFromJson(T::RecordName, &records[0], &records[2], json::FormOf<T>());
    };
    (expectEach(static_cast<Types*>(nullptr)), ...);
}

}  // namespace ulvar
