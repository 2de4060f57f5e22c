/*
 * Measures the words and focus frames on screen in the menu and in a game, for many sizes of the
 * window and in all languages. FindWords() walks the items and notes each visible text with the
 * area in which it can be seen. ExpectReadable() judges every text alone, against the notice and
 * the smallest size, and then has ExpectRoomForWords() compare them in pairs.
 * ExpectRoomForFrames() looks for frames that are cut off at the sides. The tests set size,
 * language and page first and let the loop run, because only a settled layout can be measured.
 */
#include "client/core/Languages.h"
#include "client/core/Texts.h"
#include "client/foundation/widgets/DesktopViewManager.h"
#include "client/menu/games/GameRow.h"
#include "client/program/Program.h"
#include "client/stage/Surfaces.h"
#include "tests/client/support/Destinations.h"
#include "tests/client/support/GameRoomTest.h"

#include <QtQuick/private/qquickitem_p.h>
#include <QDir>

namespace ulvar {
namespace {

std::string WhichIs(const QQuickItem& item) {
    return item.metaObject()->className() +
           (' ' + item.objectName() + ' ' + item.property("text").toString()).toStdString();
}

/// What can be read now, and the part of the window in which it can be seen.
struct Words {
    // Borrowed from the scene, so a list of words has to be used before the page changes.
    const QQuickItem* Item;
    QRectF Seen;

