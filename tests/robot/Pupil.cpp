#include "tests/robot/Pupil.h"

#include "client/board/BoardView.h"
#include "tests/client/support/ChapterPlayer.h"
#include "tests/robot/Robot.h"

namespace ulvar {

namespace {

constexpr double LongestStepSeconds = 30;
constexpr double SecondsPerClick = 0.25;

/// What leads out of the lesson, as it should.
const QStringList WaysOut{"Menu", "ReadOn", "GuideYes", "GuideNo"};

bool IsShown(const QQuickItem& item) { return item.isVisible() && item.opacity() > 0; }

struct Place {
    QString Name;
    QPointF Middle;
};

void FindPlaces(QQuickItem& item, std::vector<Place>& places) {
    if (!IsShown(item) || WaysOut.contains(item.objectName())) return;
    if (item.inherits("QQuickAbstractButton")) {
        const QString name = item.objectName().isEmpty() ? item.property("text").toString() : item.objectName();
        places.push_back({name, item.mapToScene({item.width() / 2, item.height() / 2})});
    }
    if (auto* board = qobject_cast<BoardView*>(&item)) {
        for (const auto& [hex, ring] : board->Manager()->GetRings()) {
            if (ring != Ring::None) places.push_back({QString("hex %1").arg(hex), board->mapToScene(board->placeOf(hex))});
        }
    }
    for (QQuickItem* child : item.childItems()) FindPlaces(*child, places);
}

/// Equal as long as nobody has played, or taken a move back.
auto StateOf(const Game& game) {
    return std::tuple(&game, game.GameHistory.size(), game.RoundDescription.ActionToComplete.get());
}

}  // namespace

void Pupil::Learn(int chapter) {
    TutorialManager& tutorial = program_.Tutorial.Lessons;
    const ChapterPlayer player(tutorial);
    program_.Tutorial.Learn.startChapter(chapter - 1);
    Wait(4);
    QString step;
    // The last words lead on to the next chapter.
    for (double waited = 0; tutorial.InTutorial() && !program_.Foundation.YesNo.Active(); waited += SecondsPerClick) {
        if (player.NextPlace() && std::exchange(step, tutorial.Progress()) != tutorial.Progress()) {
            ++steps_;
            waited = 0;
            OnStep(step);
            // While the guide speaks, a click anywhere goes on.
            if (MakesMistakes && !tutorial.Dialog.CanContinue()) MakeMistakes(step);
        }
        if (waited > LongestStepSeconds) throw DeadEnd(tutorial.Progress().toStdString() + " never ends");
        player.Click();
        Wait(SecondsPerClick);
    }
    if (tutorial.Progress().isEmpty() == (chapter < Lessons::NumberOfChapters)) throw DeadEnd("The chapter broke off");
}

void Pupil::MakeMistakes(const QString& step) {
    const TutorialManager& tutorial = program_.Tutorial.Lessons;
    QQuickWindow& window = Scene::Instance().Window();
    // The last answer may be on its way.
    for (auto before = StateOf(tutorial.GameOnScreen());; before = StateOf(tutorial.GameOnScreen())) {
        Wait(3);
        if (StateOf(tutorial.GameOnScreen()) == before) break;
    }
    std::vector<Place> places;
    FindPlaces(*window.contentItem(), places);
    for (const auto& [name, place] : places) {
        const std::optional<QRectF> target = tutorial.Pointer.Target();
        const bool isInside = QRectF({}, QSizeF(window.size())).contains(place);
        if (!isInside || (target && target->contains(window.contentItem()->mapFromScene(place)))) continue;
        const auto before = StateOf(tutorial.GameOnScreen());
        QTest::mouseClick(&window, Qt::LeftButton, {}, place.toPoint());
        Wait(0.1);
        ++mistakes_;
        // There can be two ways to do the right thing.
        if (!tutorial.InTutorial() || tutorial.Progress() != step) return;
        const bool isGone = target && !tutorial.Pointer.Target();
        if (StateOf(tutorial.GameOnScreen()) == before && !isGone) continue;
        const QString what = isGone ? "%1 at %2, %3 takes away what has to be clicked in %4"
                                    : "%1 at %2, %3 changes the game in %4";
        throw DeadEnd(what.arg(name).arg(place.x()).arg(place.y()).arg(step).toStdString());
    }
}

}  // namespace ulvar
