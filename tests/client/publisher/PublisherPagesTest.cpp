/*
 * Checks the publisher's pages from the loading of lists and pictures to clicks in a drawn window.
 * The tests drive the managers in the room, wait until they have settled, and then look at tiles,
 * panels, files, told events and the server's request counts. Two kinds of time are in play:
 * loop.RunFor moves the program's clock for limits and movements, while Wait and QTest::qWait let
 * real answers of the server arrive. PublisherPagesTest works on the managers alone;
 * PublisherScreenTest adds the parts to a scene and uses keys and clicks.
 */
#include "client/core/Texts.h"
#include "client/foundation/input/FocusManager.h"
#include "client/foundation/input/InputTypeHelper.h"
#include "client/foundation/input/Steering.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/menu/Start.h"
#include "publisher/crosspromo/BannerManager.h"
#include "publisher/crosspromo/Catalogue.h"
#include "publisher/crosspromo/InterstitialManager.h"
#include "publisher/crosspromo/TilePlaces.h"
#include "publisher/crosspromo/WebPicture.h"
#include "tests/client/publisher/PublisherTest.h"
#include "tests/client/support/ScreenTest.h"

#include <QDesktopServices>
#include <algorithm>

namespace ulvar {
namespace {

TEST(TilePlacesTest, TakesTheFirstFreePlace) {
    using Places = std::vector<std::optional<QPoint>>;
    const QPoint origin;
    // With 3 columns the first two tiles fill row 0 and the third starts row 1. The last needs a
    // whole row, so it goes to row 2 although row 1 has two free places.
    EXPECT_EQ(PlaceTiles({{2, 1}, {1, 1}, {1, 1}, {3, 1}}, 3), (Places{origin, {{2, 0}}, {{0, 1}}, {{0, 2}}}));
    // The 1 by 2 tile takes column 2 in rows 1 and 2, and the 2 by 1 tile fills the rest of row 2,
    // so the last tile goes to row 3. A tile of 4 columns can't fit into 3 and gets no place.
    EXPECT_EQ(PlaceTiles({{2, 2}, {1, 1}, {1, 2}, {2, 1}, {4, 1}, {1, 1}}, 3),
              (Places{origin, {{2, 0}}, {{2, 1}}, {{0, 2}}, {}, {{0, 3}}}));
    // The first tile takes rows 0 to 98 of column 0 and the second all of row 99. Row 100 isn't
    // used, so the third gets no place, while the small fourth still fits at the top. A width of 0
    // gets none either.
    EXPECT_EQ(PlaceTiles({{1, 99}, {3, 1}, {3, 1}, {1, 1}, {0, 1}}, 3), (Places{origin, {{0, 99}}, {}, {{1, 0}}, {}}));
    EXPECT_EQ(ColumnsOn({150, 95}, true), 4);
    EXPECT_EQ(ColumnsOn({135, 65}, true), 3) << "a phone";
    EXPECT_EQ(ColumnsOn({520, 290}, false), 3);
}

TEST(CatalogueTest, KnowsTheStatusOfProductsByItsExactName) {
    EXPECT_EQ(catalogue::Product{.status = "soon"}.GetStatus(), catalogue::ProductStatus::ComingSoon);
    // A capital letter is enough for the name not to match, and the product counts as published.
    EXPECT_EQ(catalogue::Product{.status = "Soon"}.GetStatus(), catalogue::ProductStatus::Published);
}

/// Takes the place of the browser.
class Browser : public QObject {
    Q_OBJECT

public:
    Browser() {
        // Files are caught as well, so that an attempt to open one would show up in Opened.
        for (const char* scheme : {"https", "file"}) QDesktopServices::setUrlHandler(scheme, this, "open");
    }
    ~Browser() override {
        // QDesktopServices would otherwise go on calling an object that is gone.
        for (const char* scheme : {"https", "file"}) QDesktopServices::unsetUrlHandler(scheme);
    }
    // Called by its name through Qt's meta-object, hence Q_INVOKABLE here and the moc include at
    // the end.
    Q_INVOKABLE void open(const QUrl& url) { Opened += url.toString(); }

