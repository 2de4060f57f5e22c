/*
 * Drives a window as a person would: it shows parts, finds them by text or name, sends mouse and
 * key events and takes pictures. Click and Press first run frames until the Gate would let the
 * input through, whereas Drag and Release send theirs at once. Find draws before it searches, so
 * that places are up to date. While the test lives, a message handler turns Qt's warnings into
 * test failures.
 */
#include "tests/client/support/ScreenTest.h"

#include "client/core/Db.h"
#include "client/foundation/input/Gate.h"
#include "tests/support/Places.h"

#include <QtQuick/private/qquickwindow_p.h>
#include <QDir>
#include <QTest>

namespace ulvar {

namespace {

// The handler that was installed before. FailOnWarning passes messages on to it, and the
// destructor puts it back.
QtMessageHandler g_next = nullptr;

/// Smaller files would take most of a test's time. Pictures lose nothing by it.
constexpr int PackedQuickly = 85;

void FailOnWarning(QtMsgType type, const QMessageLogContext& context, const QString& text) {
    // Warnings, critical and fatal messages fail the test, and debug and info messages don't.
    // Either way the text goes on to the earlier handler.
    if (type != QtDebugMsg && type != QtInfoMsg) ADD_FAILURE() << text.toStdString();
    g_next(type, context, text);
}

// Looks at the item itself before its children, depth first, and returns the first match. A hidden
// or fully faded item takes its whole branch out of the search.
QQuickItem* FindBelow(QQuickItem* item, const QString& textOrName) {
    // What has faded out is gone for people.
    if (!item->isVisible() || item->opacity() == 0) return nullptr;
    if (item->objectName() == textOrName || item->property("text") == textOrName) return item;
    for (QQuickItem* child : item->childItems()) {
        if (QQuickItem* found = FindBelow(child, textOrName)) return found;
    }
    return nullptr;
}

/// Until the Gate lets every press through. Without a place it is a key.
void LookFirst(FrameLoop& loop, std::optional<QPointF> place = {}) {
    Gate* gate = Gate::InstanceOrNull();
    if (!gate) return;
    // The wait is asked for anew after each run, as it may have changed meanwhile. The extra 0.02
    // seconds carry the clock past the limit: a wait of 0.3 runs for 0.32.
    for (double wait = gate->SecondsToWait(place); wait > 0; wait = gate->SecondsToWait(place))
        loop.RunFor(wait + 0.02);
}

}  // namespace

ScreenTest::ScreenTest(QSize window) {
    Db::RecentEntries();  // The log's own handler comes first.
    g_next = qInstallMessageHandler(FailOnWarning);
    scene.Window().resize(window);
    scene.Window().show();
    // As if each frame had been drawn.
    loop.EveryFrame(FrameStage::Messages, &scene.Window(),
                    [this](double) { QQuickWindowPrivate::get(&scene.Window())->polishItems(); });
}

ScreenTest::~ScreenTest() { qInstallMessageHandler(g_next); }

QQuickItem& ScreenTest::Show(const QString& module, const QString& element, const QVariantMap& properties) {
    QQuickItem& item = scene.Add({SceneLayer::Screens, module, element, properties});
    loop.RunFrame();
    return item;
}

QImage ScreenTest::Draw() {
    // Handles queued events first, so that the picture shows what they have changed.
    QCoreApplication::processEvents();
    return scene.Window().grabWindow();
}

QQuickItem* ScreenTest::Find(const QString& textOrName) {
    Draw();
    QQuickItem* item = FindBelow(scene.Window().contentItem(), textOrName);
    if (!item) throw std::runtime_error("Nothing on the screen is called " + textOrName.toStdString());
    return item;
}

QPoint ScreenTest::Middle(const QString& textOrName) {
    const QQuickItem* item = Find(textOrName);
    return item->mapToScene({item->width() / 2, item->height() / 2}).toPoint();
}

void ScreenTest::Click(const QString& textOrName) {
    const QPoint middle = Middle(textOrName);
    // The place is measured before the wait and not again after it, so an item that moves in the
    // meantime can be missed.
    LookFirst(loop, middle);
    QTest::mouseClick(&scene.Window(), Qt::LeftButton, {}, middle);
    loop.RunFrame();
}

void ScreenTest::Drag(QPoint from, QPoint to) {
    QTest::mousePress(&scene.Window(), Qt::LeftButton, {}, from);
    // Goes there in four equal steps with a frame after each, so parts see a movement and not a
    // jump: from x = 0 to 100 by way of 25, 50 and 75. The button stays down until Release.
    for (int i = 1; i <= 4; i++) {
        QTest::mouseMove(&scene.Window(), from + i * (to - from) / 4);
        loop.RunFrame();
    }
}

void ScreenTest::Release(QPoint point) {
    QTest::mouseRelease(&scene.Window(), Qt::LeftButton, {}, point);
    loop.RunFor(1);
}

void ScreenTest::Press(Qt::Key key) {
    LookFirst(loop);
    QTest::keyClick(&scene.Window(), key);
    loop.RunFrame();
}

QImage ScreenTest::Picture() {
    // What is measured while it is drawn has its place the second time.
    Draw();
    // Ends fades between the two drawings, so that the picture doesn't catch a part half faded.
    animations.EndFades();
    return Draw();
}

QImage ScreenTest::SavePicture(const QString& name) {
    const QImage picture = Picture();
    const QString folder = QString::fromStdString(PicturesFolder());
    QDir().mkpath(folder);
    picture.save(folder + '/' + name + ".png", "PNG", PackedQuickly);
    return picture;
}

}  // namespace ulvar
