#include "tests/robot/Pupil.h"

#include "client/board/BoardView.h"
#include "client/core/Preferences.h"
#include "client/program/Program.h"
#include "client/stage/Surfaces.h"
#include "tests/client/support/ChapterPlayer.h"

namespace ulvar {

namespace {

constexpr double LongestStepSeconds = 30;
constexpr double SecondsPerClick = 0.25;

/// What leads on, or out of the lesson, as it should.
const QStringList WaysOut{"Menu", "close", "ReadOn", "GuideYes", "GuideNo"};

/// All buttons, covered or not, and the hexes that are marked.
void FindPlaces(QQuickItem& item, std::vector<Offer>& places) {
    if (!item.isVisible() || item.opacity() == 0 || WaysOut.contains(item.objectName())) return;
    if (item.inherits("QQuickAbstractButton")) places.push_back({NameOf(item), MiddleOf(item)});
    if (auto* board = qobject_cast<BoardView*>(&item)) {
        for (const auto& [hex, ring] : board->Manager()->GetRings()) {
            if (ring != Ring::None) {
                places.push_back({QString("hex %1").arg(hex), board->mapToScene(board->placeOf(hex))});
            }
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
    Program& program = robot_.Behind();
    TutorialManager& tutorial = program.Tutorial.Lessons;
    const ChapterPlayer player(tutorial);
    const bool isImpatient = MakesMistakes && !robot_.HasMouse();
    // A fast reader has no time to press too early.
    if (isImpatient) tutorial.Dialog.ReadingSpeed = 0.25;
    program.Tutorial.Learn.startChapter(chapter - 1);
    robot_.Wait(4);
    QString step;
    QStringList text;
    // The last question leads on to the next chapter.
    const auto hasEnded = [&] { return !tutorial.InTutorial() || tutorial.Progress().endsWith("EndOfChapter"); };
    for (double waited = 0; !hasEnded(); waited += SecondsPerClick) {
        if (player.NextPlace() && std::exchange(step, tutorial.Progress()) != tutorial.Progress()) {
            waited = 0;
            OnStep(step);
            // While the guide speaks, a click anywhere goes on.
            if (MakesMistakes && robot_.HasMouse() && !tutorial.Dialog.CanContinue()) MakeMistakes(step);
        }
        if (isImpatient && tutorial.Dialog.OnlyReads() && text != tutorial.Dialog.Paragraphs()) {
            robot_.PressOn();
            // The menu opens and closes.
            for (int i = 0; i < 2; i++) robot_.Press(Qt::Key_Escape);
            text = tutorial.Dialog.Paragraphs();
        }
        if (waited > LongestStepSeconds) throw DeadEnd(tutorial.Progress().toStdString() + " never ends");
        const std::optional<QPointF> place = player.NextPlace();
        const bool reads = tutorial.Dialog.CanContinue() || tutorial.Dialog.HasYes();
        if (reads && !robot_.HasMouse()) {
            robot_.PressOn();
        } else if (place && QRectF({}, Scene::Instance().Window().size()).contains(*place)) {
            // A panel may still be coming in.
            robot_.Click(*place);
        }
        robot_.Wait(SecondsPerClick);
    }
    if (!Prefs().GetInt(QString("Tutorial%1").arg(chapter - 1), 0))
        throw DeadEnd("The chapter ends after " + step.toStdString());
}

void Pupil::MakeMistakes(const QString& step) {
    const TutorialManager& tutorial = robot_.Behind().Tutorial.Lessons;
    const QQuickWindow& window = Scene::Instance().Window();
    // The last answer may be on its way.
    for (auto before = StateOf(tutorial.GameOnScreen());; before = StateOf(tutorial.GameOnScreen())) {
        robot_.Wait(3);
        if (StateOf(tutorial.GameOnScreen()) == before) break;
    }
    std::vector<Offer> places;
    FindPlaces(*window.contentItem(), places);
    for (const Offer& offer : places) {
        const std::optional<QRectF> target = tutorial.Pointer.Target();
        const bool isInside = QRectF({}, QSizeF(window.size())).contains(offer.Place);
        if (!isInside || (target && target->contains(Scene::Instance().CanvasItem().mapFromScene(offer.Place))))
            continue;
        const auto before = StateOf(tutorial.GameOnScreen());
        robot_.Click(offer);
        // There can be two ways to do the right thing.
        if (!tutorial.InTutorial() || tutorial.Progress() != step) return;
        const bool isGone = target && !tutorial.Pointer.Target();
        if (StateOf(tutorial.GameOnScreen()) == before && !isGone) continue;
        const QString what = isGone ? "%1 takes away what has to be clicked in %2" : "%1 changes the game in %2";
        throw DeadEnd(what.arg(offer.Name, step).toStdString());
    }
    // One of them may have opened an explanation, which lies over the lesson until it is read.
    if (robot_.Sees("Got it")) robot_.Click("Got it");
}

}  // namespace ulvar
