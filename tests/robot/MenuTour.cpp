/*
 * Walks the menu depth first: a page is reached by a way of clicks, what stands on it is used
 * once, and whatever opens from there is explored before the walk goes back. Where it stands is
 * told by the type name of the surface in front, which also fills visited_ and before_, so a page
 * with two ways to it is explored once. When a click leads somewhere unexpected, the way is
 * followed again from the bar. The second half plays a local game, leaves it and returns to it,
 * with the same clicks.
 */
#include "tests/robot/MenuTour.h"

#include "client/core/Texts.h"
#include "client/foundation/input/Gate.h"
#include "client/program/Program.h"
#include "client/stage/Surfaces.h"

#include <algorithm>

namespace ulvar {

namespace {

/// Pages and dialogs come and go in less.
constexpr double ChangeSeconds = 0.7;

/// A page of the menu, or a dialog over it.
const QQuickItem* FindFront() {
    const Surfaces surfaces(Scene::Instance().Window());
    return surfaces.Open().empty() ? nullptr : surfaces.Open().front();
}

// QML adds a suffix to the type names it generates, so Page_QMLTYPE_12 becomes Page. Two surfaces
// of one type can't be told apart by this. Empty when nothing is open.
QString Front() {
    const QQuickItem* front = FindFront();
    return front ? QString(front->metaObject()->className()).section("_QML", 0, 0) : QString();
}

std::vector<QQuickItem*> ControlsInFront() {
    const QQuickItem* front = FindFront();
    return front ? ControlsIn(Scene::Instance().Window(), *front) : std::vector<QQuickItem*>();
}

/// It puts other things in the place of what is there now.
bool IsForLater(const QQuickItem* control) {
    static const QStringList waysOut{"Close", "Cancel", "No", "OK"};
    const QString name = NameOf(*control);
    const bool isTab = control->property("entry").isValid() && control->property("current").isValid();
    // Only the beginning is compared, so a name like Notes would be put off as well. That changes
    // its turn, not whether it is used.
    return isTab || std::ranges::any_of(waysOut, [&](const QString& way) { return name.startsWith(way); });
}

}  // namespace

// The share is where to click along the width, from 0 at the left edge to 1 at the right, which is
// how sliders are set.
void MenuTour::Click(QQuickItem& item, double share) {
    const auto isInSight = [&] {
        const std::vector<QQuickItem*> controls = ControlsInFront();
        return std::ranges::find(controls, &item) != controls.end();
    };
    const double middle = Scene::Instance().Window().height() / 2.0;
    const QQuickItem* front = FindFront();
    // What doesn't belong to the surface in front, such as the bar, is clicked without scrolling.
    // After ten turns it is clicked wherever it is.
    for (int turns = 0; turns < 10 && front && front->isAncestorOf(&item) && !isInSight(); turns++) {
        robot_.ScrollDown(item.mapToScene({}).y() > middle ? 1 : -1);
    }
    robot_.Click(Offer{NameOf(item), item.mapToScene({item.width() * share, item.height() / 2}), Offer::Open, &item});
    robot_.Wait(ChangeSeconds);
}

void MenuTour::Click(const QString& name) { Click(robot_.Find(name)); }

void MenuTour::Press(Qt::Key key) {
    robot_.Press(key);
    robot_.Wait(ChangeSeconds);
}

void MenuTour::VisitEverything() {
    for (const MenuEntry& entry : robot_.Behind().Menu.Screen.Entries()) {
        const Way way{"Menu" + entry.Sign};
        Follow(way);
        Explore(way);
    }
}

/// Whatever else opens is explored too, and left again.
void MenuTour::Explore(const Way& way) {
    // Returns at once from a type of page seen before, and leaves it open. Going back is up to the
    // caller.
    const QString page = Front();
    if (page.isEmpty()) throw DeadEnd("Nothing opens behind " + way.join(", ").toStdString());
    if (!visited_.insert(page).second) return;

    // Back would leave the page too early; GoBack clicks it at the end.
    std::set<QString> used{"Back"};
    const auto findNew = [&]() -> QQuickItem* {
        std::vector<QQuickItem*> controls = ControlsInFront();
        std::ranges::stable_partition(controls, std::not_fn(IsForLater));
        // The search itself marks names as used. It stops at the first new one, so those behind it
        // stay unmarked for the next search.
        const auto found = std::ranges::find_if(
            controls, [&](const QQuickItem* control) { return used.insert(NameOf(*control)).second; });
        return found == controls.end() ? nullptr : *found;
    };
    // What has opened this may be gone, and the way ends before it.
    while (Front() == page) {
        // Controls are looked up anew after each use, since a use can replace them. The page is
        // done when nothing new is in sight and scrolling moves nothing.
        QQuickItem* control = findNew();
        while (!control && ScrollOn()) control = findNew();
        if (!control) return;
        // Taken before the use, which may destroy the control.
        const QString name = NameOf(*control);
        Use(*control);
        // The click has led into a game, or a curtain is just closing over the menu.
        if (!robot_.Behind().Menu.Screen.Shown() || robot_.Behind().Foundation.Curtain.Current() == "Enter") {
            LeaveGame();
            Follow(way);
        } else if (before_.contains(Front())) {
            // A dialog has closed and uncovered a page from which this one was opened, so the way
            // is walked again.
            Follow(way);
        } else if (Front() != page) {
            // The page is in before_ only while what it opened is explored, so that a dialog there
            // that closes too far is recognized.
            before_ << page;
            Explore(way + Way(name));
            before_.removeLast();
            GoBack(way, page);
        }
    }
}

// Compares the sum of all heights before and after. Controls at 100, 200 and 300 give 600; moved
// up by 50 each they give 450, so there was more. At the end of the page the sum stays the same.
bool MenuTour::ScrollOn() {
    const auto placeOfAll = [] {
        double sum = 0;
        for (const QQuickItem* control : ControlsInFront()) sum += control->mapToScene({}).y();
        return sum;
    };
    const double before = placeOfAll();
    robot_.ScrollDown(3);
    return placeOfAll() != before;
}

/// What is set is set back, so that the next thing finds everything as before.
void MenuTour::Use(QQuickItem& control) {
    if (control.inherits("QQuickSlider")) {
        // Read before the first click, as the last one puts the slider back: from 0.4 it goes to
        // 0.25, 0.75 and 0.4 again.
        const double share = control.property("position").toDouble();
        for (const double place : {0.25, 0.75, share}) Click(control, place);
    } else if (control.inherits("QQuickComboBox")) {
        Click(control);
        for (const Qt::Key key : {Qt::Key_Down, Qt::Key_Return}) Press(key);
    } else if (control.inherits("QQuickTextField")) {
        Click(control);
        Press(Qt::Key_A);
    } else if (control.property("checkable").toBool()) {
        const bool before = control.property("checked").toBool();
        // Counted before the click, to see whether switching it brings more controls. If so it
        // stays switched, and Explore finds the new ones.
        const std::size_t others = ControlsInFront().size();
        Click(control);
        if (control.property("checked").toBool() == before) {
            throw DeadEnd("Nothing happens to " + NameOf(control).toStdString());
        }
        // Unless it opens the way to more.
        if (ControlsInFront().size() <= others) Click(control);
    } else {
        // The log and most buttons are known by their English words.
        const bool isLanguage = NameOf(control).startsWith("Language");
        Click(control);
        // Names and texts are looked for in English afterwards, so the language has to be set back
        // at once.
        if (isLanguage) Click("LanguageEnglish");
    }
}

void MenuTour::GoBack(const Way& way, const QString& page) {
    const QString from = Front();
    if (from == page) return;
    // Pages have this property and dialogs don't, so its absence means a dialog, which is closed
    // by Escape.
    const QVariant hasBack = FindFront()->property("hasBack");
    const bool isPage = hasBack.isValid();
    // On the others Escape ends the program.
    if (isPage && !hasBack.toBool()) return Follow(way);
    isPage ? Click("Back") : Press(Qt::Key_Escape);
    if (Front() == page) return;
    // One dialog may take the place of another. Then both are closed.
    const bool isFurtherBack = !isPage && before_.contains(Front());
    // A page's Back has to lead to the page before it. A dialog may also uncover one further back,
    // and the way is then followed again below.
    if (Front() != from && !isFurtherBack)
        throw DeadEnd("The way back from " + from.toStdString() + " leads to " + Front().toStdString());
    // Some things have to be read.
    const std::vector<QQuickItem*> controls = ControlsInFront();
    // Still there after Escape or Back, with a single control: that one has to be the way out.
    if (Front() == from && controls.size() == 1) Click(*controls.front());
    // The bar leads everywhere.
    if (Front() != page) Follow(way);
    if (Front() == from) throw DeadEnd("Nothing leads back from " + from.toStdString());
}

void MenuTour::Follow(const Way& way) {
    for (const QString& step : way) {
        // Ends quietly when a later step isn't in sight. Callers find out by what is in front
        // then, or by waiting for what should have opened.
        if (step != way.first() && !robot_.Sees(step)) return;
        Click(step);
    }
}

/// Explanations may lie over the game's menu.
void MenuTour::LeaveGame() {
    // The first are those of messages and questions, which may lie over the others.
    const QStringList ways{Translate("Generic/Ok"),
                           "Yes",
                           Translate("InGameMenu/RunningGames"),
                           Translate("InGameMenu/Chapters"),
                           Translate("InGameMenu/Replays"),
                           "Menu",
                           Translate("Help/GotIt")};
    // Takes one step at a time and is asked again until the menu is shown, since each click may
    // uncover something else.
    const auto isBack = [&] {
        if (robot_.Behind().Menu.Screen.Shown()) return true;
        std::vector<QQuickItem*> controls =
            ControlsIn(Scene::Instance().Window(), *Scene::Instance().Window().contentItem());
        // Explanations have the keys.
        if (!robot_.HasMouse())
            std::erase_if(controls, [](const QQuickItem* item) { return !Gate::Instance().IsAdmitted(*item); });
        // Finds the earliest of the ways that is on the screen, whatever the order of the
        // controls. With both Yes and Menu there, Yes is clicked.
        const auto way = std::ranges::find_first_of(ways, controls, {}, {},
                                                    [](const QQuickItem* control) { return NameOf(*control); });
        if (way == ways.end()) {
            Press(Qt::Key_Escape);
        } else if (robot_.Sees(*way)) {  // A question that is just opening can't be seen yet.
            Click(*way);
        }
        return false;
    };
    if (!robot_.WaitFor(isBack, 30)) throw DeadEnd("Nothing leads out of the game");
    robot_.Wait(2);
}

// A game

namespace {

/// What somebody is asked, whoever asks.
QString QuestionIn(const Game& game) {
    // The type of the open action as a number, or -1 without one, and the round. Type 4 in round 1
    // gives "4 1".
    const ActionPtr& open = game.RoundDescription.ActionToComplete;
    return QString("%1 %2").arg(open ? +open->Type : -1).arg(game.CurrentRoundIndex);
}

}  // namespace

void MenuTour::PlayAGame() {
    GameHolder& games = robot_.Behind().Services.Games;
    const auto isOpen = [&] { return games.CurrentGameOrNull() != nullptr; };
    // Fetched anew at each use, as the game held there is another one after it has been opened
    // again.
    const auto game = [&]() -> const Game& { return *games.CurrentGame().Data; };
    GamePlayer player(robot_);

    Follow({"Menuplay", "LocalGame", "Candidate2", "Play"});
    if (!robot_.WaitFor(isOpen)) throw DeadEnd("No game begins");
    const QString id = QString::fromStdString(game().Id.ToString());
    // Rounds are counted from 0 here and from 1 in the list, so index 1 is what the row below
    // calls round 2 of 6.
    player.PlayUntil([&] { return game().CurrentRoundIndex == 1 && robot_.Sees("EndTurn"); });
    const QString question = QuestionIn(game());
    LeaveGame();

    const QString row = TextsIn(robot_.Find("Game" + id)).join(' ');
    for (const QString& word : {Translate("Games/Round").arg(2).arg(6), QString("Pip")}) {
        if (!row.contains(word))
            throw DeadEnd("The list says " + row.toStdString() + ", and not " + word.toStdString());
    }
    Click("Game" + id);
    if (!robot_.WaitFor(isOpen)) throw DeadEnd("The game does not open again");
    robot_.Wait(3);
    // The saved game has to go on at the very question at which it was left.
    if (QuestionIn(game()) != question)
        throw DeadEnd("After " + question.toStdString() + " comes " + QuestionIn(game()).toStdString());

    player.PlayUntil([&] { return game().MetaGameInfos.GameEnded; });
    robot_.Wait(3);
    Click(Translate("Scoring/PlayAgain"));
    // An open game isn't enough, since the finished one may still be there. The new one has
    // another id.
    const auto isAnother = [&] { return isOpen() && QString::fromStdString(game().Id.ToString()) != id; };
    if (!robot_.WaitFor(isAnother)) throw DeadEnd("Nobody plays again");
    LeaveGame();
}

}  // namespace ulvar
