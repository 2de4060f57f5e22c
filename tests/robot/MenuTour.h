#pragma once

#include "tests/robot/GamePlayer.h"

#include <QStringList>
#include <set>

namespace ulvar {

/// Finds out what the menu can do, like somebody new to it. Every operation starts on any page of the menu and throws a
/// DeadEnd when something leads nowhere.
class MenuTour {
public:
    explicit MenuTour(Robot& robot) : robot_(robot) {}

    /// Opens every page, uses everything on it once, and finds the way back each time.
    void VisitEverything();
    /// Plays a game against a computer, leaves in the middle, finds it in the list, plays it to its end, and plays
    /// again.
    void PlayAGame();
    /// Back to the menu, from wherever a game is.
    void LeaveGame();

private:
    /// By which clicks a page is reached, from the bar on.
    using Way = QStringList;

    void Explore(const Way& way);
    /// Brings new things into sight, if the page has more.
    bool ScrollOn();
    void Use(QQuickItem& control);
    void GoBack(const Way& way, const QString& page);
    void Follow(const Way& way);

    void Click(QQuickItem& item, double share = 0.5);
    void Click(const QString& name);
    void Press(Qt::Key key);

    Robot& robot_;
    std::set<QString> visited_;
    /// Those from which the present page was opened.
    QStringList before_;
};

}  // namespace ulvar
