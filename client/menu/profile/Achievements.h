#pragma once

// Before the rules: Qt's build tool can't read their headers otherwise.
#include <QObject>

#include <string>
#include <vector>

namespace ulvar {

/// Something that people can earn, once and for good.
struct Achievement {
    Q_GADGET
    Q_PROPERTY(QString title MEMBER Title)
    Q_PROPERTY(QString text MEMBER Text)
    Q_PROPERTY(QString sign MEMBER Sign)
    Q_PROPERTY(bool portrait MEMBER IsPortrait)

public:
    /// Its name on the platform.
    std::string Key;
    QString Title;
    /// What it is for.
    QString Text;
    QString Sign;
    /// The scenario that gives it, by its number in the rules; 0 for others.
    int Scenario = 0;
    /// It comes with a portrait, and is drawn in a disc like one.
    bool IsPortrait = false;
};

/// All of them, as the board on a profile shows them.
const std::vector<Achievement>& Achievements();
/// Its title. One that nobody knows here is called by the words in its key: "David Goliath".
QString TitleOfAchievement(const std::string& key);

}  // namespace ulvar
