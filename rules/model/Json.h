#pragma once

#include <stdexcept>
#include <string>
#include <string_view>

/// Records as JSON, as saved games, messages and payloads carry them. Everything comes out of the records' lists of
/// members. JsonForm.h makes the operations for a type: each type that is stored or sent by itself has them made once,
/// in a source file.
namespace ulvar {

/// A text that is no JSON, or that does not fit the record; the message tells where.
struct JsonError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

template <class T>
std::string ToJson(const T& value);

template <class T>
std::string ToJsonPretty(const T& value);

/// Members that the text lacks keep their defaults, members that the record lacks are skipped. Anything else that does
/// not fit is an error.
template <class T>
T FromJson(std::string_view text);

}  // namespace ulvar
