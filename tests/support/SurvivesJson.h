#pragma once

#include "rules/model/Json.h"
#include "tests/support/FilledRecord.h"

#include <gtest/gtest.h>

namespace ulvar {

/// Expects that a new record of each kind comes back from its JSON text as it was, and so does one with a value in
/// every member.
template <class... Types>
void ExpectToSurviveJson() {
    const auto expectSame = []<class T>(const T& record) {
        const std::string json = ToJson(record);
        EXPECT_EQ(ToJson(FromJson<T>(json)), json) << T::RecordName;
    };
    const auto expectEach = [&]<class T>(T record) {
        expectSame(record);
        Filler().Fill(record);
        expectSame(record);
    };
    (expectEach(Types()), ...);
}

}  // namespace ulvar
