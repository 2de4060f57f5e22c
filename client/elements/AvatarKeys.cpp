/*
 * Works on lists of picture keys, where the start of a key tells its kind and the part after the
 * last slash names the picture. It converts and stores such lists, fills gaps from the rank, and
 * maps keys to built-in signs. The last account's keys lie in the preferences as a JSON array.
 */
#include "client/elements/AvatarKeys.h"

#include "client/core/ParameterHolder.h"
#include "client/core/Preferences.h"
#include "client/elements/ScenarioSigns.h"

#include <QFile>
#include <QJsonArray>
#include <QJsonDocument>
#include <algorithm>

namespace ulvar {

namespace {

// The order matters: a tier's position is its index by rank and, plus one, its number of balls.
const QStringList Tiers = {QStringLiteral("bronze"), QStringLiteral("silver"), QStringLiteral("gold")};

}  // namespace

QStringList AvatarKeys::From(const std::optional<std::vector<std::string>>& elements) {
    QStringList keys;
    if (elements)
        for (const std::string& key : *elements) keys.push_back(QString::fromStdString(key));
    return keys;
}

QStringList AvatarKeys::own() {
    QStringList keys;
    // A missing or unreadable setting parses to an empty array, so there are no keys then.
    for (const QJsonValue& key : QJsonDocument::fromJson(Prefs().GetString(pref::AvatarElements).toUtf8()).array())
        keys.push_back(key.toString());
    return keys;
}

int AvatarKeys::ownRank() { return Prefs().GetInt(pref::AvatarRank, 0); }

void AvatarKeys::KeepOwn(const QStringList& keys, int rank) {
    Prefs().SetString(pref::AvatarElements,
                      QJsonDocument(QJsonArray::fromStringList(keys)).toJson(QJsonDocument::Compact));
    Prefs().SetInt(pref::AvatarRank, rank);
    const QString portrait = first(keys, "avatar").section('/', -1);
    // Without a portrait the old setting is deleted, or the previous one would remain.
    portrait.isEmpty() ? Prefs().DeleteKey(pref::ProfileImage) : Prefs().SetString(pref::ProfileImage, portrait);
}

// Ranks up to 5 give bronze, 6 to 11 silver, and all from 12 gold; the clamp also catches negative
// ranks.
QString AvatarKeys::TierOf(int rank) { return Tiers[std::clamp(rank / 6, 0, 2)]; }

QStringList AvatarKeys::completed(QStringList keys, int rank) {
    if (first(keys, "avatar").isEmpty()) keys.push_back("avatars/" + ParameterHolder::Prefix + "_std");
    if (rank >= 0 && first(keys, "frame").isEmpty()) keys.push_back("frames/" + TierOf(rank));
    return keys;
}

QString AvatarKeys::first(const QStringList& keys, const QString& kind) {
    const auto key = std::ranges::find_if(keys, [&](const QString& each) { return each.startsWith(kind); });
    return key == keys.end() ? QString() : *key;
}

QStringList AvatarKeys::OfLocalPlayer(const std::optional<std::vector<std::string>>& elements) {
    QStringList keys = From(elements);
    // The signed-in account's own keys stay as they are, but only if they match in the same order.
    if (keys == own()) return keys;
    const QString family = "avatars/" + ParameterHolder::Prefix + '_';
    for (QString& key : keys) {
        // Exactly one digit may follow the family: a portrait ending in "_3" becomes the guest's,
        // one ending in "_12" stays.
        const bool isGuests = key.size() == family.size() + 1 && key.startsWith(family) && key.back().isDigit();
        if (isGuests) key = family + "guest";
    }
    return keys;
}

int AvatarKeys::ScenarioOf(const QString& key) {
    const QString start = "avatars/" + ParameterHolder::Prefix + "_";
    // The first scenario's portrait gives 1, the next 2. Text that is no number reads as 0, and a
    // result without a sign is turned into 0 below.
    const int scenario = key.startsWith(start) ? key.mid(start.size()).toInt() - PortraitOfFirstScenario + 1 : 0;
    return SignOfScenario(scenario).isEmpty() ? 0 : scenario;
}

QString AvatarKeys::sign(const QString& key) {
    if (const int scenario = ScenarioOf(key)) return SignOfScenario(scenario);
    // "avatars/ulvar_std" gives "std": the part after the last slash, then all after its first
    // underscore.
    const QString name = key.section('/', -1).section('_', 1).toLower();
    if (name == "std") return "person";
    if (key.contains("AI_", Qt::CaseInsensitive)) return "computer";
    return !name.isEmpty() && QFile::exists(":/signs/" + name + ".svg") ? name : QString();
}

// An unknown frame has index -1, which makes 0.
int AvatarKeys::balls(const QString& frame) { return static_cast<int>(Tiers.indexOf(frame.section('/', -1))) + 1; }

}  // namespace ulvar
