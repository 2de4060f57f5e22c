#pragma once

#include "rules/model/PlatformRecords.h"

#include <QStringList>

namespace ulvar {

struct Game;
struct Player;

/// A player's name as the screen shows it: a computer player's without the level, and with a number if several players
/// have the same name, such as "Guest 2". The name in the game's record stays as it is.
QString NameOnScreen(const Game& game, const Player& player);

/// The name of a new computer player of this level, such as "Pip (Easy)", in the language of the interface.
QString NameOfComputer(int level);
/// The level that a player's name says, or -1 for a name that no computer player has.
int LevelOfComputer(const Player& player);
/// A computer player's name with its level. The one in the game's record has the language in which the game began.
QString NameWithLevel(const Player& player);

/// A name for use within a sentence. Long names are shortened, line breaks are removed, and a name that is written from
/// right to left doesn't turn the rest of the sentence around.
QString NameInSentence(const Text& name);

/// The names with numbers added to those that occur more than once.
QStringList ToldApart(QStringList names);

}  // namespace ulvar
