#include "client/commands/core/Lifecycle.h"
#include "client/core/Preferences.h"
#include "client/foundation/transitions/Tweened.h"
#include "client/ports/game/Panels.h"
#include "client/program/Program.h"
#include "client/stage/Surfaces.h"
#include "rules/protocol/StoredGame.h"
#include "tests/client/support/ScreenTest.h"
#include "tests/client/support/WholePlatform.h"
#include "tests/platform/MadeUpPeople.h"
#include "tests/support/GameFixtures.h"

#include <QtQuick/private/qquickflickable_p.h>
#include <QtQuick/private/qquickitem_p.h>
#include <QtQuick/private/qquicktext_p.h>
#include <QElapsedTimer>
#include <QTest>
#include <deque>
#include <iostream>
#include <map>
#include <ranges>
#include <set>

namespace ulvar {
namespace {

std::string TypeOf(const QQuickItem& item) {
    return QString(item.metaObject()->className()).section("_QML", 0, 0).toStdString();
}

/// As if nothing had been scrolled.
QPointF PlaceOf(const QQuickItem& item) {
    QPointF place, middle(item.width() / 2, item.height() / 2);
    const QQuickItem* part = &item;
    for (QQuickItem* around = item.parentItem(); around; around = around->parentItem()) {
        const auto* view = qobject_cast<QQuickFlickable*>(around);
        if (!view) continue;
        place += part->mapToItem(view->contentItem(), std::exchange(middle, {}));
        part = view;
    }
    return place + part->mapToScene(middle);
}

/// Lists make their rows anew while they scroll, but what people see stays the same.
std::string NameOf(const QQuickItem* item) {
    if (!item) return "nothing";
    const QPoint place = PlaceOf(*item).toPoint();
    QString words = item->objectName() + '|' + item->property("text").toString().left(30);
    return TypeOf(*item) + ' ' + words.toStdString() + " at " + std::to_string(place.x()) + ' ' +
           std::to_string(place.y());
}

bool CanBePressed(const QQuickItem& item) {
    for (const char* type : {"QQuickAbstractButton", "QQuickSlider", "QQuickComboBox"}) {
        if (item.inherits(type)) return true;
    }
    return (item.inherits("QQuickTextInput") || item.inherits("QQuickTextEdit")) && !item.property("readOnly").toBool();
}

/// Somebody without a mouse goes wherever arrows lead on a page, a panel or a dialog, and back to where they began.
class Walk {
public:
    using Push = std::function<void(int arrow)>;
    Walk(QQuickWindow& window, const QQuickItem& surface, Push push)
        : window_(window), surface_(surface), push_(std::move(push)) {}

    void Dump() const {
        for (const auto& [name, stop] : stops_) {
            std::cout << "   " << name << "\n";
            for (const auto& [arrow, to] : stop.Ways) std::cout << "       " << "vruplt"[arrow] << " " << to << "\n";
        }
    }
    /// Says what is out of reach.
    std::string GoEverywhere() {
        LookAround();
        // From the page itself the first arrow leads to where people begin.
        Press(0);
        const std::string start = Here();
        const auto isUntried = [](const Stop& stop) { return stop.Ways.size() < 4; };
        const auto isUntriedHere = [&](const Stop& stop) { return stop.IsOnSurface && isUntried(stop); };
        const auto isStart = [&](const Stop& stop) { return &stop == &stops_[start]; };
        while (true) {
            const bool isDone = std::ranges::none_of(stops_ | std::views::values, isUntriedHere);
            if (isDone && Here() == start) break;
            std::optional<int> arrow = isDone ? FindWay(isStart) : FindWay(isUntriedHere);
            if (!arrow) arrow = FindWay(isUntried);
            if (!arrow || ++steps_ > MostSteps) return "no way back from " + Here() + " to " + start + '\n' + Missed();
            const std::string from = Here();
            Press(*arrow);
            stops_[from].Ways[*arrow] = Here();
        }
        return Missed();
    }

    std::string Figures() const {
        return std::to_string(stops_.size()) + " stops, " + std::to_string(steps_) + " steps";
    }

private:
    struct Stop {
        std::map<int, std::string> Ways;
        bool IsOnSurface = false;
    };
    static constexpr int MostSteps = 3000;

    std::string Here() const { return NameOf(window_.activeFocusItem()); }

    /// The first arrow on the shortest known way to such a stop, or there the first that nobody has tried.
    std::optional<int> FindWay(const std::function<bool(const Stop&)>& isWanted) {
        std::map<std::string, int> firstArrows{{Here(), -1}};
        for (std::deque next{Here()}; !next.empty(); next.pop_front()) {
            const Stop& stop = stops_[next.front()];
            const int first = firstArrows[next.front()];
            if (isWanted(stop)) return first < 0 ? static_cast<int>(stop.Ways.size()) : first;
            for (const auto& [arrow, to] : stop.Ways) {
                if (firstArrows.emplace(to, first < 0 ? arrow : first).second) next.push_back(to);
            }
        }
        return {};
    }