    std::string Said() const { return Item->property("text").toString().toStdString(); }
    /// Where its letters are, without the space between lines.
    QRectF Place() const {
        // Takes a fifth of the height off above and below: a text from 100 to 120 counts as lying
        // from 104 to 116. Lines whose boxes merely touch are then not taken for overlapping.
        const QRectF lines = Item->mapRectToScene(Item->boundingRect());
        return lines.adjusted(0, lines.height() / 5, 0, -lines.height() / 5);
    }
};

/// What a view has scrolled away, or keeps for later, is left out.
void FindWords(const QQuickItem& item, const QRectF& seen, std::vector<Words>& words) {
    // The log cuts long lines; the history has them whole.
    if (!item.isVisible() || item.opacity() == 0 || item.objectName() == "Log") return;
    // Views can keep items that they do not draw. Those are marked as culled but still count as
    // visible, so the check above does not catch them.
    if (QQuickItemPrivate::get(&item)->culled) return;
    const QRectF place = item.mapRectToScene(item.boundingRect());
    const bool scrolls = item.inherits("QQuickFlickable");
    // The narrower area holds for the children; the item itself is judged by what its parents
    // leave open. A view that scrolls counts as clipping even if it does not say so.
    const QRectF inside = item.clip() || scrolls ? seen.intersected(place) : seen;
    // A text that is partly in sight is taken, together with the area that shows it.
    if (item.inherits("QQuickText") && !item.property("text").toString().isEmpty() && seen.intersects(place)) {
        words.push_back({&item, seen});
    }
    for (const QQuickItem* child : item.childItems()) FindWords(*child, inside, words);
}

/// Nothing is written over something else, nor beyond the sides of the window.
void ExpectRoomForWords(Scene& scene, const std::vector<Words>& all) {
    for (auto one = all.begin(); one != all.end(); ++one) {
        const QRectF place = one->Place();
        EXPECT_GE(place.left(), -0.5) << one->Said();
        EXPECT_LE(place.right(), scene.Window().width() + 0.5) << one->Said();
        // Goes up to the first text but not beyond it, so each pair is compared once and no text
        // with itself.
        for (auto other = all.begin(); other != one; ++other) {
            // What opens covers what lies below.
            if (Modal::Around(one->Item) != Modal::Around(other->Item)) continue;
            // Cuts both places down to what can be seen of them, so what is scrolled out of sight
            // cannot overlap. Sharing a pixel or less in one direction is allowed.
            const QRectF both = place.intersected(one->Seen).intersected(other->Place().intersected(other->Seen));
            EXPECT_FALSE(both.width() > 1 && both.height() > 1) << one->Said() << " lies over " << other->Said();
        }
    }
}

// The smallest size given here matters in windows at least 700 high; lower ones count as phones
// and have a fixed limit. A notice need not be there, and then no word is compared with it.
void ExpectReadable(Scene& scene, double smallestWords = 12) {
    const QQuickItem* notice = scene.Find("Notice");
    const QRectF covered = notice ? notice->mapRectToScene(notice->boundingRect()) : QRectF();
    std::vector<Words> all;
    FindWords(*scene.Window().contentItem(), QRectF({}, QSizeF(scene.Window().size())), all);
    // A page that has not been drawn would otherwise pass, having no words to complain of.
    EXPECT_GT(all.size(), 3u);
    const bool isPhone = scene.Window().height() < 700;
    for (const Words& words : all) {
        const QString shown = words.Item->property("text").toString();
        EXPECT_FALSE(words.Item->property("truncated").toBool()) << words.Said();
        // Without a graphics card, Qt cuts off the edges of hinted letters.
        EXPECT_EQ(words.Item->property("font").value<QFont>().hintingPreference(), QFont::PreferNoHinting)
            << words.Said();
        const QRectF place = words.Place();
        // What the notice says must lie inside it completely. Other words may be under it only on
        // a phone, and only if the notice covers their full height.
        if (notice && notice->isAncestorOf(words.Item)) {
            EXPECT_TRUE(covered.contains(words.Item->mapRectToScene(words.Item->boundingRect())))
                << words.Said() << " leaves the notice";
        } else if (covered.intersects(place)) {
            // Phones have no room but the line at the top, and no line is cut in half there.
            const bool isWhole = covered.top() <= place.top() && place.bottom() <= covered.bottom();
            EXPECT_TRUE(isPhone && isWhole) << words.Said() << " lies below the notice";
        }
        // Numbers beside signs are larger than letters of their size, and phones are nearer to the eye.
        const bool hasLetters = std::ranges::any_of(shown, [](QChar letter) { return letter.isLower(); });
        // A text such as "112" has no lower-case letter and may go down to 8 in a high window,
        // while words there need the size given by the caller.
        const double smallest = isPhone ? 10.5 : hasLetters ? smallestWords : 8;
        // Multiplies the size of the font really used by the scale at which it is drawn: 20 pixels
        // on a canvas at half its size count as 10.
        EXPECT_GE(words.Item->property("fontInfo").value<QJSValue>().property("pixelSize").toNumber() *
                      words.Item->mapRectToScene({0, 0, 1, 1}).height(),
                  smallest)
            << words.Said();
    }
    // The notice lies over the page on purpose, so its words are not compared with those of the
    // page.
    std::erase_if(all, [&](const Words& words) { return notice && notice->isAncestorOf(words.Item); });
    ExpectRoomForWords(scene, all);
}

/// Frames around what the keyboard can reach, shown or not, are cut off at no side. Above and below, people can scroll.
void ExpectRoomForFrames(const QQuickItem& item, double left, double right) {
    if (!item.isVisible() || item.opacity() == 0) return;
    const QRectF place = item.mapRectToScene(item.boundingRect());
    // Each clipping parent can only narrow the space left for the frames inside it.
    if (item.clip()) {
        left = std::max(left, place.left());
        right = std::min(right, place.right());
    }
    const QByteArray type = item.metaObject()->className();
    // This frame is drawn 4 units outside its item, which makes 2 pixels at a scale of one half. A
    // FocusRing is measured just as it lies. Type names are compared by their beginning because
    // QML adds a suffix.
    const double growth = type.startsWith("HighlightFrame") ? 4 * item.mapRectToScene({0, 0, 1, 1}).width() : 0;
    if (growth > 0 || type.startsWith("FocusRing")) {
        EXPECT_GT(place.left() - growth, left - 0.5) << WhichIs(*item.parentItem());
        EXPECT_LT(place.right() + growth, right + 0.5) << WhichIs(*item.parentItem());
    }
    for (const QQuickItem* child : item.childItems()) ExpectRoomForFrames(*child, left, right);
}

void ExpectRoomForFrames(Scene& scene) { ExpectRoomForFrames(scene.CanvasItem(), 0, scene.Window().width()); }

// The first three are lower than 700 and so are judged as phones by ExpectReadable().
constexpr QSize WindowSizes[] = {{667, 375},  {844, 390},  {673, 690},   {3840, 2160},
                                 {1366, 768}, {1600, 900}, {1920, 1080}, {2560, 1080}};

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

TEST_F(ScreenTest, EveryPageOfTheMenuFollowsAChangeOfLanguage) {
    Device device(loop);
    device.SignIn(0);
    Program& program = *device.program;
    // Each seat then has a list of the factions.
    Prefs().SetInt("FirstGameSetup", 0);
    Prefs().SetInt(pref::FactionSelectionMethod, +FactionSelectionMethod::Assigned);
    // Leads from the English words back to their term, so it must be filled before the language
    // changes. Where several terms have the same English words, the last one stays.
    std::map<QString, QString> english;
    for (const QFileInfo& category : QDir(":/texts/English").entryInfoList()) {
        for (const QString& term : TermsOf(category.completeBaseName())) english[Translate(term)] = term;
    }
    const auto expectOneLanguage = [&] {
        loop.RunFor(1);
        std::vector<Words> all;
        FindWords(*scene.Window().contentItem(), QRectF({}, QSizeF(scene.Window().size())), all);
        for (const Words& words : all) {
            const auto text = english.find(words.Item->property("text").toString());
            // Words that are not a whole text of the table, such as names or numbers, tell nothing
            // about the language.
            if (text == english.end()) continue;
            // English words still on screen after the change are right only if the new language
            // has the same words for that term.
            EXPECT_EQ(text->first, Translate(text->second));
        }
    };
    const auto readAll = [&] {
        for (const Destination& place : Destinations()) {
            SCOPED_TRACE(place.Name);
            device.Go(place);
            expectOneLanguage();
        }
    };
    // Read in English first, so that pages already shown once have to follow the change.
    readAll();
    // This page stays open during the change, and so is checked without being opened again.
    program.Menu.Screen.Bring(program.Menu.Factions);
    expectOneLanguage();
    // It has names of its own even for the factions.
    program.Options.Options.chooseLanguage("Korean");
    expectOneLanguage();
    readAll();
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
            // Sent on every page, so that the words are also checked against a notice lying over
            // them.
            program.Foundation.Notices.notify(Translate("Notifications/NotificationNoInternet"));
            loop.RunFor(1);
            const QString name = QString("window-%1-%2").arg(size.width()).arg(entry.Sign);
            SavePicture(name);
            SCOPED_TRACE(name.toStdString());
            ExpectReadable(scene);
            ExpectRoomForFrames(scene);
        }
    }
}

