#pragma once

#include "rules/model/PlatformRecords.h"

#include <QStringList>

namespace ulvar {

struct Game;
struct Player;

/// What a player is called on the screen: without a computer's level, and with a number where several have the same
/// name, such as "Guest 2". Stored names stay as they are.
QString NameOnScreen(const Game& game, const Player& player);

/// Somebody's name in the middle of a sentence, which it neither breaks, nor turns around, nor makes endless.
QString NameInSentence(const Text& name);

/// Numbers the names that stand there more than once.
QStringList ToldApart(QStringList names);

}  // namespace ulvar
