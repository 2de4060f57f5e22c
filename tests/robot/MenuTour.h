#pragma once

#include "tests/robot/Robot.h"

#include <QStringList>
#include <set>

namespace ulvar {

/// Walks through the menu like somebody curious: opens every page, uses everything on it once, and finds the way back
/// each time.
class MenuTour {
public:
    MenuTour(Program& program, FrameLoop& loop) : program_(program), loop_(loop) {}

    /// From any page of the menu. Throws a DeadEnd.
    void VisitEverything();
    int Clicks() const { return clicks_; }
    /// The pages and dialogs that were open.
    int Pages() const { return static_cast<int>(visited_.size()); }

    /// Says what it clicks.
    bool Talks = false;
    /// Throws when something is wrong.
    std::function<void()> Check = [] {};
    /// Games take their time, and so does whoever has a look at each.
    bool StartsGames = true;

private:
    /// By which clicks a page is reached, from the bar on.
    using Way = QStringList;

    void Explore(const Way& way);
    void Use(QQuickItem& control);
    void ChooseFromList();
    void GoBack(const Way& way, const QString& page);
    void Follow(const Way& way);
    void LeaveGame();

    void Click(QQuickItem& item, double share = 0.5);
    void Click(const QString& name);
    void Wait(double seconds);

    Program& program_;
    FrameLoop& loop_;
    std::set<QString> visited_;
    /// Those from which the present page was opened.
    QStringList before_;
    int clicks_ = 0;
};

}  // namespace ulvar
