#pragma once

#include "rules/model/JsonForm.h"

#include <nlohmann/json.hpp>

/// For the few values whose form is written by hand. Takes long to compile.
namespace ulvar::json {

using Tree = nlohmann::ordered_json;

/// Whatever comes from outside is parsed here. Throws a JsonError for what is no JSON, and for what is too large.
Tree Parse(std::string_view text);

bool ParseInteger(std::string_view text, int& number);

const Tree::object_t& ObjectOf(const Reader& reader, const Tree& tree);
const Tree::array_t& ListOf(const Reader& reader, const Tree& tree);

/// Finds members fastest in the order in which they stand.
class MemberFinder {
public:
    explicit MemberFinder(const Tree::object_t& object) : object_(object) {}
    const Tree* Find(std::string_view name);

private:
    const Tree::object_t& object_;
    std::size_t next_ = 0;
};

template <class T>
void Write(std::string& out, const T& value) {
    FormOf<T>().Write(out, &value);
}
template <class T>
void Read(Reader& reader, const Tree& tree, T& value) {
    FormOf<T>().Read(reader, {&tree}, &value);
}

}  // namespace ulvar::json