TEST_F(ScreenTest, PagesAreWholeAgainAfterEscapeAndWhenTheWindowGrows) {
    Device device(loop);
    device.SignIn(0);
    MenuRoom& menu = device.program->Menu;
    // Switches between the phone's arrangement and that of the desktop without changing the
    // window's size.
    const auto arrange = [&](bool isPhone) {
        device.program->Foundation.Arrangement.ToggleDesktopView(!isPhone);
        loop.RunFor(1);
    };
    // Column names the button that opens a column on a phone, and Beside an item that must be
    // there once the page has room for everything.
    const struct {
        std::function<void()> Open;
        const char* Column;
        const char* Beside;
    } cases[]{{[&] { menu.Lobbies.Page.chooseTab(1); }, "ShowColumn", "RefreshLobbies"},
              {[&] {
                   menu.Lobbies.Page.chooseTab(2);
                   menu.Lobbies.NewLobby.open();
               },
               "LobbyPlayers", "Seat0"},
              {[&] { menu.Tournament.Init({}); }, "ShowColumn", "OpenToAll"}};
    menu.Screen.GoToTab(MenuTab::Lobbys);
    // The column is opened twice: Escape has to close it the first time, and the change to the
    // wide arrangement has to make the page whole the second time.
    for (const auto& [open, column, beside] : cases) {
        open();
        arrange(true);
        Click(column);
        EXPECT_TRUE(Find(column)->property("current").toBool());
        Press(Qt::Key_Escape);
        EXPECT_FALSE(Find(column)->property("current").toBool());
        Click(column);
        arrange(false);
        EXPECT_TRUE(scene.Find(beside)) << beside;
    }
    Click("Back");
    loop.RunFor(1);
    EXPECT_FALSE(scene.Find("OpenToAll")) << "there is no column to close first";
}

