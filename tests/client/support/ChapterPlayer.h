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

    /// In the frame that is drawn. An arrow must have arrived there: its target lies straight on from the tip.
    std::optional<QPointF> WhereTheGuidePoints() const {
        const std::optional<QRectF> target = tutorial_.Pointer.Target();
        const QQuickItem* mark = Scene::Instance().Find("mark");
        if (!target || !mark) return {};
        const QPointF middle = Scene::Instance().CanvasItem().mapToScene(target->center());
        const auto isThere = [&](QPointF place) { return QLineF(place, middle).length() < 2; };
        if (!isThere(ulvar::MiddleOf(*mark))) return {};
        const QQuickItem* arrow = Scene::Instance().Find("pointer");
        const double way = QLineF(tutorial_.Pointer.Tip(), target->center()).length();
        return !arrow || isThere(arrow->mapToScene({0, way})) ? std::optional(middle) : std::nullopt;
    }

    TutorialManager& tutorial_;
};

}  // namespace ulvar
