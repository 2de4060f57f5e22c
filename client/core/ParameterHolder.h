#pragma once

#include <QString>
#include <QStringList>
#include <atomic>

/// What holds for the whole client.
namespace ulvar::ParameterHolder {

/// Log lines for developers are written.
inline std::atomic<bool> DebugBuild = false;
/// Some entries of the menu go through the parental gate, while it is closed.
inline bool UseParentalLock = false;
inline bool ParentalLockOn = false;

/// Seconds that a panel takes to move; fades take half of it. The speed in the options changes it.
inline double GUIMovementDuration = 0.4;

/// The game's name on the platform.
inline const QString Prefix = QStringLiteral("ulvar");
/// Names of the computer players by level, and the difficulties as terms below "Matchmaking/".
inline const QStringList AINames{"Pip", "Lark", "Juno", "Orrin"};
inline const QStringList AIDifficulties{"Easy", "Medium", "Hard", "Cheater"};

/// Counts on when there is something new on the page of other games, which people then see in the menu.
constexpr int NewGamesVersion = 1;

/// "Pip (Easy)" gives "Pip".
QString TrimAIName(const QString& name);
QString GetStandardAvatarName();
QString Version();
/// The day of the build, as 2024-12-31.
QString BuildTime();
/// The same for people: 31.12.2024.
QString BuildDay();

}  // namespace ulvar::ParameterHolder