// Has no test base of its own, so that it can be joined to different screen fixtures.
class LanguageTest : public testing::WithParamInterface<std::string> {
protected:
    LanguageTest() { SpokenLanguage::Instance().Change(QString::fromStdString(GetParam())); }
};
// The names also become parts of test names, so they must be distinct and consist of letters,
// digits or underscores.
std::vector<std::string> AllLanguages() {
    std::vector<std::string> names;
    for (const Language& language : Languages()) names.push_back(language.Name.toStdString());
    return names;
}
std::string NameOfLanguage(const testing::TestParamInfo<std::string>& test) { return test.param; }

/// The name of a picture, with the language that can be read there.
QString Named(const QString& name) { return name + '-' + SpokenLanguage::Instance().Name(); }

// Bases are built in the order given, so the language is set before the screen is made.
class MenuInLanguages : public LanguageTest, public ScreenTest {};
INSTANTIATE_TEST_SUITE_P(In, MenuInLanguages, testing::ValuesIn(AllLanguages()), NameOfLanguage);

TEST_P(MenuInLanguages, CanBeReadOnPhonesAndLaptops) {
    for (const QSize& size : {QSize(667, 375), QSize(1280, 800), QSize(1366, 768)}) {
        scene.Window().resize(size);
        const bool isPhone = size.height() < 700;
        // Made anew for each size, after the window has changed, because the kind of device is
        // chosen when it is built.
        Device device(loop, isPhone);
        device.program->FinishPreparation();
        device.SignIn(0);
        const auto read = [&](const std::string& page) {
            const QString name = Named(QString("window-%1-%2").arg(size.width()).arg(page.c_str()).replace(' ', '-'));
            SavePicture(name);
            SCOPED_TRACE(name.toStdString());
            ExpectReadable(scene, isPhone ? 12 : 10.5);
        };
        std::vector<Destination> places = Destinations();
        // Forms that people fill in for themselves, added to the common list and read first.
        places.insert(places.begin(), {{"own avatar",
                                        [](Program& program) {
                                            program.Menu.Screen.GoToTab(MenuTab::Profile);
                                            program.Menu.People.AvatarEditor.open();
                                        }},
                                       {"own tournament",
                                        [](Program& program) {
                                            program.Menu.Tournament.Init({});
                                            program.Menu.Tournament.create();
                                        }},
                                       {"own lobby", [](Program& program) {
                                            program.Menu.Screen.GoToTab(MenuTab::Lobbys);
                                            program.Menu.Lobbies.Page.chooseTab(2);
                                            program.Menu.Lobbies.NewLobby.open();
                                        }}});
        for (const Destination& place : places) {
            device.Go(place);
            read(place.Name);
        }
        device.program->Menu.Screen.Bring(device.program->Menu.Factions);
        for (int faction = 0; faction < +Faction::COUNT; faction++) {
            device.program->Menu.Factions.selectFaction(faction);
            loop.RunFor(1);
            read("faction " + std::to_string(faction));
        }
    }
}