    QStringList Opened;
};

class PublisherPagesTest : public PublisherTest {
protected:
    PublisherPagesTest() {
        // The connection lives as long as this room's Analytics. A test that makes a new room gets
        // no more events unless it connects again.
        QObject::connect(&room->Analytics, &AnalyticsManager::analyticsEvent, &room->Analytics,
                         [this](const QVariantMap& event) {
                             // Each event becomes one line: the screen, or the kind of ad where
                             // there is no screen, and then those of the three values it has.
                             QStringList words{event.value("screen_current", event.value("ad_type")).toString()};
                             for (const char* key : {"screen_previous_nav_action", "screen_count_context", "time_sec"})
                                 if (event.contains(key)) words += event.value(key).toString();
                             events += words.join(' ');
                         });
    }
    QStringList TakeEvents() {
        // Runs a frame first, so that events still waiting for one are taken too.
        loop.RunFrame();
        return std::exchange(events, {});
    }
    PublisherGamesManager& Games() { return room->Games; }
    void Settle() {
        EXPECT_TRUE(Wait([&] { return !Games().IsLoading(); }));
    }
    int TileOf(const QString& name) {
        const auto& tiles = Games().Tiles();
        // Gives the number of tiles, one past the last index, if no tile has the name.
        return static_cast<int>(std::ranges::find(tiles, name, &ProductTile::Name) - tiles.begin());
    }
    QImage Picture(const QString& path) {
        const Promise<QImage> picture = room->Files.GetPicture(server.Url() + path);
        EXPECT_TRUE(Wait([&] { return picture.IsFulfilled(); }));
        QImage image;
        // The promise is fulfilled by now and calls back at once, which fills image before it is
        // returned.
        picture.Done([&](const QImage& got) { image = got; });
        return image;
    }

