/*
 * Defines how enum words and times are read from JSON and written to it, and sets up JSON for the
 * replies of the service. On reading, FormOfWord reads an optional text and passes it to the
 * overload of Understand for the type, which stores the value and tells whether the text is
 * acceptable; if not, the reader fails. On writing, WordOf supplies the text. ULVAR_WORD_FORM ties
 * each type to this form, and these specialisations must stand before anything that would
 * instantiate FormOf for the same type.
 */
#include "publisher/core/AuthenticationTokens.h"
#include "publisher/rest/Accounts.h"
#include "publisher/rest/Achievements.h"
#include "publisher/rest/Contacts.h"
#include "publisher/rest/GameData.h"
#include "publisher/rest/Leaderboards.h"
#include "publisher/rest/RecentGames.h"
#include "publisher/rest/Search.h"
#include "publisher/rest/Showcase.h"
#include "rules/model/JsonForm.h"

namespace ulvar::rest {

std::optional<DateTime> ReadMoment(std::string_view text) {
    std::string moment(text);
    constexpr std::size_t LengthOfDay = 10;  // 2024-12-31
    // A day alone means its midnight: "2024-12-31" becomes "2024-12-31T00:00:00".
    if (moment.size() == LengthOfDay) moment += "T00:00:00";
    if (moment.size() > LengthOfDay && moment[LengthOfDay] == ' ') moment[LengthOfDay] = 'T';
    constexpr std::size_t LengthOfZone = 5;  // +0200
    // The minimum keeps the subtraction from wrapping around when the text has fewer than five
    // letters.
    const std::size_t zone = moment.size() - std::min(LengthOfZone, moment.size());
    // "2024-12-31T10:20:30+0200" has its sign at 19, so a colon goes in at 22 and gives "+02:00".
    // A zone that already has the colon is one letter longer, so `zone` points behind its sign and
    // nothing changes. The comparison with LengthOfDay keeps a dash of the date from being taken
    // for a sign: in "2024-12-31T1" `zone` is 7, which is a dash.
    if (zone > LengthOfDay && (moment[zone] == '+' || moment[zone] == '-')) moment.insert(zone + 3, ":");
    return DateTime::Parse(moment);
}

namespace {

/// The same in each country. To the standard library, "I" is no "i" on a Turkish system.
std::string CapitalFirst(const std::string& text) {
    const QString word = QString::fromStdString(text).toLower();
    // "ACTIVE" becomes "active" and then "Active". An enum that is read this way therefore needs
    // names with one capital, at the start. An empty text stays empty.
    return (word.left(1).toUpper() + word.mid(1)).toStdString();
}

// The WordOf functions dereference the value unchecked, so callers must make sure that there is
// one.
template <NamedEnum E, Blank blank>
std::string WordOf(const Named<E, blank>& value) {
    return NameOf(*value);
}
template <NamedEnum E>
std::string WordOf(const NamedInAnyCase<E>& value) {
    return NameOf(*value);
}
// Moment and MomentIfAny both derive from this optional, so one overload serves them all.
std::string WordOf(const std::optional<DateTime>& value) { return value->ToString(); }

/// Reads a text into `value`. Returns whether the text could be understood.
template <NamedEnum E, Blank blank>
bool Understand(const std::string& text, Named<E, blank>& value) {
    // Assigning to the base replaces an older value too: if the word is unknown, nothing is left
    // of it.
    static_cast<std::optional<E>&>(value) = FromName<E>(text);
    // An unknown word always fails. An empty one passes only if the type says that a blank means
    // no value.
    return value || (text.empty() && blank == Blank::IsNothing);
}
template <NamedEnum E>
bool Understand(const std::string& text, NamedInAnyCase<E>& value) {
    static_cast<std::optional<E>&>(value) = FromName<E>(CapitalFirst(text));
    // This type has no Blank setting, so an empty text is always accepted as no value.
    return value || text.empty();
}
template <Blank blank>
bool Understand(const std::string& text, Moment<blank>& value) {
    static_cast<std::optional<DateTime>&>(value) = ReadMoment(text);
    return value || (text.empty() && blank == Blank::IsNothing);
}
bool Understand(const std::string& text, MomentIfAny& value) {
    static_cast<std::optional<DateTime>&>(value) = ReadMoment(text);
    // True even if no time was found, so FormOfWord doesn't fail the reader for this type.
    return true;
}

/// The JSON form of all types that are written as a text.
template <class T>
constexpr json::Form FormOfWord{.write =
                                    [](std::string& out, const void* address) {
                                        const T& value = *static_cast<const T*>(address);
                                        // A missing value is written as a missing Text, without a
                                        // call of WordOf.
                                        const Text text = value ? Text(WordOf(value)) : Text();
                                        json::FormOf<Text>().Write(out, &text);
                                    },
                                .read =
                                    [](json::Reader& reader, json::Node node, void* address) {
                                        Text text;
                                        json::FormOf<Text>().Read(reader, node, &text);
                                        // If there is no text at all, Understand isn't called and
                                        // the target keeps what it held. Blank thus governs empty
                                        // texts, not missing ones.
                                        if (text && !Understand(*text, *static_cast<T*>(address)))
                                            reader.Fail("cannot be understood");
                                    }};

}  // namespace
}  // namespace ulvar::rest

