#include "rules/base/Base64.h"
#include "rules/model/JsonForm.h"

#include <charconv>
#include <cmath>

namespace ulvar::json {

namespace {

template <class Number>
void WriteNumber(std::string& out, Number value) {
    std::array<char, 32> text;
    out.append(text.data(), std::to_chars(text.data(), text.data() + text.size(), value).ptr);
}

/// The shortest text that reads back as the same number, recognisable as no whole one.
template <class Number>
void WriteFloat(std::string& out, Number value) {
    if (!std::isfinite(value)) throw std::range_error("JSON has no form for this number");
    const std::size_t start = out.size();
    WriteNumber(out, value);
    if (out.find_first_of(".e", start) == std::string::npos) out += ".0";
}

void WriteText(std::string& out, std::string_view value) {
    const auto needsEscape = [](char c) { return c == '"' || c == '\\' || static_cast<unsigned char>(c) < ' '; };
    out += '"';
    while (true) {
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

    std::array<int, maxDepth> members;
    std::size_t depth = 0;
    int values = 0;
    int comparisons = 0;
    for (std::size_t at = 0; at < text.size(); ++at) {
        switch (text[at]) {
        case '"':
            for (++at; at < text.size() && text[at] != '"'; ++at) at += text[at] == '\\';
            break;
        case '{':
        case '[':
            if (depth == maxDepth) throw JsonError("nested too deeply");
            members[depth++] = 0;
            [[fallthrough]];
        case ',':
            if (++values > maxValues) throw JsonError("too many values");
            break;
        case ':':
            if (depth == 0) break;
            comparisons += members[depth - 1]++;
            if (members[depth - 1] > maxMembers || comparisons > maxComparisons) throw JsonError("too many members");
            break;
        case '}':
        case ']':
            if (depth > 0) --depth;
            break;
        default: break;
        }
    }
}

std::string_view TextOf(const Reader& reader, const Tree& tree) {
    if (!tree.is_string()) reader.Fail("expected a text");
    return tree.get_ref<const std::string&>();
}

}  // namespace

void Reader::Fail(std::string_view problem) const {
    std::string message;
    for (std::string_view member : path_) message.append(message.empty() ? "" : ".").append(member);
    throw JsonError(message.append(message.empty() ? "" : ": ").append(problem));
}

void Write(std::string& out, bool value) { out += value ? "true" : "false"; }

void Write(std::string& out, std::int32_t value) { WriteNumber(out, value); }

void Write(std::string& out, std::int64_t value) { WriteNumber(out, value); }

void Write(std::string& out, std::uint64_t value) {
    out += '"';
    WriteNumber(out, value);
    out += '"';
}

void Write(std::string& out, float value) { WriteFloat(out, value); }

void Write(std::string& out, double value) { WriteFloat(out, value); }

void Write(std::string& out, const std::string& value) { WriteText(out, value); }

void Write(std::string& out, const Guid& value) { WriteText(out, value.ToString()); }

void Write(std::string& out, const DateTime& value) { WriteText(out, value.ToString()); }

void Write(std::string& out, const TimeSpan& value) { WriteText(out, value.ToString()); }

void Write(std::string& out, const std::vector<std::uint8_t>& value) { WriteText(out, ToBase64(value)); }

void Read(Reader& reader, const Tree& tree, bool& value) {
    if (!tree.is_boolean()) reader.Fail("expected true or false");
    value = tree.get<bool>();
}

void Read(Reader& reader, const Tree& tree, std::int64_t& value) {
    if (!tree.is_number_integer() || (tree.is_number_unsigned() && tree.get<std::uint64_t>() > INT64_MAX))
        reader.Fail("expected a whole number");
    value = tree.get<std::int64_t>();
}

void Read(Reader& reader, const Tree& tree, std::int32_t& value) {
    std::int64_t number = 0;
    Read(reader, tree, number);
    if (number != static_cast<std::int32_t>(number) || std::abs(number) > reader.LargestNumber)
        reader.Fail("the number is too large");
    value = static_cast<std::int32_t>(number);
}

void Read(Reader&, const Tree& tree, std::uint64_t& value) {
    // Whatever is no number counts as 0, as everywhere on the platform.
    value = 0;
    if (tree.is_number_unsigned())
        value = tree.get<std::uint64_t>();
    else if (tree.is_string() && !ParseNumber(tree.get_ref<const std::string&>(), value))
        value = 0;
}

void Read(Reader& reader, const Tree& tree, double& value) {
    if (!tree.is_number()) reader.Fail("expected a number");
    value = tree.get<double>();
}

void Read(Reader& reader, const Tree& tree, float& value) {
    double number = 0;
    Read(reader, tree, number);
    value = static_cast<float>(number);
    if (!std::isfinite(value)) reader.Fail("the number is too large");
}

void Read(Reader& reader, const Tree& tree, std::string& value) { value = tree.is_null() ? "" : TextOf(reader, tree); }

void Read(Reader& reader, const Tree& tree, Guid& value) {
    const auto guid = Guid::Parse(TextOf(reader, tree));
    value = guid ? *guid : (reader.Fail("expected a GUID"), Guid());
}

void Read(Reader& reader, const Tree& tree, DateTime& value) {
    const auto time = DateTime::Parse(TextOf(reader, tree));
    value = time ? *time : (reader.Fail("expected a date and time"), DateTime());
}

void Read(Reader& reader, const Tree& tree, TimeSpan& value) {
    const auto span = TimeSpan::Parse(TextOf(reader, tree));
    value = span ? *span : (reader.Fail("expected a length of time"), TimeSpan());
}

void Read(Reader& reader, const Tree& tree, std::vector<std::uint8_t>& value) {
    auto bytes = FromBase64(TextOf(reader, tree));
    if (!bytes) reader.Fail("expected bytes as Base64");
    value = std::move(*bytes);
}

void Read(Reader& reader, const Tree& tree, Bitboard& value) {
    // Either an object with the words or the words alone.
    if (tree.is_array())
        Read(reader, tree, value.parts);
    else
        ReadMembers(reader, tree, value);
    if (value.parts.back() & ~Bitboard::LAST_PART_MASK) reader.Fail("a hex lies off the board");
}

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

const Tree* MemberFinder::Find(std::string_view name) {
    const std::size_t size = object_.size();
    for (std::size_t steps = 0; steps < size; ++steps) {
        const auto& [key, value] = object_.begin()[static_cast<std::ptrdiff_t>(next_)];
        next_ = next_ + 1 == size ? 0 : next_ + 1;
        if (key == name) return &value;
    }
    return nullptr;
}

bool ReadKey(std::string_view text, Guid& key) {
    const auto guid = Guid::Parse(text);
    key = guid.value_or(Guid::Empty);
    return guid.has_value();
}

bool ReadKey(std::string_view text, std::string& key) {
    key = text;
    return true;
}

bool ReadKey(std::string_view text, int& key) { return ParseNumber(text, key); }

Tree Parse(std::string_view text) {
    CheckSize(text);
    try {
        return Tree::parse(text);
    } catch (const Tree::exception& error) {
        // What was read last may be a chat or a token, and errors are logged.
        const std::string problem = error.what();
        throw JsonError(problem.substr(0, problem.find("; last read")));
    }
}

std::string Indent(const std::string& json) { return Tree::parse(json).dump(2); }

}  // namespace ulvar::json
