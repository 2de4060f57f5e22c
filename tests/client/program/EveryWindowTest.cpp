#include "client/program/Program.h"
#include "tests/client/support/ScreenTest.h"

namespace ulvar {
namespace {

/// What can be read now, and where in the window; what a view has scrolled away is left out.
void FindTexts(const QQuickItem& item, const QRectF& seen, std::vector<const QQuickItem*>& texts) {
    if (!item.isVisible() || item.opacity() == 0) return;
    const QRectF place = item.mapRectToScene(item.boundingRect());
    const bool scrolls = item.inherits("QQuickFlickable");
    const QRectF inside = item.clip() || scrolls ? seen.intersected(place) : seen;
    if (item.inherits("QQuickText") && !item.property("text").toString().isEmpty() && seen.intersects(place)) {
        texts.push_back(&item);
    }
    for (const QQuickItem* child : item.childItems()) FindTexts(*child, inside, texts);
}

TEST_F(ScreenTest, EveryPageOfTheMenuCanBeReadInEveryWindow) {
    Program program;
    program.Menu.Intro.SkipAll();
    loop.RunFor(2);
    for (const QSize size :
         {QSize(1024, 768), QSize(1280, 720), QSize(1600, 900), QSize(1920, 1080), QSize(2560, 1080)}) {
        scene.Window().resize(size);
        loop.RunFor(0.1);
        for (const MenuEntry& entry : program.Menu.Screen.Entries()) {
            program.Menu.Screen.open(entry.Tab);
            loop.RunFor(1);
            const QString name = QString("window-%1-%2").arg(size.width()).arg(entry.Sign);
            SavePicture(name);
            SCOPED_TRACE(name.toStdString());
            std::vector<const QQuickItem*> texts;
            const QRectF window({}, QSizeF(size));
            FindTexts(*scene.Window().contentItem(), window, texts);
            EXPECT_GT(texts.size(), 3u);
            for (const QQuickItem* text : texts) {
                const std::string words = text->property("text").toString().toStdString();
                EXPECT_FALSE(text->property("truncated").toBool()) << words;
                EXPECT_GE(text->property("font").value<QFont>().pixelSize() * scene.CanvasItem().scale(), 11) << words;
            }
        }
    }
}

}  // namespace
}  // namespace ulvar
