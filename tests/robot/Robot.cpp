/*
 * Drives the whole program from within its own process: it sends mouse, key or gamepad input to
 * the window and moves time on frame by frame. Open builds a Session with loop, window and
 * program, which the operations on the screen need until Close takes it down. A click goes through
 * ClickAt, which either clicks at the place or has Lead bring the focus there and then presses.
 * Input is followed by Wait, where frames run, events are handled and Complain throws the first
 * unexpected warning that NoteWarning has kept.
 */
#include "tests/robot/Robot.h"

#include "ai/TreeSearchPlayer.h"
#include "client/board/BoardView.h"
#include "client/core/Preferences.h"
#include "client/foundation/input/Gate.h"
#include "client/program/Program.h"
#include "client/stage/Surfaces.h"
#include "client/stage/Workers.h"
#include "tests/client/support/HandTurnedAnimations.h"
#include "tests/robot/Trace.h"

#include <QtQuick/private/qquickitem_p.h>
#include <QtQuick/private/qquickwindow_p.h>
#include <QElapsedTimer>
#include <QRegularExpression>
#include <QTest>
#include <QThread>
#include <algorithm>
#include <iostream>
#include <map>
#include <mutex>

namespace ulvar {

namespace {

constexpr double SecondsPerFrame = 0.05;
/// Most of the time goes into drawing, so not every frame is drawn.
constexpr double SecondsPerPicture = 0.3;

// Null until the first robot is made, which also tells later ones that the handler is in place.
// Afterwards it is the handler from before, which still gets every message.
QtMessageHandler g_next = nullptr;
/// Other threads complain too.
std::mutex g_warningMutex;
// Holds the first unexpected warning; others are not kept until Complain has taken it.
QString g_warning;

// Can run on any thread and in the middle of the program's work, so it only keeps the text. The
// robot throws it from its own calls.
void NoteWarning(QtMsgType type, const QMessageLogContext& context, const QString& text) {
    const auto isIt = [&](const QString& expected) { return text.contains(expected); };
    const bool isExpected = std::ranges::any_of(Robot::ExpectedWarnings, isIt);
    if (type != QtDebugMsg && type != QtInfoMsg && !isExpected) {
        const std::lock_guard lock(g_warningMutex);
        if (g_warning.isEmpty()) g_warning = text;
    }
    g_next(type, context, text);
}

/// Thinks as long as it would anywhere, whatever the machine does besides.
std::shared_ptr<ComputerPlayer> EasyOpponent(const Player&, const StopWatch&) {
    // The clock moves on by one second each time it is asked: 1, then 2, then 3. So the time to
    // think is a number of questions, and the same on a slow machine. Each player has its own
    // count.
    return std::make_shared<TreeSearchPlayer>(DifficultyLevel::Easy,
                                              [seconds = 0.0]() mutable { return seconds += 1; });
}

}  // namespace

// Members go in reverse order: the opponents and the program first, then the scene, and the
// workers and the loop last. Whatever the program uses while it is taken down has to stand above
// it.
struct Robot::Session {
    Session(Device device, int threads, bool isRealTime, ComputerSeats::Opponents players) : workers(threads) {
        if (isRealTime) {
            loop.RunByItself();
        } else {
            animations.emplace(loop);
        }
        scene.Window().resize(device == Phone ? QSize(1280, 720) : QSize(1920, 1080));
        scene.Window().show();
        program = std::make_unique<Program>();
        opponents = std::make_unique<ComputerSeats>(std::move(players));
    }