// The macro is variadic because a type such as Named<A, B> has a comma, at which the preprocessor
// splits it into two arguments.
#define ULVAR_WORD_FORM(...)                        \
    template <>                                     \
    const Form& FormOf<rest::__VA_ARGS__>() {       \
        return rest::FormOfWord<rest::__VA_ARGS__>; \
    }

namespace ulvar::json {

// Each pairing of a template with its arguments is a type of its own, so both kinds of Moment need
// a line.
ULVAR_WORD_FORM(Named<rest::ProductStatus>)
ULVAR_WORD_FORM(Named<rest::UserLanguages>)
ULVAR_WORD_FORM(Named<rest::UserGender>)
ULVAR_WORD_FORM(Named<rest::Period, rest::Blank::IsUnreadable>)
ULVAR_WORD_FORM(Named<rest::GameStatus, rest::Blank::IsUnreadable>)
ULVAR_WORD_FORM(NamedInAnyCase<rest::AchievementStatus>)
ULVAR_WORD_FORM(NamedInAnyCase<rest::AchievementUnicity>)
ULVAR_WORD_FORM(NamedInAnyCase<rest::AchievementType>)
ULVAR_WORD_FORM(Moment<rest::Blank::IsNothing>)
ULVAR_WORD_FORM(Moment<rest::Blank::IsUnreadable>)
ULVAR_WORD_FORM(MomentIfAny)

}  // namespace ulvar::json

namespace ulvar {

// WebError and DetailedFailure are listed without an Envelope, because WebError::From reads them
// directly from the body.
ULVAR_JSON(AuthenticationTokens, rest::WebError, rest::DetailedFailure, rest::ShowcaseProduct,
           rest::Envelope<rest::BannerData>, rest::Envelope<rest::ProductsData>, rest::Envelope<rest::AchievementData>,
           rest::Envelope<rest::AchievementsData>, rest::Envelope<rest::AwardsData>, rest::Envelope<rest::ContactsData>,
           rest::Envelope<rest::GameRanksData>, rest::Envelope<rest::UserRankData>, rest::Envelope<rest::UserData>,
           rest::Envelope<rest::SignedUp>, rest::Envelope<rest::UsersData>, rest::Envelope<rest::ScoreData>,
           rest::Envelope<rest::ScoresData>, rest::Envelope<rest::LeaderboardData>,
           rest::Envelope<rest::RecentGamesData>, rest::Envelope<rest::RecentOpponentsData>)

}  // namespace ulvar
