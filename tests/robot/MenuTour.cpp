#include "tests/robot/MenuTour.h"

#include "client/core/Texts.h"

#include <QTest>
#include <algorithm>
#include <iostream>

namespace ulvar {

namespace {

constexpr double SecondsPerFrame = 0.05;
/// Pages and dialogs come and go in less.
constexpr double ChangeSeconds = 0.7;
constexpr double LongestWaitSeconds = 30;

QQuickWindow& Window() { return Scene::Instance().Window(); }

/// What has the keyboard: a page of the menu, or a dialog over it.
QQuickItem* FindFront(QQuickItem& item) {
    if (!item.isVisible() || item.opacity() == 0) return nullptr;
    QList<QQuickItem*> children = item.childItems();
    std::ranges::stable_sort(children, {}, &QQuickItem::z);
    for (auto child = children.rbegin(); child != children.rend(); ++child) {
        if (QQuickItem* front = FindFront(**child)) return front;
    }
    return item.property("takesKeyboard").toBool() ? &item : nullptr;
}

QString Front() {
    const QQuickItem* front = FindFront(Scene::Instance().CanvasItem());
    return front ? QString(front->metaObject()->className()).section('_', 0, 0) : QString();
}

QString NameOf(const QQuickItem& item) {
    return item.objectName().isEmpty() ? item.property("text").toString() : item.objectName();
}

bool StartsGame(const QQuickItem& control) {
    return NameOf(control) == "Play" || QString(control.metaObject()->className()).startsWith("LearnCard");
}

/// It puts other things in the place of what is there now.
bool IsForLater(const QQuickItem& control) {
    static const QStringList waysOut{"Close", "Cancel", "No", "OK"};
    const QString name = NameOf(control);
    const bool isTab = control.property("entry").isValid() && control.property("current").isValid();
    return isTab || std::ranges::any_of(waysOut, [&](const QString& way) { return name.startsWith(way); });
}

}  // namespace

void MenuTour::Wait(double seconds) {
    for (double passed = 0; passed < seconds; passed += SecondsPerFrame) {
        loop_.RunFrame(SecondsPerFrame);
        QCoreApplication::processEvents();
    }
}

void MenuTour::Click(QQuickItem& item, double share) {
    if (Talks) std::cout << "  " << NameOf(item).toStdString() << std::endl;
    clicks_++;
    const QPointF place = item.mapToScene({item.width() * share, item.height() / 2});
    QTest::mouseClick(&Window(), Qt::LeftButton, {}, place.toPoint());
    Wait(ChangeSeconds);
    Check();
}

void MenuTour::Click(const QString& name) {
    QQuickItem* item = FindOnScreen(Window(), name);
    if (!item) throw DeadEnd("There is no " + name.toStdString());
    Click(*item);
}

void MenuTour::VisitEverything() {
    for (const MenuEntry& entry : program_.Menu.Screen.Entries()) {
        const Way way{"Menu" + entry.Sign};
        Follow(way);
        Explore(way);
    }
}

/// Whatever else opens is explored too, and left again.
void MenuTour::Explore(const Way& way) {
    const QString page = Front();
    if (page.isEmpty()) throw DeadEnd("Nothing opens behind " + way.join(", ").toStdString());
    if (!visited_.insert(page).second) return;
    if (Talks) std::cout << page.toStdString() << std::endl;

    std::set<QString> used;
    const auto findNew = [&]() -> QQuickItem* {
        std::vector<QQuickItem*> controls = ControlsIn(Window(), *FindFront(Scene::Instance().CanvasItem()));
        std::ranges::stable_partition(controls, [](const QQuickItem* control) { return !IsForLater(*control); });
        for (QQuickItem* control : controls) {
            const bool isWanted = NameOf(*control) != "Back" && (StartsGames || !StartsGame(*control));
            if (isWanted && used.insert(NameOf(*control)).second) return control;
        }
        return nullptr;
    };
    while (QQuickItem* control = findNew()) {
        const QString name = NameOf(*control);
        Use(*control);
        if (!program_.Menu.Screen.Shown() || program_.Foundation.Curtain.Current() == "Enter") {
            LeaveGame();
            Follow(way);
        } else if (before_.contains(Front())) {
            // It was the way out. What has opened this may be gone, too.
            Follow(way.first(way.size() - 1));
            if (!FindOnScreen(Window(), way.last())) return;
            Click(way.last());
        } else if (Front() != page) {
            before_ << page;
            Explore(way + Way(name));
            before_.removeLast();
            GoBack(way, page);
        }
    }
}

/// What is set is set back, so that the next thing finds everything as before.
void MenuTour::Use(QQuickItem& control) {
    if (control.inherits("QQuickSlider")) {
        const double share = control.property("position").toDouble();
        for (const double place : {0.25, 0.75, share}) Click(control, place);
    } else if (control.inherits("QQuickComboBox")) {
        Click(control);
        ChooseFromList();
    } else if (control.inherits("QQuickTextField")) {
        Click(control);
        for (const char letter : {'a', 'b', 'c'}) QTest::keyClick(&Window(), letter);
    } else if (control.property("checkable").toBool()) {
        const bool before = control.property("checked").toBool();
        const auto countControls = [] { return ControlsIn(Window(), *Window().contentItem()).size(); };
        const std::size_t others = countControls();
        Click(control);
        if (control.property("checked").toBool() == before) {
            throw DeadEnd("Nothing happens to " + NameOf(control).toStdString());
        }
        // Unless it opens the way to more.
        if (countControls() <= others) Click(control);
    } else {
        Click(control);
    }
}

/// Takes the entry below, or the first one.
void MenuTour::ChooseFromList() {
    QTest::keyClick(&Window(), Qt::Key_Down);
    QTest::keyClick(&Window(), Qt::Key_Return);
    Wait(ChangeSeconds);
    Check();
}

void MenuTour::GoBack(const Way& way, const QString& page) {
    const QString from = Front();
    if (FindOnScreen(Window(), "Back")) {
        Click("Back");
    } else {
        QTest::keyClick(&Window(), Qt::Key_Escape);
        Wait(ChangeSeconds);
    }
    if (Front() == page) return;
    // Some things have to be read.
    const std::vector<QQuickItem*> controls = ControlsIn(Window(), *FindFront(Scene::Instance().CanvasItem()));
    if (Front() == from && controls.size() == 1) return Click(*controls.front());
    // The bar leads everywhere.
    if (Front() != from) throw DeadEnd("The way back from " + from.toStdString() + " leads to " + Front().toStdString());
    Follow(way);
    if (Front() != page) throw DeadEnd("Nothing leads back from " + from.toStdString());
}

void MenuTour::Follow(const Way& way) {
    for (const QString& step : way) Click(step);
}

/// Explanations may lie over the game's menu.
void MenuTour::LeaveGame() {
    const QStringList ways{Translate("InGameMenu/RunningGames"), "Menu", "Confirm"};
    for (double seconds = 0; !program_.Menu.Screen.Shown(); seconds += ChangeSeconds) {
        if (seconds > LongestWaitSeconds) throw DeadEnd("Nothing leads out of the game");
        const std::vector<QQuickItem*> controls = ControlsIn(Window(), *Window().contentItem());
        const auto way = std::ranges::find_first_of(ways, controls, {}, {}, [](const QQuickItem* control) { return NameOf(*control); });
        way == ways.end() ? Wait(ChangeSeconds) : Click(*way);
    }
    Wait(2);
}

}  // namespace ulvar
