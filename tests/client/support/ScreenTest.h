#pragma once

#include "client/stage/Scene.h"
#include "tests/client/support/ClientTest.h"
#include "tests/client/support/HandTurnedAnimations.h"

#include <QImage>

namespace ulvar {

/// A test with a window. It shows parts, clicks what people would click, and fails on any warning:
///
///     Show("Ulvar.Foundation", "YesNoPanel", {{"manager", QVariant::fromValue(&yesNo)}});
///     Click("Yes");
///     SavePicture("yes-no");
class ScreenTest : public ClientTest {
protected:
    explicit ScreenTest(QSize window = {1600, 900});
    ~ScreenTest() override;

    QQuickItem& Show(const QString& module, const QString& element, const QVariantMap& properties = {});
    /// The visible item with this `text` or `objectName`, never null: without such an item the test ends here and fails.
    QQuickItem* Find(const QString& textOrName);
    void Click(const QString& textOrName);
    void Press(Qt::Key key);
    QPoint Middle(const QString& textOrName);
    /// Holds the button until it is released there.
    void Drag(QPoint from, QPoint to);
    void Release(QPoint point);
    /// How the window looks now, with every part in its place.
    QImage Picture();
    /// The same, also as build/pictures/NAME.png: look at it.
    QImage SavePicture(const QString& name);

    HandTurnedAnimations animations{loop};
    Scene scene;

private:
    /// Items get their places when the window is drawn.
    QImage Draw();
};

}  // namespace ulvar
