#include "client/core/Texts.h"
#include "client/program/Program.h"
#include "client/stage/Surfaces.h"
#include "tests/client/support/GameRoomTest.h"

namespace ulvar {
namespace {

std::string WhichIs(const QQuickItem& item) {
    return item.metaObject()->className() +
           (' ' + item.objectName() + ' ' + item.property("text").toString()).toStdString();
}

/// What can be read now, and where in the window; what a view has scrolled away is left out.
void FindTexts(const QQuickItem& item, const QRectF& seen, std::vector<const QQuickItem*>& texts) {
    // The log cuts long lines; the history has them whole.
    if (!item.isVisible() || item.opacity() == 0 || item.objectName() == "Log") return;
    const QRectF place = item.mapRectToScene(item.boundingRect());
    const bool scrolls = item.inherits("QQuickFlickable");
    const QRectF inside = item.clip() || scrolls ? seen.intersected(place) : seen;
    if (item.inherits("QQuickText") && !item.property("text").toString().isEmpty() && seen.intersects(place)) {
        texts.push_back(&item);
    }
    for (const QQuickItem* child : item.childItems()) FindTexts(*child, inside, texts);
}

/// Where letters are, without the space between lines.
QRectF PlaceOfWords(const QQuickItem& text) {
    const QRectF lines = text.mapRectToScene(text.boundingRect());
    return lines.adjusted(0, lines.height() / 5, 0, -lines.height() / 5);
}

void ExpectReadable(Scene& scene) {
    const QQuickItem* notice = scene.Find("Notice");
    ASSERT_TRUE(notice);
    const QRectF covered = notice->mapRectToScene(notice->boundingRect());
    std::vector<const QQuickItem*> texts;
    FindTexts(*scene.Window().contentItem(), QRectF({}, QSizeF(scene.Window().size())), texts);
    EXPECT_GT(texts.size(), 3u);
    const bool isPhone = scene.Window().height() < 700;
    for (const QQuickItem* text : texts) {
        const QString shown = text->property("text").toString();
        const std::string words = shown.toStdString();
        EXPECT_FALSE(text->property("truncated").toBool()) << words;
        const QRectF place = PlaceOfWords(*text);
        if (notice->isAncestorOf(text)) {
            EXPECT_TRUE(covered.contains(text->mapRectToScene(text->boundingRect()))) << words << " leaves the notice";
        } else if (covered.intersects(place)) {
            // Phones have no room but the line at the top, and no line is cut in half there.
            const bool isWhole = covered.top() <= place.top() && place.bottom() <= covered.bottom();
            EXPECT_TRUE(isPhone && isWhole) << words << " lies below the notice";
        }
        // Numbers beside signs are larger than letters of their size, and phones are nearer to the eye.
        const bool hasLetters = std::ranges::any_of(shown, [](QChar letter) { return letter.isLower(); });
        const double smallest = isPhone ? 10.5 : hasLetters ? 12 : 8;
        EXPECT_GE(text->property("font").value<QFont>().pixelSize() * text->mapRectToScene({0, 0, 1, 1}).height(),
                  smallest)
            << words;
    }
}

/// Frames around what the keyboard can reach, shown or not, are cut off at no side. Above and below, people can scroll.
void ExpectRoomForFrames(const QQuickItem& item, double left, double right) {
    if (!item.isVisible() || item.opacity() == 0) return;
    const QRectF place = item.mapRectToScene(item.boundingRect());
    if (item.clip()) {
        left = std::max(left, place.left());
        right = std::min(right, place.right());
    }
    const QByteArray type = item.metaObject()->className();
    const double growth = type.startsWith("HighlightFrame") ? 4 * item.mapRectToScene({0, 0, 1, 1}).width() : 0;
    if (growth > 0 || type.startsWith("FocusRing")) {
        EXPECT_GT(place.left() - growth, left - 0.5) << WhichIs(*item.parentItem());
        EXPECT_LT(place.right() + growth, right + 0.5) << WhichIs(*item.parentItem());
    }
    for (const QQuickItem* child : item.childItems()) ExpectRoomForFrames(*child, left, right);
}

void ExpectRoomForFrames(Scene& scene) { ExpectRoomForFrames(scene.CanvasItem(), 0, scene.Window().width()); }

constexpr QSize WindowSizes[] = {{667, 375},  {1024, 720},  {3840, 2160}, {1366, 768},
                                 {1600, 900}, {1920, 1080}, {2560, 1080}};

TEST_F(ScreenTest, EveryPageOfTheMenuIsDrawn) {
    Program program;
    program.Menu.Intro.SkipAll();
    program.FinishPreparation();
    loop.RunFor(2);
    for (int tab = 0; tab < static_cast<int>(MenuTab::Count); ++tab) {
        program.Menu.Screen.open(tab);
        loop.RunFor(1);
        EXPECT_FALSE(Surfaces(scene.Window()).Open().empty()) << "tab " << tab;
    }
}

TEST_F(ScreenTest, EveryPageOfTheMenuCanBeReadInEveryWindow) {
    Program program;
    program.Menu.Intro.SkipAll();
    loop.RunFor(2);
    for (const QSize size : WindowSizes) {
        scene.Window().resize(size);
        loop.RunFor(0.1);
        for (const MenuEntry& entry : program.Menu.Screen.Entries()) {
            program.Menu.Screen.open(entry.Tab);
            program.Foundation.Notices.notify(Translate("Notifications/SelectInitialBoosters"));
            loop.RunFor(1);
            const QString name = QString("window-%1-%2").arg(size.width()).arg(entry.Sign);
            SavePicture(name);
            SCOPED_TRACE(name.toStdString());
            ExpectReadable(scene);
            ExpectRoomForFrames(scene);
        }
    }
}

TEST_F(GameRoomTest, EveryPartOfAGameCanBeReadInEveryWindow) {
    DesktopViewManager arrangement;
    NotificationsManager notices;
    scene.Add(
        {SceneLayer::Notices, "Ulvar.Foundation", "NotificationBar", {{"manager", QVariant::fromValue(&notices)}}});
    Open("round-4");
    for (const QSize size : WindowSizes) {
        scene.Window().resize(size);
        loop.RunFor(0.5);
        const QString name = QString("window-%1-game").arg(size.width());
        notices.notify(Translate("Notifications/SelectInitialBoosters"));
        SCOPED_TRACE(name.toStdString());
        Look(name);
        ExpectReadable(scene);
        EXPECT_TRUE(Find(room.Bar.Title()));
        EXPECT_GT(Find("Log")->height(), 0);
        const std::pair<const char*, ports::GamePanel*> panels[] = {{"research", &room.Research},
                                                                    {"rounds", &room.Rounds},
                                                                    {"scores", &room.Scores},
                                                                    {"actions", &room.SharedActions},
                                                                    {"exchange", &room.Exchange}};
        for (const auto& [panel, manager] : panels) {
            SCOPED_TRACE(panel);
            manager->Show();
            notices.notify(Translate("Notifications/SelectInitialBoosters"));
            loop.RunFor(0.5);
            Look(name + '-' + panel);
            ExpectReadable(scene);
            ExpectRoomForFrames(scene);
            manager->Hide();
            loop.RunFor(0.5);
        }
    }
}

}  // namespace
}  // namespace ulvar