    /// Until it leads on, or nothing more comes into sight.
    void Press(int arrow) {
        constexpr int MostPages = 50;
        const std::string before = Here();
        for (int i = 0; i < MostPages; i++) {
            const double scrolled = scrolled_;
            push_(arrow);
            LookAround();
            if (Here() != before || scrolled_ == scrolled) break;
        }
    }

    void LookAround() {
        const QQuickItem* chosen = window_.activeFocusItem();
        const bool isStop = !dynamic_cast<const Modal*>(chosen);
        stops_[NameOf(chosen)].IsOnSurface = isStop && surface_.isAncestorOf(chosen);
        // Of a control that consists of several, one has the focus.
        const QQuickItem* control = chosen;
        while (control && !CanBePressed(*control)) control = control->parentItem();
        if (control) reached_.insert(NameOf(control));
        scrolled_ = 0;
        Look(surface_, QRectF({}, QSizeF(window_.size())));
    }
    void Look(const QQuickItem& item, QRectF seen) {
        if (!item.isVisible() || item.opacity() == 0 || QQuickItemPrivate::get(&item)->culled) return;
        const auto* view = qobject_cast<const QQuickFlickable*>(&item);
        if (item.clip() || view) seen &= item.mapRectToScene({{}, item.size()});
        if (view) scrolled_ += view->contentX() + 1.7 * view->contentY();
        if (item.isEnabled() && item.width() > 0 && CanBePressed(item)) pressable_.insert(NameOf(&item));
        if (const auto* text = qobject_cast<const QQuickText*>(&item)) Read(*text, seen);
        for (const QQuickItem* child : item.childItems()) Look(*child, seen);
    }
    /// Line by line: some texts are higher than the window.
    void Read(const QQuickText& text, const QRectF& seen) {
        if (text.text().trimmed().isEmpty()) return;
        const std::string place = " at " + std::to_string(std::lround(PlaceOf(text).y()));
        const double height = text.contentHeight() / text.lineCount();
        const double top = (text.height() - text.contentHeight()) / 2;
        for (int line = 0; line < text.lineCount(); line++) {
            const QRectF letters = text.mapRectToScene({0, top + (line + 0.2) * height, text.width(), 0.6 * height});
            const bool isSeen = seen.top() <= letters.top() && letters.bottom() <= seen.bottom() &&
                                seen.left() <= letters.center().x() && letters.center().x() <= seen.right();
            isRead_[text.text().left(60).toStdString() + place + ", line " + std::to_string(line + 1)] |= isSeen;
        }
    }

    std::string Missed() const {
        std::string missed;
        for (const std::string& name : pressable_) {
            if (!reached_.contains(name)) missed += "nothing leads to " + name + '\n';
        }
        for (const auto& [line, isRead] : isRead_) {
            if (!isRead) missed += "never seen: " + line + '\n';
        }
        return missed;
    }

    QQuickWindow& window_;
    const QQuickItem& surface_;
    Push push_;
    std::map<std::string, Stop> stops_;
    std::set<std::string> pressable_;
    std::set<std::string> reached_;
    std::map<std::string, bool> isRead_;
    double scrolled_ = 0;
    int steps_ = 0;
};

template <typename T>
void FindAll(QQuickItem& item, std::vector<T*>& found) {
    if (auto* it = dynamic_cast<T*>(&item)) found.push_back(it);
    for (QQuickItem* child : item.childItems()) FindAll(*child, found);
}

struct Device {
    const char* Name;
    QSize Window;
    bool IsPhone;
};

class EveryWayTest : public ScreenTest, public testing::WithParamInterface<Device> {
protected:
    EveryWayTest() : ScreenTest(GetParam().Window) {
        qInstallMessageHandler(nullptr);
        Prefs().SetInt("FirstTime", 0);
        Prefs().SetInt("HideScenarioUpdate", 1);
        Prefs().SetInt("Speed", 4);
        Prefs().SetInt(pref::DesktopView, !GetParam().IsPhone);
        program = std::make_unique<Program>();
        platform = std::make_unique<WholePlatform>();
        ScreenTest::Press(Qt::Key_Space);
        loop.RunFor(2);
        program->FinishPreparation();
        loop.RunFor(2);
        if (GetParam().IsPhone) Push(0);
    }

    /// On phones there is no keyboard, but there may be a gamepad.
    void Push(int arrow) {
        constexpr std::array Directions{QPointF(0, -1), QPointF(1, 0), QPointF(0, 1), QPointF(-1, 0)};
        constexpr std::array Arrows{Qt::Key_Down, Qt::Key_Right, Qt::Key_Up, Qt::Key_Left};
        if (GetParam().IsPhone) {
            program->Foundation.Input.Pad().Stick = Directions.at(arrow);
            loop.RunFrame();
            program->Foundation.Input.Pad().Stick = {};
        } else {
            QTest::keyClick(&scene.Window(), Arrows.at(arrow));
        }
        // What scrolls comes to rest.
        for (int i = 0; i < 2; i++) loop.RunFrame(0.3);
    }

