#include "client/elements/AvatarKeys.h"

#include "client/ports/identity/People.h"

#include <QFile>
#include <algorithm>

namespace ulvar {

namespace {

const QStringList Tiers = {QStringLiteral("bronze"), QStringLiteral("silver"), QStringLiteral("gold")};

}  // namespace

QString AvatarKeys::TierOf(int rank) { return Tiers[std::clamp(rank / 6, 0, 2)]; }

QStringList AvatarKeys::completed(QStringList keys, int rank) {
    if (first(keys, "avatar").isEmpty())
        keys.push_back("avatars/" + ports::HalvexIdentityManager::Instance().GamePrefix() + "_std");
    if (first(keys, "frame").isEmpty()) keys.push_back("frames/" + TierOf(rank));
    return keys;
}

QString AvatarKeys::first(const QStringList& keys, const QString& kind) {
    const auto key = std::ranges::find_if(keys, [&](const QString& each) { return each.startsWith(kind); });
    return key == keys.end() ? QString() : *key;
}

QString AvatarKeys::sign(const QString& key) {
    const QString name = key.section('/', -1).section('_', 1).toLower();
    if (name == "std") return "person";
    if (key.contains("AI_", Qt::CaseInsensitive)) return "computer";
    const bool isOfThisGame = key.contains('/' + ports::HalvexIdentityManager::Instance().GamePrefix() + '_');
    if (isOfThisGame && name.size() == 1 && name[0].isDigit()) return "guest";
    return !name.isEmpty() && QFile::exists(":/signs/" + name + ".svg") ? name : QString();
}

int AvatarKeys::balls(const QString& frame) { return static_cast<int>(Tiers.indexOf(frame.section('/', -1))) + 1; }

}  // namespace ulvar
