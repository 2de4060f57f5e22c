#pragma once

#include <stdexcept>
#include <string>
#include <string_view>

/// Records as JSON, as saved games, messages and payloads carry them. Everything comes out of the records' lists of
/// members. JsonForm.h makes the forms of types: each type that is stored or sent by itself has its form made once, in
/// a source file.
namespace ulvar {

/// A text that is no JSON, or that does not fit the record; the message tells where.
struct JsonError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

namespace json {

/// No text may be longer, packed or not.
constexpr std::size_t MaxTextSize = 64 << 20;

struct Form;
template <class T>
const Form& FormOf();

std::string ToText(const void* value, const Form& form);
void FromText(std::string_view text, void* value, const Form& form);
std::string Indent(const std::string& json);

}  // namespace json

template <class T>
std::string ToJson(const T& value) {
    return json::ToText(&value, json::FormOf<T>());
}

template <class T>
std::string ToJsonPretty(const T& value) {
    return json::Indent(ToJson(value));
}

/// Members that the text lacks keep their defaults, members that the record lacks are skipped. Anything else that does
/// not fit is an error.
template <class T>
T FromJson(std::string_view text) {
    T value{};
    json::FromText(text, &value, json::FormOf<T>());
    return value;
}

}  // namespace ulvar
