#pragma once

#include <QString>
#include <QStringList>
#include <atomic>

namespace ulvar::ParameterHolder {

/// While it is set, Db::Log writes lines for developers.
inline std::atomic<bool> DebugBuild = true;
/// While UseParentalLock and ParentalLockOn are true, some entries of the menu open only for a grown-up.
inline bool UseParentalLock = false;
inline bool ParentalLockOn = false;

/// Seconds that a panel takes to move; a fade takes half of that. The speed in the options changes it.
inline double GUIMovementDuration = 0.4;

/// The game's name in calls and addresses of the platform.
inline const QString Prefix = QStringLiteral("ulvar");
/// The names of the computer players by level, and their difficulties, which are terms below "Matchmaking/".
inline const QStringList AINames{"Pip", "Lark", "Juno", "Orrin"};
inline const QStringList AIDifficulties{"Easy", "Medium", "Hard", "Cheater"};

/// Grows when the page of other games has news. The menu marks that page until the user has seen this version.
constexpr int NewGamesVersion = 1;

/// The name of a computer player without its level: "Pip (Easy)" gives "Pip".
QString TrimAIName(const QString& name);
QString GetStandardAvatarName();
QString Version();
/// The day of the build in the form 2024-12-31.
QString BuildTime();
/// The day of the build in the form 31.12.2024.
QString BuildDay();

}  // namespace ulvar::ParameterHolder
