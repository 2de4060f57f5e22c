/*
 * Turns decisions into JSON and back. One writer template produces both the stored and the sent
 * form, which differ in how a list argument is wrapped. The reader takes either, because it
 * flattens whatever nesting it meets into the flat Arguments. FormOf offers the stored form
 * together with the reader, while PlanToSend goes through the sending writer and has no
 * counterpart for reading.
 */
#include "rules/model/MoveJson.h"

#include "rules/model/JsonTree.h"

/// A decision is stored as the call that makes it: the name of the request, and its arguments as values of any kind. A
/// list among them carries a type name, because nothing else says what it is.
namespace ulvar::json {

namespace {

// Written out as the "$type" of a stored list. ReadArguments looks for "$values" alone, so the
// type name has no effect on reading.
constexpr std::string_view ListOfNumbers = "System.Collections.Generic.List`1[[System.Int32, mscorlib]], mscorlib";
constexpr std::string_view ListOfChoices =
    "System.Collections.Generic.List`1[[Halvex.Logic.Ulvar.Model.Enumerated, Halvex.Logic.Ulvar]], mscorlib";

// A number list of 3 and 5 is stored as an array around one object whose "$values" is [3,5]; sent,
// it is plain [3,5].
void WriteArguments(std::string& out, const AIActionHolder& move, bool isSent) {
    switch (move.ActionIdentifier) {
    case MoveKind::RequestCompleteBoolean:
        // Any number but 0 becomes true, so a 2 would be read back as 1.
        Write(out, std::vector<bool>(move.Arguments.begin(), move.Arguments.end()));
        return;
    case MoveKind::RequestCompleteIntegerList:
    case MoveKind::RequestCompleteEnumList:
    case MoveKind::RequestEnumList:
    case MoveKind::RequestActionList:
        if (isSent) break;
        out += "[{";
        WriteName(out, "$type");
        Write(out, std::string(move.ActionIdentifier == MoveKind::RequestCompleteIntegerList ? ListOfNumbers
                                                                                             : ListOfChoices));
        WriteName(out, "$values");
        Write(out, move.Arguments);
        out += "}]";
        return;
    default: break;
    }
    Write(out, move.Arguments);
}

/// Takes the numbers out of lists, whatever their form.
void ReadArguments(Reader& reader, const Tree& tree, std::vector<int>& arguments) {
    const Reader::Place place(reader, "Arguments");
    if (tree.is_object()) {
        // An object without "$values" adds no arguments and is no error.
        if (const Tree* values = MemberFinder(ObjectOf(reader, tree)).Find("$values"))
            ReadArguments(reader, *values, arguments);
    } else if (tree.is_array()) {
        for (const Tree& item : tree) ReadArguments(reader, item, arguments);
    } else if (tree.is_boolean()) {
        arguments.push_back(tree.get<bool>());
    } else if (tree.is_string()) {
        // The new element is appended first and then filled in place through the reference.
        if (!ParseInteger(tree.get_ref<const std::string&>(), arguments.emplace_back()))
            reader.Fail("expected a number");
    } else if (!tree.is_null()) {
        Read(reader, tree, arguments.emplace_back());
    }
}

// The choice is a template argument, so that each variant has the plain signature that a Form
// stores. The pointer must be to an AIActionHolder.
template <bool IsSent>
void WriteMove(std::string& out, const void* value) {
    const auto& move = *static_cast<const AIActionHolder*>(value);
    out += '{';
    WriteName(out, "ActionIdentifier");
    Write(out, NameOf(move.ActionIdentifier));
    WriteName(out, "Value");
    Write(out, move.Value);
    WriteName(out, "Arguments");
    WriteArguments(out, move, IsSent);
    out += '}';
}

// Looks for the members in the order in which WriteMove puts them, which suits MemberFinder. A
// missing or null identifier and a missing value leave what the move held before.
void ReadMove(Reader& reader, const Tree& tree, AIActionHolder& move) {
    MemberFinder members(ObjectOf(reader, tree));
    if (const Tree* identifier = members.Find("ActionIdentifier"); identifier && !identifier->is_null()) {
        std::string name;
        Read(reader, *identifier, name);
        const auto kind = FromName<MoveKind>(name);
        // The next line dereferences kind unchecked, so Fail must not return.
        if (!kind) reader.Fail("Don't recognize identifier: " + name);
        move.ActionIdentifier = *kind;
    }
    if (const Tree* value = members.Find("Value")) Read(reader, *value, move.Value);
    // ReadArguments only appends; without this, a reused move would keep its old arguments in
    // front of the new ones.
    move.Arguments.clear();
    if (const Tree* arguments = members.Find("Arguments")) ReadArguments(reader, *arguments, move.Arguments);
}

}  // namespace

template <>
const Form& FormOf<AIActionHolder>() {
    static constexpr Form form{.write = WriteMove<false>, .read = [](Reader& reader, Node node, void* value) {
                                   ReadMove(reader, *node.tree, *static_cast<AIActionHolder*>(value));
                               }};
    return form;
}

}  // namespace ulvar::json

namespace ulvar {

std::string PlanToSend(const std::vector<AIActionHolder>& plan) {
    static constexpr json::Form form{.write = json::WriteMove<true>};
    std::string out;
    json::WriteItems(out, plan.data(), plan.size(), sizeof(AIActionHolder), form);
    return out;
}

}  // namespace ulvar
