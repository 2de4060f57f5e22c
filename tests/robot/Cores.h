#pragma once

#include "tests/robot/Robot.h"

namespace ulvar {

/// Goes through the whole program like a person, in a person's time, and says how many cores it keeps busy: less than
/// one while anything moves, and next to none at rest. What computer players think doesn't count.
class Cores {
public:
    explicit Cores(Robot& robot);

    void MeasureMenu();
    /// Against a hard computer, from the choice of a faction to the ranking.
    void MeasureGame(int seed);
    void MeasureReplay();
    /// Throws a DeadEnd when anything took too many.
    void Judge() const;

private:
    void Measure(const QString& what, double most, const std::function<void()>& happens);
    /// First how it comes, then how it rests.
    void MeasureBoth(const QString& what, const std::function<void()>& happens);
    void MeasurePages();
    void MeasurePanels();
    void MeasureBoard(const QString& name);
    void ForAllOptions(const std::function<void()>& measure);

    Robot& robot_;
    QString options_;
    QStringList tooMany_;
};

}  // namespace ulvar