    QStringList events;
};

TEST_F(PublisherPagesTest, KeepsPicturesForADay) {
    // Addresses that end alike are different pictures.
    server.Routes["/a/picture.png"] = [](const WebCall&) { return WebAnswer{.Body = MadeUpPicture("award0.png")}; };
    server.Routes["/b/picture.png"] = [](const WebCall&) { return WebAnswer{.Body = MadeUpPicture("shot0.png")}; };
    server.Routes["/picture.gif"] = [](const WebCall&) { return WebAnswer{.Body = "GIF89a"}; };
    const QSize size = Picture("/a/picture.png").size();
    EXPECT_FALSE(size.isEmpty());
    EXPECT_NE(Picture("/b/picture.png").size(), size);
    EXPECT_TRUE(Picture("/picture.gif").isNull());
    EXPECT_TRUE(room->Files.GetPicture("file:///etc/hostname").IsRejected());

    const QDir pictures(GameFiles::Folder() + "/Pictures");
    // The GIF gave an empty picture and wasn't kept, so there are just the two others, in separate
    // files although both addresses end in picture.png.
    EXPECT_EQ(pictures.entryList(QDir::Files).size(), 2);
    // A file is used for less than a day. One with a time in the future, here 2 hours ahead, is
    // fetched again, and so is one that can't be read, whatever its age.
    const struct {
        int AgeInHours;
        bool IsBroken;
        bool IsFetched;
    } cases[]{{23, false, false}, {25, false, true}, {-2, false, true}, {0, true, true}};
    for (const auto& [age, isBroken, isFetched] : cases) {
        for (const QString& name : pictures.entryList(QDir::Files)) {
            QFile file(pictures.filePath(name));
            ASSERT_TRUE(file.open(QFile::ReadWrite));
            if (isBroken) file.resize(20);
            // Set after the cut, since changing the size would renew the time.
            file.setFileTime(QDateTime::currentDateTime().addSecs(-age * 3600), QFile::FileModificationTime);
        }
        const int requests = CountRequests("/a/picture.png");
        EXPECT_EQ(Picture("/a/picture.png").size(), size);
        EXPECT_EQ(CountRequests("/a/picture.png") - requests, isFetched) << age;
    }
}

TEST_F(PublisherPagesTest, WritesListsOnceADay) {
    const auto nameIn = [](const QString& file) {
        QFile written(GameFiles::Folder() + file);
        EXPECT_TRUE(written.open(QFile::ReadOnly)) << file.toStdString();
        return FromJson<rest::ShowcaseProduct>(written.readAll().toStdString()).name;
    };
    const QString file = "/Product/7/product_7.json";
    room->Files.Save({{.id = 7, .name = "First"}});
    // The file is from today, so this one isn't written and First stays. The banner has a file of
    // its own and doesn't touch it, though the id is the same.
    room->Files.Save({{.id = 7, .name = "Second"}});
    room->Files.SaveBanner({.id = 7, .name = "Banner"});
    EXPECT_EQ(nameIn(file), "First");
    EXPECT_EQ(nameIn("/banner.json"), "Banner");
    QFile written(GameFiles::Folder() + file);
    ASSERT_TRUE(written.open(QFile::ReadWrite));
    written.setFileTime(QDateTime::currentDateTime().addDays(-2), QFile::FileModificationTime);
    written.close();
    room->Files.Save({{.id = 7, .name = "Third"}});
    EXPECT_EQ(nameIn(file), "Third");
}

TEST_F(PublisherPagesTest, TellsTheAnalyticsWherePeopleGo) {
    Games().Open();
    Settle();
    // The open tab, then another one
    for (const int tab : {0, 1}) {
        // Choosing the tab that is already open leads back from the details and tells click_back;
        // another tab tells its own filter. With the opening and the closing that makes six
        // counted events. The last has no count, as closing ended the context.
        Games().showDetails(0);
        Games().chooseTab(tab);
        Settle();
    }
    room->View.close();
    room->Analytics.NavigateOnScreen("later");
    EXPECT_EQ(TakeEvents(),
              (QStringList{"more_games click_show_more_games 1", "game_details click_tile 2", "more_games click_back 3",
                           "game_details click_tile 4", "more_games click_filter_gamer 5", "home_screen click_close 6",
                           "home_screen later"}));
}

TEST_F(PublisherPagesTest, SaysWhyThereAreNoGamesAndTriesAgain) {
    const struct {
        std::function<void(int)> Set;
        const char* Problem;
    } faults[]{{[&](int value) { server.Faults.Silent = value; }, "Publisher/NoAnswer"},
               {[&](int value) { server.Faults.RefusesWith = 500 * value; }, "Publisher/Trouble"},
               {[&](int value) { server.TalksNonsense = value; }, "Publisher/Trouble"}};
    // Neither this nor the menu below is handed to anybody; being made is enough for the calls to
    // reach them.
    struct : ports::LoadingBlockerManager {
        void ShowBlock(const Block& block) override { Text = block.Text; }
        QString Text;
    } blocker;
    struct : ports::MenuScreenManager {
        void PlayClicked() override { TimesLeft++; }
        int TimesLeft = 0;
    } menu;
    int timesLeft = 0;
    for (const auto& [set, problem] : faults) {
        // Without a token the fault already hits the request for one. With it, a first loading has
        // fetched the token, and the fault hits the list itself.
        for (const bool hasToken : {false, true}) {
            room.emplace();
            if (hasToken) {
                Games().Open();
                Settle();
            }
            set(1);
            Games().chooseTab(1);
            // A silent server never answers, so only the clock can end the loading, by its time
            // limit.
            if (server.Faults.Silent) loop.RunFor(60);
            Settle();
            EXPECT_EQ(blocker.Text, Translate(problem));
            EXPECT_EQ(menu.TimesLeft, ++timesLeft) << "for the page with new games";
            set(0);
            Games().chooseTab(1);
            Settle();
            EXPECT_FALSE(Games().Tiles().isEmpty());
            Games().Open();
            EXPECT_TRUE(Games().Tiles().isEmpty()) << "a game would close again if the loading fails";
            Settle();
        }
    }
}

TEST_F(PublisherPagesTest, ShowsTheTabThatWasChosenLast) {
    server.Routes["/main/v3/showcase/games/steam/en"] = [](const WebCall& call) -> std::optional<WebAnswer> {
        // The answer for the family is held back by 100 milliseconds, so it arrives after that of
        // the tab chosen later and must not replace it.
        const bool isFamily = call.Query.contains("family");
        const QByteArray name = isFamily ? "Late" : "New";
        return WebAnswer{.Body = R"({"data":{"products":[{"name":")" + name + R"(","tile":{"width":1,"height":1}}]}})",
                         .Milliseconds = isFamily ? 100 : 0};
    };
    Games().chooseTab(2);
    Games().chooseTab(3);
    Settle();
    // Long enough for the late answer to arrive; without the wait the check would pass before it
    // could do harm.
    QTest::qWait(150);
    loop.RunFrame();
    EXPECT_EQ(Games().Tiles().value(0).Name, "New");
}

TEST_F(PublisherPagesTest, OpensShopsInTheBrowserAndNothingElse) {
    const Browser browser;
    const auto press = [&](const char* name) {
        Games().pressButton(TileOf(name));
        // Opening is negative when no tile is waiting for its answer any more.
        EXPECT_TRUE(Wait([&] { return room->View.Opening() < 0; }));
    };
    Games().chooseTab(1);
    Settle();
    press("Nine Kettles");
    EXPECT_EQ(browser.Opened, QStringList("https://shop.example.org/nine-kettles"));
    // Has no shop, so its details open and the browser is left alone.
    press("Museum of Mice");
    EXPECT_EQ(browser.Opened.size(), 1);
    EXPECT_EQ(room->View.Details()->Current(), "Enter");
    EXPECT_FALSE(room->View.Product().HasShop);
    // The details of a game lead to its shop without asking the service.
    server.Faults.Silent = 1;
    Games().showDetails(TileOf("Nine Kettles"));
    room->View.openShop();
    EXPECT_EQ(browser.Opened.size(), 2);
    server.Faults.Silent = 0;

    // People who have left are not followed by a browser.
    Games().Open();
    Settle();
    Games().pressButton(TileOf("Nine Kettles"));
    // Leaves before the answer arrives. The wait below lets it come, and it must not open the
    // shop.
    room->View.close();
    QTest::qWait(100);
    loop.RunFrame();
    EXPECT_EQ(browser.Opened.size(), 2);
}

TEST_F(PublisherPagesTest, InterstitialCanBeClosedAfterAMoment) {
    InterstitialManager interstitial(room->View);
    interstitial.show();
    ASSERT_TRUE(Wait([&] { return !interstitial.Tiles().isEmpty(); }));
    const double since = loop.Now();
    const int left = interstitial.SecondsLeft();
    EXPECT_GE(left, 1);
    // Too early, so nothing happens and the panel stays.
    interstitial.close();
    EXPECT_EQ(interstitial.Panel()->Current(), "Enter");

    interstitial.showDetails(0);
    EXPECT_EQ(interstitial.Panel()->Current(), "Exit");
    // The countdown goes on behind the details, so after coming back it can be closed at once.
    loop.RunFor(3);
    room->View.back();
    EXPECT_EQ(interstitial.Panel()->Current(), "Enter");
    EXPECT_EQ(interstitial.SecondsLeft(), 0);
    TakeEvents();
    interstitial.close();
    EXPECT_EQ(interstitial.Panel()->Current(), "Exit");
    const QStringList told = TakeEvents();
    ASSERT_EQ(told.size(), 2);
    // The ad's line is its kind and then its time, so this reads the seconds. They include those
    // spent in the details.
    EXPECT_GE(told[1].section(' ', 1).toDouble(), loop.Now() - since - 0.1);

    // With nothing to show, it leaves by itself instead of holding people up.
    server.Faults.Silent = 1;
    interstitial.show();
    loop.RunFor(30);
    EXPECT_EQ(interstitial.Panel()->Current(), "Exit");
}

TEST_F(PublisherPagesTest, BannerComesWithItsPicture) {
    BannerManager banner(room->View);
    server.Routes["/pictures/kettles-banner.png"] = [](const WebCall&) { return WebAnswer{.Status = 404}; };
    // The picture is refused, so no banner appears and no event is told. The next toggle therefore
    // opens it instead of closing it.
    banner.toggle();
    ASSERT_TRUE(Wait([&] { return CountRequests("/pictures/kettles-banner.png") == 1; }));
    QTest::qWait(50);
    EXPECT_EQ(banner.Picture(), "");
    EXPECT_EQ(TakeEvents(), QStringList());

    server.Routes.clear();
    banner.toggle();
    ASSERT_TRUE(Wait([&] { return !banner.Picture().isEmpty(); }));
    loop.RunFor(2);
    banner.toggle();
    EXPECT_EQ(banner.Picture(), "");
    EXPECT_EQ(TakeEvents().size(), 1);

    // It makes way for the others.
    banner.toggle();
    ASSERT_TRUE(Wait([&] { return !banner.Picture().isEmpty(); }));
    Games().Open();
    EXPECT_EQ(banner.Picture(), "");
}

class PublisherScreenTest : public PublisherTestOn<ScreenTest> {
protected:
    PublisherScreenTest() {
        for (const ScenePart& part : room->Parts()) scene.Add(part);
    }
    InputTypeHelper inputType;
    FocusManager focus;
    Steering steering;
    static bool LoadsPictures(const QQuickItem& item) {
        // Looks at the item and then at everything below it, and stops at the first picture that
        // is still loading.
        const auto* picture = qobject_cast<const WebPicture*>(&item);
        return (picture && picture->IsLoading()) ||
               std::ranges::any_of(item.childItems(), [](const QQuickItem* child) { return LoadsPictures(*child); });
    }
    /// Lets the service answer and pictures arrive.
    void Settle() {
        EXPECT_TRUE(Wait([&] { return !room->Games.IsLoading() && !room->Account.IsBusy(); }));
        // Lists get their rows when the window is drawn.
        Picture();
        // Has to follow the drawing: before the rows exist there are no pictures to wait for, and
        // this would be true at once.
        EXPECT_TRUE(Wait([&] { return !LoadsPictures(*scene.Window().contentItem()); }));
        loop.RunFor(1);
    }
    void Type(const QString& text) {
        for (const QChar letter : text) QTest::keyClick(&scene.Window(), letter.toLatin1());
    }
};

TEST_F(PublisherScreenTest, AsksAgainForPicturesThatHaveNotCome) {
    const char* const art = "/pictures/kettles-2x2.png";
    const char* const shot = "/pictures/shot0.png";
    const char* const icon = "/pictures/kettle-icon.png";
    for (const char* path : {art, shot, icon})
        server.Routes[path] = [](const WebCall&) { return WebAnswer{.Status = 404}; };
    const auto visit = [this] {
        room->Games.Open();
        room->Games.Panel()->Enter();
        Settle();
        Click("Nine Kettles picture");
        Settle();
        EXPECT_EQ(scene.Find("NoIcon") != nullptr, !server.Routes.empty());
        room->View.back();
        loop.RunFor(1);
        room->Games.Panel()->Exit();
        loop.RunFor(1);
    };
    visit();
    // Takes the refusals away and keeps them for the last visit; the server then sends the
    // pictures.
    const auto refusals = std::exchange(server.Routes, {});
    visit();
    visit();  // They are on the disk now.
    // One refused request and one that succeeds make 2. The third visit adds none.
    for (const char* path : {art, shot, icon}) EXPECT_EQ(CountRequests(path), 2) << path;

    QDir(GameFiles::Folder() + "/Pictures").removeRecursively();
    server.Routes = refusals;
    visit();
}

TEST_F(PublisherScreenTest, LeadsToGamesAndToTheAccount) {
    struct : ports::MenuScreenManager {
        // Reached if Escape goes past the details, so a press that closes two things at once fails
        // the test.
        void Quit() override { ADD_FAILURE() << "Each press leads back by one step"; }
    } menu;
    for (const bool isCompact : {false, true}) {
        scene.Theme().setProperty("compact", isCompact);
        const QString end = isCompact ? "-mobile" : "";
        room->Games.Open();
        room->Games.Panel()->Enter();
        Settle();
        SavePicture("more-games" + end);
        Click("Nine Kettles picture");
        Settle();
        SavePicture("more-games-game" + end);
        // The keys lead to all pictures.
        focus.GoTo(Find("Screenshot0"));
        const qsizetype count = room->View.Product().Screenshots.size();
        for (qsizetype i = 1; i < count; i++) Press(Qt::Key_Right);
        loop.RunFor(1);
        const QQuickItem* last = focus.GetCurrentSelected();
        EXPECT_EQ(last->objectName(), "Screenshot" + QString::number(count - 1));
        // The last picture's right edge lies within the window, so the row has moved along with
        // the focus.
        EXPECT_LE(last->mapToScene({last->width(), 0}).x(), scene.Window().width());
        focus.GoTo(Find("Screenshot0"));
        loop.RunFor(1);
        Click("Screenshot0");
        loop.RunFor(1);
        SavePicture("more-games-screenshot" + end);
        Press(Qt::Key_Escape);
        loop.RunFor(1);
        // The first Escape closes only the large picture and leaves the details open; the second
        // closes those.
        EXPECT_EQ(room->View.Details()->Current(), "Enter");
        Press(Qt::Key_Escape);
        loop.RunFor(1);
        EXPECT_EQ(room->View.Details()->Current(), "Exit");
    }

    // The loop ended in the compact layout, and the account is visited in the wide one.
    scene.Theme().setProperty("compact", false);
    Click("Account");
    loop.RunFor(1);
    Click("NextStep");
    Type("mira_k");
    Press(Qt::Key_Return);
    Settle();
    Type(mira.Password);
    Press(Qt::Key_Return);
    Settle();
    SavePicture("more-games-account");
    Click("NextStep");
    loop.RunFor(1);
    EXPECT_TRUE(Find("mira_k"));
    // For somebody who is signed in, the same button signs out.
    Click("Account");
    EXPECT_FALSE(room->Account.IsSignedIn());
}

}  // namespace
}  // namespace ulvar

#include "PublisherPagesTest.moc"