// Shows single rows without a Program, so the arrangement they depend on is made here.
TEST_P(MenuInLanguages, RunningGamesHaveRoomForFourPlayersOnPhones) {
    DesktopViewManager arrangement;
    scene.Window().resize(667, 375);
    GameRow row{.Title = Translate("Games/WaitingFor").arg("Bo"),
                .Clock = "30:05:07",
                .Detail = Translate("Games/Round").arg(4).arg(6),
                .Players = QList<ListedPlayer>(4, {.Name = "Bo", .Faction = 3, .Score = 112})};
    // The action decides what the row offers beside the players, so each one leaves the names
    // different room.
    for (const char* action : {"answer", "surrender", "claim", "putAway"}) {
        row.Action = action;
        // Owns the row and removes it at the end of each round. Otherwise the next one would lie
        // over it, and the words of both would be compared.
        const std::unique_ptr<QQuickItem> entry(
            &Show("Ulvar.Menu", "GameEntry", {{"game", QVariant::fromValue(row)}, {"width", 1014}}));
        SavePicture(Named(QString("phone-row-") + action));
        SCOPED_TRACE(action);
        ExpectReadable(scene);
    }
}

class GameInWindows : public GameRoomTest {
protected:
    GameInWindows() {
        // The bar gets the manager that belongs to this fixture, so notices sent through it appear
        // over the game. Members are built before this body runs, so it can be used here.
        scene.Add(
            {SceneLayer::Notices, "Ulvar.Foundation", "NotificationBar", {{"manager", QVariant::fromValue(&notices)}}});
        Open("round-4");
    }

    void ExpectReadableParts(const QSize& size) {
        scene.Window().resize(size);
        loop.RunFor(0.5);
        const QString name = Named(QString("window-%1-game").arg(size.width()));
        // Sent again for each picture below, so that a notice that has gone meanwhile is back when
        // the words are measured.
        notices.notify(Translate("Notifications/NotificationNoInternet"));
        SCOPED_TRACE(name.toStdString());
        Look(name);
        ExpectReadable(scene);
        EXPECT_TRUE(Find(room.Bar.Title()));
        // Where the words are too long for the bar, the last choice slides below the buttons beside it.
        EXPECT_LT(Find("Pass")->mapToScene({Find("Pass")->width(), 0}).x(), Find("Exchange")->mapToScene({}).x());
        // FindWords() leaves the log out, so this is what makes sure that it has any room at all.
        EXPECT_GT(Find("Log")->height(), 0);
        const std::pair<const char*, ports::GamePanel*> panels[] = {{"research", &room.Research},
                                                                    {"rounds", &room.Rounds},
                                                                    {"scores", &room.Scores},
                                                                    {"actions", &room.SharedActions},
                                                                    {"exchange", &room.Exchange}};
        for (const auto& [panel, manager] : panels) {
            SCOPED_TRACE(panel);
            manager->Show();
            notices.notify(Translate("Notifications/NotificationNoInternet"));
            loop.RunFor(0.5);
            Look(name + '-' + panel);
            ExpectReadable(scene);
            ExpectRoomForFrames(scene);
            // Hidden before the next one is shown, so that each panel is measured alone over the
            // board.
            manager->Hide();
            loop.RunFor(0.5);
        }
        room.Dialog.ShowMessage({.Title = Translate("Help/SelectRoundBoosterTitle"),
                                 .Text = Translate("Help/SelectRoundBooster"),
                                 .ToggleText = Translate("Help/HideHelp"),
                                 .DisplayOnly = true});
        Look(name + "-help");
        ExpectReadable(scene);
        room.Dialog.Confirm();
        loop.RunFor(0.5);
    }

    DesktopViewManager arrangement;
    NotificationsManager notices;
};

TEST_F(GameInWindows, CanBeReadInAll) {
    for (const QSize& size : WindowSizes) ExpectReadableParts(size);
}

// The language comes first here too, so the game that GameInWindows opens is drawn in it from the
// start.
class GameInLanguages : public LanguageTest, public GameInWindows {};
INSTANTIATE_TEST_SUITE_P(In, GameInLanguages, testing::ValuesIn(AllLanguages()), NameOfLanguage);

