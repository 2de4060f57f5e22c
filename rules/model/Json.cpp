/*
 * Writes values as JSON text and reads them back, guided by a Form for each type. A form either
 * has functions of its own, which lead to WriteOwn and ReadOwn, or shows a record's members to a
 * visitor that calls each member's form in turn, so both directions recurse through the same
 * descriptions. Writing appends to one string. Reading checks the size of the text, parses it into
 * a tree and then walks that tree with a Reader, which carries the path for error messages and the
 * limit on numbers.
 */
#include "rules/base/Base64.h"
#include "rules/model/Bitboard.h"
#include "rules/model/JsonTree.h"

#include <charconv>
#include <cmath>

namespace ulvar::json {

namespace {

// The 32 characters hold any 64-bit integer and the shortest form of any double, so the error code
// of to_chars needs no check. The result doesn't depend on the locale.
template <class Number>
void WriteNumber(std::string& out, Number value) {
    std::array<char, 32> text;
    out.append(text.data(), std::to_chars(text.data(), text.data() + text.size(), value).ptr);
}

/// The shortest text that reads back as the same number, recognisable as no whole one.
template <class Number>
void WriteFloat(std::string& out, Number value) {
    if (!std::isfinite(value)) throw std::range_error("JSON has no form for this number");
    // The text already holds earlier output, so the search for a point or exponent must begin
    // where this number does. A value of 5 becomes 5.0, while 1e+20 stays as it is.
    const std::size_t start = out.size();
    WriteNumber(out, value);
    if (out.find_first_of(".e", start) == std::string::npos) out += ".0";
}

void WriteText(std::string& out, std::string_view value) {
    // The cast matters where char is signed: bytes of UTF-8 characters above 127 would be negative
    // there, count as less than a space and be escaped one by one.
    const auto needsEscape = [](char c) { return c == '"' || c == '\\' || static_cast<unsigned char>(c) < ' '; };
    out += '"';
    while (true) {
        // Plain stretches are appended as a whole, and only the character that ends one is
        // escaped. If nothing is left after it, the next search finds the end at once and the loop
        // stops.
        const auto special = std::ranges::find_if(value, needsEscape);
        out.append(value.begin(), special);
        if (special == value.end()) break;
        if (*special == '"' || *special == '\\') {
            out += '\\';
            out += *special;
        } else {
            constexpr std::string_view digits = "0123456789abcdef";
            out.append("\\u00").append({digits[*special / 16u], digits[*special % 16u]});
        }
        value = {special + 1, value.end()};
    }
    out += '"';
}

template <class Number>
bool ParseNumber(std::string_view text, Number& value) {
    // The whole text must be used up, so 12a is refused, as are leading blanks and an empty text.
    // In the case of 12a the value has already been set to 12, so callers must not use it after a
    // failure.
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    return error == std::errc() && end == text.data() + text.size();
}

/// Refuses what nobody sends but to do harm: a few packed bytes can stand for a text that fills the memory, nests until
/// the stack overflows, or keeps the parser comparing names for minutes.
void CheckSize(std::string_view text) {
    constexpr std::size_t maxDepth = 200;
    constexpr int maxMembers = 5'000;
    constexpr int maxValues = 10'000'000;
    // The parser compares each name with those before it in the object.
    constexpr int maxComparisons = 250'000'000;
    if (text.size() > MaxTextSize) throw JsonError("the text is too long");

    // Holds, for each bracket that is open, the number of names seen in it. An element is set to 0
    // when its bracket opens, so the array needs no initial values.
    std::array<int, maxDepth> members;
    std::size_t depth = 0;
    int values = 0;
    int comparisons = 0;
    for (std::size_t at = 0; at < text.size(); ++at) {
        switch (text[at]) {
        case '"':
            // A backslash skips the character after it, so an escaped quote doesn't end the text.
            // Brackets and commas inside a text are passed over here and never counted.
            for (++at; at < text.size() && text[at] != '"'; ++at) at += text[at] == '\\';
            break;
        case '{':
        case '[':
            // The test comes before the element is written, which keeps the index below maxDepth.
            if (depth == maxDepth) throw JsonError("nested too deeply");
            members[depth++] = 0;
            [[fallthrough]];
        case ',':
            // A list has one value more than commas, and its opening bracket makes up for that:
            // three values in brackets count as 1 + 2. An empty list counts as 1.
            if (++values > maxValues) throw JsonError("too many values");
            break;
        case ':':
            // A colon outside all brackets has no element to count in. It is left to the parser to
            // refuse.
            if (depth == 0) break;
            // The first name in an object costs no comparison, the second 1, the third 2, so three
            // names cost 3 together. An object with 5,000 names costs 12,497,500, and 20 such
            // objects just fit. The sum is tested after each addition and therefore can't
            // overflow.
            comparisons += members[depth - 1]++;
            if (members[depth - 1] > maxMembers || comparisons > maxComparisons) throw JsonError("too many members");
            break;
        case '}':
        case ']':
            // A closing bracket too many must not take the unsigned depth below zero, where it
            // would wrap around. The parser reports it later.
            if (depth > 0) --depth;
            break;
        default: break;
        }
    }
}

// The result points into the tree and is valid only as long as the tree lives.
std::string_view TextOf(const Reader& reader, const Tree& tree) {
    if (!tree.is_string()) reader.Fail("expected a text");
    return tree.get_ref<const std::string&>();
}

void CheckName(const Reader& reader, const EnumNames& names, int value) {
    if (!Contains(names | std::views::values, value)) reader.Fail("unknown value " + std::to_string(value));
}

// Values with a form of their own

void WriteOwn(std::string& out, bool value) { out += value ? "true" : "false"; }

void WriteOwn(std::string& out, std::int32_t value) { WriteNumber(out, value); }

void WriteOwn(std::string& out, std::int64_t value) { WriteNumber(out, value); }

// Written as a text because readers that keep numbers as doubles are exact only up to 2 to the
// power of 53. ReadOwn accepts both a text and a number.
void WriteOwn(std::string& out, std::uint64_t value) {
    out += '"';
    WriteNumber(out, value);
    out += '"';
}

// The value stays a float on the way to WriteNumber, so 0.1 is written as 0.1. Widened to a double
// first, it would come out with many more digits.
void WriteOwn(std::string& out, float value) { WriteFloat(out, value); }

void WriteOwn(std::string& out, double value) { WriteFloat(out, value); }

void WriteOwn(std::string& out, const std::string& value) { WriteText(out, value); }

void WriteOwn(std::string& out, const Guid& value) { WriteText(out, value.ToString()); }

void WriteOwn(std::string& out, const DateTime& value) { WriteText(out, value.ToString()); }

void WriteOwn(std::string& out, const TimeSpan& value) { WriteText(out, value.ToString()); }

void WriteOwn(std::string& out, const std::vector<std::uint8_t>& value) { WriteText(out, ToBase64(value)); }

void ReadOwn(Reader& reader, const Tree& tree, bool& value) {
    if (!tree.is_boolean()) reader.Fail("expected true or false");
    value = tree.get<bool>();
}

void ReadOwn(Reader& reader, const Tree& tree, std::int64_t& value) {
    // The parser keeps numbers without a minus sign as unsigned. One above INT64_MAX would turn
    // negative in the conversion, so it is refused first. A number written with a point, such as
    // 5.0, is no integer here either.
    if (!tree.is_number_integer() || (tree.is_number_unsigned() && tree.get<std::uint64_t>() > INT64_MAX))
        reader.Fail("expected a whole number");
    value = tree.get<std::int64_t>();
}

void ReadOwn(Reader& reader, const Tree& tree, std::int32_t& value) {
    std::int64_t number = 0;
    ReadOwn(reader, tree, number);
    // The cast finds values that don't fit: 3000000000 would turn into -1294967296 and differ.
    // Only then is the magnitude compared with the limit of the record being read, so abs never
    // sees the smallest 64-bit number, which has no positive counterpart.
    if (number != static_cast<std::int32_t>(number) || std::abs(number) > reader.LargestNumber)
        reader.Fail("the number is too large");
    value = static_cast<std::int32_t>(number);
}

void ReadOwn(Reader&, const Tree& tree, std::uint64_t& value) {
    // Whatever is no number counts as 0, as everywhere on the platform.
    value = 0;
    // The second reset is needed because ParseNumber may leave the leading digits behind: a text
    // of 12a would otherwise count as 12.
    if (tree.is_number_unsigned())
        value = tree.get<std::uint64_t>();
    else if (tree.is_string() && !ParseNumber(tree.get_ref<const std::string&>(), value))
        value = 0;
}

void ReadOwn(Reader& reader, const Tree& tree, double& value) {
    // Whole numbers are accepted as well, so 5 and 5.0 read the same.
    if (!tree.is_number()) reader.Fail("expected a number");
    value = tree.get<double>();
}

void ReadOwn(Reader& reader, const Tree& tree, float& value) {
    double number = 0;
    ReadOwn(reader, tree, number);
    value = static_cast<float>(number);
    // Tested after the narrowing, because 1e300 is finite as a double and infinite as a float.
    if (!std::isfinite(value)) reader.Fail("the number is too large");
}

void ReadOwn(Reader& reader, const Tree& tree, std::string& value) {
    // Null reads as an empty text; other values that are no text are refused.
    value = tree.is_null() ? "" : TextOf(reader, tree);
}

void ReadOwn(Reader& reader, const Tree& tree, Guid& value) {
    const auto guid = Guid::Parse(TextOf(reader, tree));
    // Fail throws, so the empty Guid after the comma is never used. It only gives both branches
    // the same type. The date and the time span below do the same.
    value = guid ? *guid : (reader.Fail("expected a GUID"), Guid());
}

void ReadOwn(Reader& reader, const Tree& tree, DateTime& value) {
    const auto time = DateTime::Parse(TextOf(reader, tree));
    value = time ? *time : (reader.Fail("expected a date and time"), DateTime());
}

void ReadOwn(Reader& reader, const Tree& tree, TimeSpan& value) {
    const auto span = TimeSpan::Parse(TextOf(reader, tree));
    value = span ? *span : (reader.Fail("expected a length of time"), TimeSpan());
}

void ReadOwn(Reader& reader, const Tree& tree, std::vector<std::uint8_t>& value) {
    auto bytes = FromBase64(TextOf(reader, tree));
    if (!bytes) reader.Fail("expected bytes as Base64");
    value = std::move(*bytes);
}

void WriteOwn(std::string& out, const Bitboard& value) { WriteRecord(out, &value, &ShowMembersOf<Bitboard>); }

void ReadOwn(Reader& reader, const Tree& tree, Bitboard& value) {
    // Either an object with the words or the words alone.
    if (tree.is_array())
        Read(reader, tree, value.parts);
    else
        ReadRecord(reader, {&tree}, &value, &ShowMembersOf<Bitboard>);
    // Applies to both accepted forms. The last word has more bits than there are hexes left, and
    // those outside the mask must stay 0.
    if (value.parts.back() & ~Bitboard::LAST_PART_MASK) reader.Fail("a hex lies off the board");
}

// A vector of bool packs its items into bits that have no address, so WriteItems, which steps
// through memory, can't serve it.
void WriteOwn(std::string& out, const std::vector<bool>& value) {
    out += '[';
    for (const bool item : value) {
        WriteSeparator(out);
        WriteOwn(out, item);
    }
    out += ']';
}

void ReadOwn(Reader& reader, const Tree& tree, std::vector<bool>& value) {
    // Null leaves the previous content in place, whereas an empty list clears it.
    if (tree.is_null()) return;
    value.clear();
    for (const Tree& item : ListOf(reader, tree)) {
        bool flag = false;
        ReadOwn(reader, item, flag);
        value.push_back(flag);
    }
}

// Wraps the typed overloads in functions that take untyped pointers, so that one Form type serves
// every value. The pointer must really refer to a T, as nothing checks it.
template <class T>
constexpr Form OwnForm{
    .write = [](std::string& out, const void* value) { WriteOwn(out, *static_cast<const T*>(value)); },
    .read = [](Reader& reader, Node node, void* value) { ReadOwn(reader, *node.tree, *static_cast<T*>(value)); }};

class MemberWriter final : public MemberVisitor {
public:
    explicit MemberWriter(std::string& out) : out_(out) {}
    void Visit(std::string_view name, const void* member, const Form& form) override {
        WriteSeparator(out_);
        // The name is written as it stands, so member names must contain nothing that needs an
        // escape.
        out_.append("\"").append(name).append("\":");
        form.Write(out_, member);
    }
    bool SeesComputed() const override { return true; }

private:
    std::string& out_;
};

class MemberReader final : public MemberVisitor {
public:
    MemberReader(Reader& reader, const Tree::object_t& object) : reader_(reader), members_(object) {}
    void Visit(std::string_view name, const void* member, const Form& form) override {
        // A member that the object lacks keeps the value it had, and names that the record doesn't
        // know are passed over without an error.
        if (const Tree* value = members_.Find(name)) {
            const Reader::Place place(reader_, name);
            // Whoever reads a record may write it.
            form.Read(reader_, {value}, const_cast<void*>(member));
        }
    }

private:
    Reader& reader_;
    // Lives as long as the visitor, so that the search for each member can start where the last
    // one ended.
    MemberFinder members_;
};

// Walks over a record that has been read and fails at the first member whose form reports a
// missing record. Forms without such a test are skipped.
class MissingRecordFinder final : public MemberVisitor {
public:
    explicit MissingRecordFinder(const Reader& reader) : reader_(reader) {}
    void Visit(std::string_view name, const void* member, const Form& form) override {
        if (form.lacksRecord && form.lacksRecord(member)) reader_.Fail(std::string(name) + " lacks a record");
    }

private:
    const Reader& reader_;
};

}  // namespace

Reader::Place::Place(Reader& reader, std::string_view member) : path_(reader.path_) {
    // The test precedes the push because no destructor runs for a constructor that throws, so a
    // name pushed before it would stay in the path.
    if (path_.size() == MaxDepth) reader.Fail("nested too deeply");
    path_.push_back(member);
}

// Joins the path with points, as in "Players.Score: expected a number"; with an empty path the
// problem stands alone. It always throws, and callers rely on that when they use a value right
// after a check.
void Reader::Fail(std::string_view problem) const {
    std::string message;
    for (std::string_view member : path_) message.append(message.empty() ? "" : ".").append(member);
    throw JsonError(message.append(message.empty() ? "" : ": ").append(problem));
}

void Form::Write(std::string& out, const void* value) const {
    if (showMembers)
        WriteRecord(out, value, showMembers);
    else
        write(out, value);
}

void Form::Read(Reader& reader, Node node, void* value) const {
    if (!showMembers) {
        // Null leaves the record as it was, and the test for missing records is then skipped as
        // well.
        read(reader, node, value);
    } else if (!IsNull(node)) {
        ReadRecord(reader, node, value, showMembers);
        // Has to come after the reading, because it judges the finished record, including members
        // that the text never mentioned.
        if (lacksNoRecord) RefuseMissingRecords(reader, value, showMembers);
    }
}

// Each FormOf returns a reference to a constant that lives as long as the program, so callers may
// keep it.
#define ULVAR_OWN_FORM(...)             \
    template <>                         \
    const Form& FormOf<__VA_ARGS__>() { \
        return OwnForm<__VA_ARGS__>;    \
    }
ULVAR_OWN_FORM(bool)
ULVAR_OWN_FORM(std::int32_t)
ULVAR_OWN_FORM(std::int64_t)
ULVAR_OWN_FORM(std::uint64_t)
ULVAR_OWN_FORM(float)
ULVAR_OWN_FORM(double)
ULVAR_OWN_FORM(std::string)
ULVAR_OWN_FORM(Guid)
ULVAR_OWN_FORM(DateTime)
ULVAR_OWN_FORM(TimeSpan)
ULVAR_OWN_FORM(Bitboard)
ULVAR_OWN_FORM(std::vector<bool>)
ULVAR_OWN_FORM(std::vector<std::uint8_t>)
#undef ULVAR_OWN_FORM

bool IsNull(Node node) { return node.tree->is_null(); }

// Reads through the 32-bit overload, so the reader's limit on numbers applies to enums too.
// Without names, or unless OnlyNamedValues is set, a number that has no name is accepted.
int ReadEnum(Reader& reader, Node node, const EnumNames* names) {
    std::int32_t number = 0;
    ReadOwn(reader, *node.tree, number);
    if (names && reader.OnlyNamedValues) CheckName(reader, *names, number);
    return number;
}

void WriteOptional(std::string& out, const void* value, const Form& form) {
    if (value)
        form.Write(out, value);
    else
        out += "null";
}

// Steps through memory by itemSize, so one function serves items of every type. They must lie next
// to each other, and the form must be the one for their type.
void WriteItems(std::string& out, const void* first, std::size_t count, std::size_t itemSize, const Form& form) {
    const auto* item = static_cast<const std::byte*>(first);
    out += '[';
    for (std::size_t i = 0; i < count; ++i, item += itemSize) {
        WriteSeparator(out);
        form.Write(out, item);
    }
    out += ']';
}

std::size_t CountItems(const Reader& reader, Node list) { return ListOf(reader, *list.tree).size(); }

// The count comes from the caller and must not exceed the length of the list, which CountItems
// gives. The storage must already hold that many constructed items.
void ReadItems(Reader& reader, Node list, void* first, std::size_t count, std::size_t itemSize, const Form& form) {
    auto* item = static_cast<std::byte*>(first);
    const Tree::array_t& items = ListOf(reader, *list.tree);
    for (std::size_t i = 0; i < count; ++i, item += itemSize) form.Read(reader, {&items[i]}, item);
}

// The last character alone tells whether a comma is due: after an opening bracket or at the very
// start there is none. A text that ends in a bracket causes no mix-up, since its closing quote
// follows.
void WriteSeparator(std::string& out) {
    if (!out.empty() && out.back() != '{' && out.back() != '[') out += ',';
}

void WriteName(std::string& out, std::string_view name) {
    WriteSeparator(out);
    WriteText(out, name);
    out += ':';
}

const Tree::object_t& ObjectOf(const Reader& reader, const Tree& tree) {
    if (!tree.is_object()) reader.Fail("expected an object");
    return tree.get_ref<const Tree::object_t&>();
}

const Tree::array_t& ListOf(const Reader& reader, const Tree& tree) {
    if (!tree.is_array()) reader.Fail("expected a list");
    return tree.get_ref<const Tree::array_t&>();
}

// The search begins behind the last hit and goes round once. If the names are asked for in the
// order of the object, each takes one step. A missing name takes a full turn, which leaves next_
// where it was, and an empty object ends the loop before it starts.
const Tree* MemberFinder::Find(std::string_view name) {
    const std::size_t size = object_.size();
    for (std::size_t steps = 0; steps < size; ++steps) {
        const auto& [key, value] = object_.begin()[static_cast<std::ptrdiff_t>(next_)];
        next_ = next_ + 1 == size ? 0 : next_ + 1;
        if (key == name) return &value;
    }
    return nullptr;
}

// Names and nodes point into the tree, so the entries must not outlive it.
std::vector<std::pair<std::string_view, Node>> EntriesOf(const Reader& reader, Node object) {
    std::vector<std::pair<std::string_view, Node>> entries;
    for (const auto& [name, value] : ObjectOf(reader, *object.tree)) entries.push_back({name, {&value}});
    return entries;
}

void ReadKey(const Reader& reader, std::string_view text, Guid& key) {
    const auto guid = Guid::Parse(text);
    key = guid ? *guid : (reader.Fail("no such key"), Guid());
}

void ReadKey(const Reader&, std::string_view text, std::string& key) { key = text; }

int ReadEnumKey(const Reader& reader, std::string_view text, const EnumNames& names) {
    // Names are tried first, and only a text that matches none is read as a number. With
    // OnlyNamedValues that number must belong to a name as well.
    for (const auto& [name, value] : names)
        if (name == text) return value;
    int number = 0;
    if (!ParseInteger(text, number)) reader.Fail("no such key");
    if (reader.OnlyNamedValues) CheckName(reader, names, number);
    return number;
}

void WriteRecord(std::string& out, const void* record, ShowMembers showMembers, std::string_view typeName) {
    out += '{';
    // The type name is written ahead of the members. The separator before the first member then
    // follows from the last character, so no special case is needed.
    if (!typeName.empty()) {
        WriteName(out, "$type");
        WriteText(out, typeName);
    }
    MemberWriter writer(out);
    showMembers(record, writer);
    out += '}';
}

void ReadRecord(Reader& reader, Node node, void* record, ShowMembers showMembers, std::int64_t largestNumber) {
    MemberReader members(reader, ObjectOf(reader, *node.tree));
    const std::int64_t around = reader.LargestNumber;
    // A record can tighten the limit but not loosen it: with 1000 around it, a record that allows
    // 5000 still reads with 1000. The old limit returns afterwards for the members that follow.
    reader.LargestNumber = std::min(around, largestNumber);
    showMembers(record, members);
    reader.LargestNumber = around;
}

void RefuseMissingRecords(const Reader& reader, const void* record, ShowMembers showMembers) {
    MissingRecordFinder finder(reader);
    showMembers(record, finder);
}

std::string ReadTypeName(Reader& reader, Node object, std::string_view expected) {
    // Without a $type the expected name stands. The pointer that Find returns leads into the tree,
    // so it outlives the temporary finder.
    std::string typeName(expected);
    if (const Tree* given = MemberFinder(ObjectOf(reader, *object.tree)).Find("$type"))
        ReadOwn(reader, *given, typeName);
    return typeName;
}

bool ParseInteger(std::string_view text, int& number) { return ParseNumber(text, number); }

Tree Parse(std::string_view text) {
    // Comes first because the parser builds the whole tree in memory before it returns.
    CheckSize(text);
    try {
        return Tree::parse(text);
    } catch (const Tree::exception& error) {
        // What was read last may be a chat or a token, and errors are logged.
        const std::string problem = error.what();
        // Cuts the library's message before the part that quotes the input. If that part is
        // absent, find returns npos and the message stays whole.
        throw JsonError(problem.substr(0, problem.find("; last read")));
    }
}

std::string ToText(const void* value, const Form& form) {
    std::string out;
    form.Write(out, value);
    return out;
}

void ReadText(Reader& reader, std::string_view text, void* value, const Form& form) {
    // The tree is gone when this function returns, so what is read must be copied out of it and
    // not referred to.
    const Tree tree = Parse(text);
    form.Read(reader, {&tree}, value);
}

void FromText(std::string_view text, void* value, const Form& form) {
    Reader reader;
    ReadText(reader, text, value, form);
}

// Uses the library directly, so a malformed text throws the library's own exception and not
// JsonError.
std::string Indent(const std::string& json) { return Tree::parse(json).dump(2); }

}  // namespace ulvar::json
