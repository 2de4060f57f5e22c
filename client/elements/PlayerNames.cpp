#include "client/elements/PlayerNames.h"

#include "client/core/ParameterHolder.h"
#include "rules/model/Game.h"

namespace ulvar {

QString NameOnScreen(const Game& game, const Player& player) {
    QStringList names;
    for (const Guid& seat : game.PlayerGuidsSorted) {
        const Player& seated = game.Players[seat];
        const QString name = QString::fromStdString(seated.Name);
        names << (seated.IsAI ? ParameterHolder::TrimAIName(name) : name);
    }
    const QString name = ToldApart(names).value(IndexOf(game.PlayerGuidsSorted, player.Id));
    // An Arabic or Hebrew name keeps its direction to itself, so that it doesn't turn the sentence around it.
    constexpr QChar firstStrongIsolate(0x2068);
    constexpr QChar popDirectionalIsolate(0x2069);
    return name.isRightToLeft() ? firstStrongIsolate + name + popDirectionalIsolate : name;
}

QStringList ToldApart(QStringList names) {
    const QStringList given = names;
    for (qsizetype i = 0; i < names.size(); i++) {
        if (given.count(given[i]) < 2) continue;
        names[i] += QStringLiteral(" %1").arg(given.first(i + 1).count(given[i]));
    }
    return names;
}

}  // namespace ulvar