    FrameLoop loop;
    Workers workers;
    std::optional<HandTurnedAnimations> animations;
    Scene scene;
    std::unique_ptr<Program> program;
    std::unique_ptr<ComputerSeats> opponents;
};

Robot::Robot(Device device, Tool tool) : Opponents(EasyOpponent), device_(device), tool_(tool) {
    Prefs().SetInt("DesktopViewEnabled", device == Desktop);
    Prefs().SetInt("FirstTime", 0);
    if (g_next) return;
    Db::RecentEntries();  // The log's own handler comes first.
    g_next = qInstallMessageHandler(NoteWarning);
}

// Stands here because Session is complete only in this file. It does without the farewell and the
// last look for warnings that Close has.
Robot::~Robot() = default;

// Threads, LivesInRealTime and Opponents are read here, so later changes to them do not reach the
// running session. An open session has to be closed before, as the new one is built before the old
// one goes.
void Robot::Open() {
    session_ = std::make_unique<Session>(device_, Threads, LivesInRealTime, Opponents);
    Behind().Menu.Intro.SkipAll();
    Wait(3);
    if (tool_ == Gamepad) Push({0, 1});
}

// The signal is sent by name, so what listens to it runs while the application itself goes on and
// can be opened again. Warnings from the shutdown are thrown at the end, when the session is
// already gone.
void Robot::Close() {
    QMetaObject::invokeMethod(qGuiApp, "aboutToQuit");
    session_.reset();
    Complain();
}

Program& Robot::Behind() { return *session_->program; }

std::vector<Offer> Robot::Look() {
    std::vector<Offer> offers = LookAround(session_->scene.Window());
    // Hints have the keys, and only who points can go on beside them.
    const auto isOutOfReach = [](const Offer& offer) {
        return offer.Stop && !Gate::Instance().IsAdmitted(*offer.Stop);
    };
    if (tool_ != Mouse) std::erase_if(offers, isOutOfReach);
    return offers;
}

QQuickItem& Robot::Find(const QString& name) {
    QQuickItem* item = FindOnScreen(session_->scene.Window(), name);
    if (!item) throw DeadEnd("Nothing on the screen is called " + name.toStdString());
    return *item;
}

bool Robot::Sees(const QString& name) { return FindOnScreen(session_->scene.Window(), name) != nullptr; }

bool Robot::Reaches(const QString& name) {
    const QQuickItem* item = FindOnScreen(session_->scene.Window(), name);
    return item && IsInReach(session_->scene.Window(), *item);
}

void Robot::Click(const Offer& offer) { ClickAt(offer.Name, offer.Place, offer.Stop); }

void Robot::Click(const QQuickItem& item) {
    ClickAt(item.objectName(), MiddleOf(item), const_cast<QQuickItem*>(&item));
}

// The item is looked up anew in each turn, as a list may replace its rows while it scrolls. In a
// window 720 high, an item at 900 lies below the middle at 360, so the wheel turns down by 3.
// Without a mouse nothing is scrolled here, since the focus is led to the item.
void Robot::Click(const QString& name) {
    const double middle = session_->scene.Window().height() / 2.0;
    for (int turns = 0; HasMouse() && turns < 10 && IsScrolledAway(Find(name)); turns++) {
        ScrollDown(MiddleOf(Find(name)).y() > middle ? 3 : -3);
    }
    Click(Find(name));
}

void Robot::Click(QPointF place) {
    QPointer<QQuickItem> nearest;
    double least = HUGE_VAL;
    for (QQuickItem* stop : Surfaces(session_->scene.Window()).Stops()) {
        const QRectF room = stop->mapRectToScene(stop->boundingRect());
        // The distance to the nearest point of the rectangle, which is 0 inside. A place 30 to the
        // right of a stop and level with it gets 30. On a tie the later stop wins, so a button
        // comes before the panel around it.
        const double distance = std::hypot(place.x() - std::clamp(place.x(), room.left(), room.right()),
                                           place.y() - std::clamp(place.y(), room.top(), room.bottom()));
        // What lies in another stop comes after it.
        if (distance <= least) nearest = stop, least = distance;
    }
    ClickAt(nearest ? NameOf(*nearest) : QString(), place, nearest);
}

void Robot::ClickAt(const QString& name, QPointF place, const QPointer<QQuickItem>& stop) {
    if (++clicks_ > MostClicks) throw DeadEnd("Stopped");
    Trace::Note(name);
    if (Talks) std::cout << "  " << name.toStdString() << std::endl;
    if (tool_ == Mouse) {
        // Noted before the wait, because the pointer turns null when the item is destroyed.
        // Afterwards, a click that meant no item could not be told from one whose item is gone.
        const bool isItem = stop;
        const QString meant = isItem ? NameOf(*stop) : QString();
        LookFirst(place);
        // Meanwhile another button may have taken the place of the one that the robot means.
        const bool isGone = isItem && (!stop || !stop->isVisible() || NameOf(*stop) != meant);
        if (!isGone) QTest::mouseClick(&session_->scene.Window(), Qt::LeftButton, {}, place.toPoint());
        return Wait(SecondsToLook);
    }
    if (Lead(stop)) PressOn();
}

void Robot::PressOn() { tool_ == Keys ? Press(Qt::Key_Return) : Press(ulvar::Gamepad::Button::A); }

// Moves the focus step by step and looks after each one where it has got to. An item that vanishes
// on the way gives false, and one that is still a stop after all steps gives a DeadEnd.
bool Robot::Lead(const QPointer<QQuickItem>& item) {
    constexpr int MostSteps = 300;
    constexpr std::array Directions{QPointF(0, -1), QPointF(1, 0), QPointF(0, 1), QPointF(-1, 0)};
    constexpr std::array Arrows{Qt::Key_Up, Qt::Key_Right, Qt::Key_Down, Qt::Key_Left};
    // Whoever comes by the same place again tries another way. A list that has scrolled is another place.
    std::map<std::pair<const QQuickItem*, double>, std::array<int, 4>> tried;
    for (int steps = 0; item && steps < MostSteps; steps++) {
        const QQuickItem* selected = Behind().Foundation.Focus.GetCurrentSelected();
        if (selected == item) return true;
        // Tab goes from stop to stop, but from one hex to another the arrows are used. A gamepad
        // has only directions.
        const bool areHexes = qobject_cast<const HexStop*>(selected) && qobject_cast<const HexStop*>(item.data());
        if (tool_ == Keys && !areHexes) {
            Press(Qt::Key_Tab);
            continue;
        }
        const QPointF way = selected ? MiddleOf(*item) - MiddleOf(*selected) : QPointF(0, 1);
        std::array<int, 4>& times = tried[{selected, selected ? selected->property("contentY").toDouble() : 0}];
        constexpr std::array<std::size_t, 4> all{0, 1, 2, 3};
        // The direction tried least from here comes first, and among equals the one that points
        // best to the goal. With the goal 200 to the right and 50 down, right scores 200, down 50,
        // up -50 and left -200. So right is tried first, and down when the focus comes by here
        // again.
        const std::size_t next = *std::ranges::min_element(all, {}, [&](std::size_t i) {
            return std::pair(times.at(i), -QPointF::dotProduct(Directions.at(i), way));
        });
        times.at(next)++;
        tool_ == Keys ? Press(Arrows.at(next)) : Push(Directions.at(next));
    }
    const std::vector<QQuickItem*> stops = Surfaces(session_->scene.Window()).Stops();
    if (!std::ranges::count(stops, item.data())) return false;
    throw DeadEnd("Nothing leads to " + NameOf(*item).toStdString());
}

/// On the screen, down is positive.
void Robot::Push(QPointF direction) {
    ulvar::Gamepad& pad = Behind().Foundation.Input.Pad();
    // The stick counts up as positive, so a push down by (0, 1) becomes (0, -1). It is let go for
    // a frame afterwards, so that two pushes in a row don't become one long one.
    pad.Stick = {direction.x(), -direction.y()};
    Wait(SecondsPerFrame);
    pad.Stick = {};
    Wait(SecondsPerFrame);
}

/// Until the Gate lets every press through, whatever has come meanwhile.
void Robot::LookFirst(std::optional<QPointF> place) {
    const auto secondsToWait = [&] { return Gate::Instance().SecondsToWait(place); };
    for (double seconds = secondsToWait(); seconds > 0; seconds = secondsToWait()) Wait(seconds);
}

void Robot::Press(ulvar::Gamepad::Button button) {
    LookFirst();
    Behind().Foundation.Input.Pad().Press(button);
    Wait(0.1);
}

void Robot::Press(Qt::Key key) {
    constexpr std::array leading{Qt::Key_Tab, Qt::Key_Up, Qt::Key_Right, Qt::Key_Down, Qt::Key_Left};
    // Keys that only move the focus need not wait for the Gate; those that may set something off
    // do.
    if (!std::ranges::count(leading, key)) LookFirst();
    QTest::keyClick(&session_->scene.Window(), key);
    Wait(0.1);
}

void Robot::PointAt(QPointF place) {
    QTest::mouseMove(&session_->scene.Window(), place.toPoint());
    Wait(0.1);
}

// The old text is selected and deleted first, so an empty text clears the field. Letters pass
// through Latin-1, so the text has to consist of its characters.
void Robot::Write(const QString& field, const QString& text) {
    // Enter would send it.
    tool_ == Mouse ? Click(field) : static_cast<void>(Lead(&Find(field)));
    QQuickWindow& window = session_->scene.Window();
    QTest::keySequence(&window, QKeySequence::SelectAll);
    QTest::keyClick(&window, Qt::Key_Delete);
    for (const QChar letter : text) QTest::keyClick(&window, letter.toLatin1());
    Wait(0.1);
}

void Robot::ScrollDown(int notches) {
    QQuickWindow& window = session_->scene.Window();
    const QPointF middle(window.width() / 2.0, window.height() / 2.0);
    // One notch is 120 in Qt, and negative values turn the wheel down: 3 notches give -360.
    QWheelEvent wheel(middle, window.mapToGlobal(middle), {}, {0, -120 * notches}, Qt::NoButton, Qt::NoModifier,
                      Qt::NoScrollPhase, false);
    QCoreApplication::sendEvent(&window, &wheel);
    Wait(0.5);
}

// Time is rounded up to whole frames: 0.1 seconds are two frames of 0.05, and 0.02 are still one.
// Events are handled at every sixth frame and once more for a rest, so even a short wait handles
// them.
void Robot::Wait(double seconds) {
    if (LivesInRealTime) {
        QTest::qWait(static_cast<int>(1000 * seconds));
        return Complain();
    }
    QElapsedTimer time;
    time.start();
    const auto keepStep = [&](double passed) {
        // With SecondsPerSecond at 0.5, the step at 0.1 seconds sleeps until 50 milliseconds have
        // really passed. At 0 the difference is not positive, and nothing sleeps.
        const auto early = static_cast<qint64>(passed * SecondsPerSecond * 1000) - time.elapsed();
        if (early > 0) QThread::msleep(early);
        if (Beat) Beat();
        QCoreApplication::processEvents();
    };
    double undrawn = 0;
    for (double passed = 0; passed < seconds; passed += SecondsPerFrame) {
        session_->loop.RunFrame(SecondsPerFrame);
        // Everything has its place in each frame, and not only when the machine gets round to drawing it.
        QQuickWindowPrivate::get(&session_->scene.Window())->polishItems();
        undrawn += SecondsPerFrame;
        if (undrawn < SecondsPerPicture) continue;
        undrawn = 0;
        keepStep(passed);
    }
    if (undrawn > 0) keepStep(seconds);
    // What the last events have changed, too.
    QQuickWindowPrivate::get(&session_->scene.Window())->polishItems();
    Complain();
}

// The event is checked before the first wait, so what is already there costs no time. The seconds
// are the robot's own, and even with 0 there is one wait and a second check.
bool Robot::WaitFor(const std::function<bool()>& event, double seconds) {
    for (double passed = 0; !event(); passed += 0.1) {
        if (passed > seconds) return false;
        Wait(0.1);
    }
    return true;
}

QImage Robot::Photo() {
    if (!session_) return {};
    // What is measured while it is drawn has its place the second time.
    session_->scene.Window().grabWindow();
    return session_->scene.Window().grabWindow();
}

std::size_t Robot::Picture() { return WhatIsSeen(session_->scene.Window()); }

void Robot::Complain() {
    const std::lock_guard lock(g_warningMutex);
    // Taking the text out lets the next operation start without it, so one warning stops the robot
    // once.
    if (!g_warning.isEmpty()) throw DeadEnd("A warning: " + std::exchange(g_warning, {}).toStdString());
}

// Opacity belongs to each item alone, so the search has to come down from the top and leave out
// everything below an invisible one.
QStringList TextsIn(const QQuickItem& item) {
    QStringList texts;
    // Lists keep some of their rows for later.
    if (!item.isVisible() || item.opacity() == 0 || QQuickItemPrivate::get(&item)->culled) return texts;
    if (const QString text = item.property("text").toString(); item.inherits("QQuickText") && !text.isEmpty()) {
        texts << text;
    }
    for (const QQuickItem* child : item.childItems()) texts << TextsIn(*child);
    return texts;
}

QStringList NumbersIn(const QQuickItem& item) {
    static const QRegularExpression number("^-?\\d+$");
    // The typographic minus becomes a plain one first, so "−3" is found as "-3". Texts with
    // anything else in them, like "3/5", are left out.
    return TextsIn(item).replaceInStrings("−", "-").filter(number);
}

// Looks through one child with all that is in it before the next, and the item itself counts.
// Hidden items are found, too.
const QQuickItem* PartOf(const QQuickItem& item, const QString& name) {
    if (item.objectName() == name) return &item;
    for (const QQuickItem* child : item.childItems()) {
        if (const QQuickItem* found = PartOf(*child, name)) return found;
    }
    return nullptr;
}

}  // namespace ulvar