TEST_P(GameInLanguages, CanBeReadOnPhonesAndLaptops) {
    for (const QSize& size : {QSize(667, 375), QSize(1280, 800), QSize(1366, 768)}) ExpectReadableParts(size);
}

TEST_P(GameInLanguages, EveryFactionCanBeReadOnPhones) {
    for (const QSize& size : {QSize(640, 360), QSize(667, 375)}) {
        scene.Window().resize(size);
        // Stays open while the factions are gone through, so the page has to make room for each
        // new text in place.
        room.FactionChoice.Show();
        for (int faction = 0; faction < +Faction::COUNT; faction++) {
            room.FactionChoice.selectFaction(faction);
            loop.RunFor(0.5);
            const QString name = Named(QString("window-%1-faction-%2").arg(size.width()).arg(faction));
            SavePicture(name);
            SCOPED_TRACE(name.toStdString());
            ExpectReadable(scene);
        }
    }
}

TEST_F(GameRoomTest, TheDesktopsArrangementCanBeReadOnLaptops) {
    DesktopViewManager arrangement;
    // Chosen before the game opens, so that the wide arrangement is measured on a window that is
    // small for it.
    arrangement.ToggleDesktopView(true);
    scene.Window().resize(1366, 768);
    Open("round-4");
    int pictures = 0;
    // The null pointer stands for the board without a panel, which is read first.
    for (ports::GamePanel* panel :
         std::initializer_list<ports::GamePanel*>{nullptr, &room.Research, &room.Scores, &room.SharedActions}) {
        if (panel) panel->Show();
        loop.RunFor(0.5);
        Look(QString("laptop-game-%1").arg(++pictures));
        ExpectReadable(scene, 10.5);
        if (panel) panel->Hide();
    }
}

TEST_P(GameInLanguages, HelpOnPhonesLeavesInSightWhatPeopleHave) {
    scene.Window().resize(667, 375);
    const auto placeOf = [&](const QQuickItem* item) { return item->mapRectToScene(item->boundingRect()); };
    for (int type = 0; type < +InGameHelpType::COUNT; type++) {
        // The names of the texts are made from the names of the enum: "Help/" and the name for the
        // text, with "Title" behind it for the heading. A new type is covered as soon as the enum
        // has it.
        const QString help = "Help/" + QString::fromStdString(NameOf(InGameHelpType(type)));
        room.Dialog.ShowMessage({.Title = Translate(help + "Title"),
                                 .Text = Translate(help),
                                 .ToggleText = Translate("Help/HideHelp"),
                                 .DisplayOnly = true});
        // Drops the part before the slash, which could not stand in the name of a picture.
        Look(Named("phone-help-" + help.section('/', 1)));
        const QQuickItem* title = Find("dialogTitle");
        ASSERT_TRUE(title);
        constexpr double margin = 5;
        // The first strip must stay in sight completely, with a little space between it and the
        // heading.
        EXPECT_GE(placeOf(title).top(), placeOf(Find("Strip0")).bottom() + margin) << help.toStdString();
        EXPECT_LE(placeOf(Find("DialogArea")).right(), placeOf(Find("Strip0")).right()) << help.toStdString();
        const double edge = placeOf(Find("DialogArea")).top();
        for (const char* strip : {"Strip1", "Strip2", "Strip3"}) {
            const QRectF card = placeOf(Find(strip));
            // The upper edge of the dialog may leave a strip free or cover it whole, but not run
            // through it. A strip from 100 to 140 allows edges up to 101 and from 139 on.
            EXPECT_FALSE(card.top() + 1 < edge && edge < card.bottom() - 1) << help.toStdString() << " cuts " << strip;
        }
        room.Dialog.Confirm();
        loop.RunFor(0.5);
    }
}

}  // namespace
}  // namespace ulvar
