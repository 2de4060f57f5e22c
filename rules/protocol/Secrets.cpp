/*
 * Decides by name alone what is secret, and uses that test to blank values in JSON text before it
 * is logged. The text is parsed, changed as a tree and written again, so secrets at any depth are
 * reached.
 */
#include "rules/protocol/Secrets.h"

#include "rules/model/JsonTree.h"

#include <algorithm>
#include <array>

namespace ulvar {

namespace {

using json::Tree;

void BlotOut(Tree& tree) {
    // Numbers, strings and nulls have nothing inside, which ends the recursion.
    if (!tree.is_structured()) return;
    for (const auto& [name, value] : tree.items()) {
        // A secret is replaced whole, even if it is an object or array. Null stays, so a log still
        // shows that no value was given. Array items have no names of their own, hence the test
        // for an object.
        if (tree.is_object() && IsSecret(name) && !value.is_null())
            value = "***";
        else
            BlotOut(value);
    }
}

}  // namespace

bool IsSecret(std::string_view name) {
    std::string lower(name);
    // Changes A to Z only, so the result does not depend on the locale.
    std::ranges::transform(lower, lower.begin(),
                           [](char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c + 'a' - 'A') : c; });
    constexpr std::array<std::string_view, 6> parts{"token", "password", "secret", "ticket", "signature", "onetimekey"};
    // "key" must be the full name, while the parts match anywhere: "Key" and "AccessToken" are
    // secret, "KeyCount" is not.
    return lower == "key" ||
           std::ranges::any_of(parts, [&](std::string_view part) { return lower.find(part) != lower.npos; });
}

std::string WithoutSecrets(std::string_view text) {
    try {
        Tree tree = json::Parse(text);
        BlotOut(tree);
        // With replace, invalid UTF-8 is substituted; the default handler would throw.
        return tree.dump(-1, ' ', false, Tree::error_handler_t::replace);
    } catch (const JsonError&) {
        return "(no JSON)";
    }
}

}  // namespace ulvar
