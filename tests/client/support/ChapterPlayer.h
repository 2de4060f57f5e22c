#pragma once

#include "client/stage/Scene.h"
#include "client/tutorial/lessons/ScreenParts.h"
#include "client/tutorial/lessons/TutorialManager.h"

#include <QTest>

namespace ulvar {

/// Plays the tutorial with clicks on the real screen, and does only what the guide waits for.
class ChapterPlayer {
public:
    explicit ChapterPlayer(TutorialManager& tutorial) : tutorial_(tutorial) {}

    /// Where in the window a person would click now; nothing while there is only something to watch.
    std::optional<QPointF> NextPlace() const {
        const GuideDialog& dialog = tutorial_.Dialog;
        if (dialog.CanContinue()) return MiddleOf("Guide");
        if (dialog.HasYes()) return MiddleOf("GuideYes");
        if (tutorial_.Steps.AwaitedSteps().empty()) return {};
        return WhereTheGuidePoints();
    }

    bool Click() const {
        const std::optional<QPointF> place = NextPlace();
        if (!place) return false;
        QQuickWindow& window = Scene::Instance().Window();
        // A panel may still be coming in.
        if (!QRectF({}, QSizeF(window.size())).contains(*place)) return false;
        QTest::mouseMove(&window, place->toPoint());
        QTest::mouseClick(&window, Qt::LeftButton, {}, place->toPoint());
        return true;
    }

private:
    static std::optional<QPointF> MiddleOf(const char* part) {
        const std::optional<QRectF> place = ScreenParts::PlaceOf(part);
        return place ? std::optional(Scene::Instance().CanvasItem().mapToScene(place->center())) : std::nullopt;
    }

    /// Once the pointer has arrived there: its target lies straight on from the tip.
    std::optional<QPointF> WhereTheGuidePoints() const {
        const std::optional<QRectF> target = tutorial_.Pointer.Target();
        const QQuickItem* pointer = Scene::Instance().Find("pointer");
        if (!target || !pointer) return {};
        const double way = QLineF(tutorial_.Pointer.Tip(), target->center()).length();
        const QPointF place = pointer->mapToScene({pointer->width() / 2, pointer->height() + way});
        const QPointF middle = Scene::Instance().CanvasItem().mapToScene(target->center());
        return QLineF(place, middle).length() < 2 ? std::optional(middle) : std::nullopt;
    }

    TutorialManager& tutorial_;
};

}  // namespace ulvar