    void SignIn() {
        for (const char* name : {"Miravale", "Tomasin"}) {
            people.push_back(platform->Server.People.Register(name, "secret", name)->Profile.HalvexId);
        }
        MakeUpPeople(platform->Server, people[0]);
        program->Identity.Store.SaveToken({.AccessToken = "token",
                                           .ExpiresOn = FrameLoop::UtcNow() + TimeSpan::FromMinutes(60 * 24),
                                           .HalvexId = people[0]});
        program->Identity.CloseDialogs();
        program->Menu.Screen.SignIn();
        loop.RunFor(1);
    }

    void WalkOn(const QQuickItem& surface, const QString& name) {
        QElapsedTimer time;
        time.start();
        SCOPED_TRACE(name.toStdString());
        if (qEnvironmentVariableIsSet("PICTURES")) SavePicture("way-" + name);
        Walk walk(scene.Window(), surface, [this](int arrow) { Push(arrow); });
        const std::string missed = walk.GoEverywhere();
        EXPECT_EQ(missed, "");
        std::cout << "## " << name.toStdString() << ' ' << walk.Figures() << ' ' << time.elapsed() << " ms\n"
                  << missed << std::flush;
        if (qEnvironmentVariableIsSet("DUMP")) walk.Dump();
        if (qEnvironmentVariableIsSet("PICTURES")) SavePicture("way-" + name + "-end");
    }

    std::unique_ptr<Program> program;
    std::unique_ptr<WholePlatform> platform;
    std::vector<Guid> people;
};

INSTANTIATE_TEST_SUITE_P(, EveryWayTest,
                         testing::Values(Device{"Desktop", {1920, 1080}, false},
                                         Device{"SmallWindow", {1366, 768}, false}, Device{"Phone", {1280, 720}, true}),
                         [](const auto& device) { return std::string(device.param.Name); });

TEST_P(EveryWayTest, Pages) {
    SignIn();
    for (int page = 0; page < static_cast<int>(MenuTab::Count); page++) {
        program->Menu.Screen.GoToTab(static_cast<MenuTab>(page));
        loop.RunFor(1);
        const QQuickItem* dialog = Surfaces(scene.Window()).Dialog();
        std::vector<QQuickItem*> items;
        FindAll(*scene.Window().contentItem(), items);
        std::vector<QPointer<QQuickItem>> tabs;
        for (QQuickItem* item : items) {
            if (item->isVisible() && TypeOf(*item) == "PageTabs") tabs.push_back(item);
        }
        const int count = tabs.empty() ? 1 : tabs[0]->property("tabs").toList().size();
        for (int tab = 0; tab < count; tab++) {
            if (count > 1 && tabs[0]) QMetaObject::invokeMethod(tabs[0], "chosen", Q_ARG(int, tab));
            loop.RunFor(1);
            WalkOn(dialog ? *dialog : *scene.Window().contentItem(),
                   QString("%1-page-%2-%3").arg(GetParam().Name).arg(page).arg(tab));
        }
    }
}

TEST_P(EveryWayTest, Panels) {
    Lifecycle::DisplayReloadGame(std::make_shared<Game>(GameFixture("round-4")), true);
    loop.RunFor(3);
    std::vector<Modal*> modals;
    FindAll(*scene.Window().contentItem(), modals);
    for (Modal* modal : modals) {
        // These are pages of the menu.
        if (modal->IsOpen() || modal->property("panelWidth").isValid()) continue;
        const QVariant manager = modal->property("manager");
        auto* panel = dynamic_cast<ports::GamePanel*>(manager.value<QObject*>());
        std::vector<Tweened*> parts;
        const bool wasVisible = modal->property("visible").toBool();
        FindAll(*modal, parts);
        if (panel) {
            panel->Show();
        } else {
            for (const Tweened* part : parts) part->property("tweener").value<Tweener*>()->Enter();
            modal->setVisible(true);
            modal->SetOpen(true);
        }
        loop.RunFor(1);
        WalkOn(*modal, QString("%1-%2").arg(GetParam().Name).arg(QString::fromStdString(TypeOf(*modal))) +
                           (panel ? "-shown" : ""));
        if (panel) {
            panel->Hide();
        } else {
            for (const Tweened* part : parts) part->property("tweener").value<Tweener*>()->Exit();
            modal->SetOpen(false);
            modal->setVisible(wasVisible);
        }
        loop.RunFor(1);
    }
}

}  // namespace
}  // namespace ulvar
