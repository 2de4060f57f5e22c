#pragma once

// This include stands before those of the rules, because Qt's build tool can't read their headers otherwise.
#include <QObject>

#include <string>
#include <vector>

namespace ulvar {

struct Achievement {
    Q_GADGET
    Q_PROPERTY(QString title MEMBER Title)
    Q_PROPERTY(QString text MEMBER Text)
    Q_PROPERTY(QString sign MEMBER Sign)
    Q_PROPERTY(bool portrait MEMBER IsPortrait)

public:
    /// The achievement's name on the platform.
    std::string Key;
    QString Title;
    /// What the player has to do for the achievement.
    QString Text;
    QString Sign;
    /// The number of the scenario that gives the achievement; 0 if none does.
    int Scenario = 0;
    /// Whether the achievement comes with a portrait. It is then drawn in a disc, like a portrait.
    bool IsPortrait = false;
};

/// All achievements in the user's language, in the order in which profiles show them.
const std::vector<Achievement>& Achievements();
/// The title of an achievement. If it isn't known here, the title is made of its key's words: "David Goliath".
QString TitleOfAchievement(const std::string& key);

}  // namespace ulvar
