/*
 * Turns the names in player records into text for the screen. Names on a board are cleaned, then
 * numbered where they repeat, and isolated last, so that the invisible characters don't take part
 * in the comparison. Computer players are recognised by their name alone, from which their level
 * follows.
 */
#include "client/elements/PlayerNames.h"

#include "client/core/ParameterHolder.h"
#include "client/core/Texts.h"
#include "client/core/ToQString.h"
#include "rules/model/Game.h"

#include <QRegularExpression>

namespace ulvar {

namespace {

constexpr qsizetype MostLettersInSentence = 60;

/// Encloses an Arabic or Hebrew name in characters that keep its direction from changing the sentence around it.
QString Isolated(const QString& name) {
    constexpr QChar firstStrongIsolate(0x2068);
    constexpr QChar popDirectionalIsolate(0x2069);
    return name.isRightToLeft() ? firstStrongIsolate + name + popDirectionalIsolate : name;
}

}  // namespace

QString NameOnScreen(const Game& game, const Player& player) {
    QStringList names;
    // All seats are needed even for one name, because its number depends on the equal names before
    // it.
    for (const Guid& seat : game.PlayerGuidsSorted) {
        const Player& seated = game.Players[seat];
        const QString name = QString::fromStdString(seated.Name).simplified();
        names << (seated.IsAI ? ParameterHolder::TrimAIName(name) : name);
    }
    return Isolated(ToldApart(names).value(IndexOf(game.PlayerGuidsSorted, player.Id)));
}

// The level must be an index into both lists, as `at` has no fallback.
QString NameOfComputer(int level) {
    return QStringLiteral("%1 (%2)").arg(ParameterHolder::AINames.at(level),
                                         Translate("Matchmaking/" + ParameterHolder::AIDifficulties.at(level)));
}

int LevelOfComputer(const Player& player) {
    const QString name = ParameterHolder::TrimAIName(QString::fromStdString(player.Name));
    return static_cast<int>(ParameterHolder::AINames.indexOf(name));
}

QString NameWithLevel(const Player& player) {
    const QString name = QString::fromStdString(player.Name);
    const int level = LevelOfComputer(player);
    // A person can be called Pip, too, and a computer can have taken that seat.
    return level < 0 || !name.contains('(') ? name : NameOfComputer(level);
}

QString NameInSentence(const Text& name) {
    // Direction marks within the name could end the isolation early or reach into the sentence, so
    // they go before the name is enclosed. Shortening also comes first, or it could cut off the
    // closing character.
    static const QRegularExpression turns("[\\x{202A}-\\x{202E}\\x{2066}-\\x{2069}]");
    QString plain = ToQString(name).remove(turns).simplified();
    if (plain.size() > MostLettersInSentence) plain = plain.first(MostLettersInSentence) + QChar(0x2026);
    return Isolated(plain);
}

QStringList ToldApart(QStringList names) {
    // Counting uses the unchanged names, since numbers already added would hide repeats: Guest,
    // Ann, Guest become Guest 1, Ann, Guest 2.
    const QStringList given = names;
    for (qsizetype i = 0; i < names.size(); i++) {
        if (given.count(given[i]) < 2) continue;
        names[i] += QStringLiteral(" %1").arg(given.first(i + 1).count(given[i]));
    }
    return names;
}

}  // namespace ulvar
