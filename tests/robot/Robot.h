#pragma once

#include "client/commands/core/ComputerSeats.h"
#include "client/foundation/input/Gamepad.h"
#include "tests/robot/Eyes.h"

#include <QImage>
#include <QQuickItem>
#include <functional>
#include <memory>
#include <optional>
#include <stdexcept>

namespace ulvar {

class Program;

/// Why somebody could not go on.
struct DeadEnd : std::runtime_error {
    using std::runtime_error::runtime_error;
};

/// Sits before the program like a person: looks at the screen and clicks with the mouse, or leads the focus there by
/// the keyboard or a gamepad and presses. Its time passes faster.
///
///     Robot robot(Robot::Phone);
///     robot.Open();
///     robot.Click("LocalGame");
///     robot.WaitFor([&] { return robot.Sees("Play"); });
///
/// Every operation throws a DeadEnd when the program has logged a warning or an error.
class Robot {
public:
    enum Device { Desktop, Phone };
    enum Tool { Mouse, Keys, Gamepad };
    explicit Robot(Device device, Tool tool = Mouse);
    ~Robot();

    /// Starts the program, up to the menu. Saved games and settings are there from the last time.
    void Open();
    /// Closes the window, which people may do at any moment.
    void Close();
    /// What runs behind the screen, for those who set a scene or check what was shown.
    Program& Behind();

    /// What can be clicked.
    std::vector<Offer> Look();
    void Click(const Offer& offer);
    void Click(const QQuickItem& item);
    /// The visible item of this name or text. Throws when there is none.
    QQuickItem& Find(const QString& name);
    bool Sees(const QString& name);
    /// Whether it gets the click when it is clicked.
    bool Reaches(const QString& name);
    /// Scrolls to it first.
    void Click(const QString& name);
    /// Whatever gets it there, or without a mouse what can be reached nearest to it.
    void Click(QPointF place);
    void Press(Qt::Key key);
    void Press(ulvar::Gamepad::Button button);
    /// Enter or A, wherever the focus is.
    void PressOn();
    /// Lets the mouse rest there.
    void PointAt(QPointF place);
    bool HasMouse() const { return tool_ == Mouse; }
    /// Takes the place of what the field says.
    void Write(const QString& field, const QString& text);
    /// Turns the wheel over the middle of the window: what lies below comes up.
    void ScrollDown(int notches);

    void Wait(double seconds);
    /// False when it doesn't happen in time.
    bool WaitFor(const std::function<bool()>& event, double seconds = 10);

    QImage Photo();
    /// Another number when other words, signs or marks are on the screen.
    std::size_t Picture();
    int Clicks() const { return clicks_; }

    /// For computer players, messages and files, as the program has them. Without any, the same seed plays the same
    /// game.
    int Threads = 0;
    /// Every frame is drawn, and a second takes a second, for whoever measures something.
    bool LivesInRealTime = false;
    /// After each click.
    double SecondsToLook = 0.1;
    /// Who plays the other seats.
    ComputerSeats::Opponents Opponents;
    /// How long a second takes at least, for whoever talks with others.
    double SecondsPerSecond = 0;
    /// Called several times in a second, which goes on when it returns.
    std::function<void()> Beat;
    /// A warning with one of these in it is no reason to stop.
    static inline QStringList ExpectedWarnings;
    /// Says what it clicks.
    bool Talks = false;
    /// Stops after so many clicks, to show the screen as it is then.
    int MostClicks = 1'000'000;

private:
    struct Session;

    void ClickAt(const QString& name, QPointF place, const QPointer<QQuickItem>& stop);
    /// Without a place, for a press by key.
    void LookFirst(std::optional<QPointF> place = {});
    /// False when it is gone before the focus gets there.
    bool Lead(const QPointer<QQuickItem>& item);
    void Push(QPointF direction);
    void Complain();

    Device device_;
    Tool tool_;
    std::unique_ptr<Session> session_;
    int clicks_ = 0;
};

/// The words and numbers that are seen in an item, in the order in which they were made.
QStringList TextsIn(const QQuickItem& item);
/// Only the numbers.
QStringList NumbersIn(const QQuickItem& item);
/// The item of this name in another, or null.
const QQuickItem* PartOf(const QQuickItem& item, const QString& name);

}  // namespace ulvar
