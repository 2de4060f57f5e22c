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

    /// Where a person would click now; nothing while there is only something to watch.
    std::optional<QPointF> NextPlace() const {
        const GuideDialog& dialog = tutorial_.Dialog;
        if (dialog.CanContinue()) return MiddleOf("ReadOn");
        if (dialog.HasYes()) return MiddleOf("GuideYes");
        if (tutorial_.Steps.AwaitedSteps().empty()) return {};
        const std::optional<QRectF> target = tutorial_.Pointer.Target();
        return target ? std::optional(target->center()) : std::nullopt;
    }

    bool Click() const {
        const std::optional<QPointF> place = NextPlace();
        if (!place) return false;
        QQuickWindow& window = Scene::Instance().Window();
        const QPointF inWindow = window.contentItem()->mapToScene(*place);
        // A panel may still be coming in.
        if (!QRectF({}, QSizeF(window.size())).contains(inWindow)) return false;
        QTest::mouseMove(&window, inWindow.toPoint());
        QTest::mouseClick(&window, Qt::LeftButton, {}, inWindow.toPoint());
        return true;
    }

private:
    static std::optional<QPointF> MiddleOf(const char* part) {
        const std::optional<QRectF> place = ScreenParts::PlaceOf(part);
        return place ? std::optional(place->center()) : std::nullopt;
    }

    TutorialManager& tutorial_;
};

}  // namespace ulvar
