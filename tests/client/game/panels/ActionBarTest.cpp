/*
 * Shows the action bar by itself, bound to an ActionBarManager, and checks what its buttons do and
 * where they lie. A test fills the manager with actions, a selection or a planning offer, runs the
 * loop so that the view can follow, and then clicks or measures items found by name or text.
 * Callbacks leave a word in a shared string, which tells the test which of them ran. Tests that
 * switch the theme to compact set it back before they end.
 */
#include "client/game/GameRoom.h"
#include "tests/client/support/ScreenTest.h"

#include <QTest>

namespace ulvar {
namespace {

/// The bar alone, as large as on the game screen.
class ActionBarTest : public ScreenTest {
protected:
    ActionBarTest() {
        scene.SetReferenceResolution({1920, 1080});
        Show("Ulvar.Game", "ActionBar", {{"manager", QVariant::fromValue(&bar)}});
    }

    // Act keeps the bare pointer, not a copy of the characters, so the text has to outlive the
    // button. The string literals used here do.
    ports::ActionBar::Button Choice(const char* text, const char* sign, ResourceList price = {}) {
        return {.Text = text, .Act = [this, text] { done = text; }, .Sign = sign, .Price = std::move(price)};
    }

    // Looks through all descendants of the button. Items without a "truncated" property yield an
    // invalid value, which counts as false, so only visible labels that really elide their text
    // fail. The message prints the width a label has beside the width it wants.
    void ExpectWholeWords(const char* button) {
        for (const QQuickItem* label : Find(button)->findChildren<QQuickItem*>()) {
            EXPECT_FALSE(label->isVisible() && label->property("truncated").toBool())
                << label->property("text").toString().toStdString() << ' ' << label->width() << ' '
                << label->implicitWidth();
        }
    }

    ActionBarManager bar;
    // Holds the word of the callback that ran last; it stays until another one overwrites it or a
    // test clears it.
    std::string done;
};

TEST_F(ActionBarTest, HoldsTheChoicesOfAQuestion) {
    bar.SetCallToAction("Your turn", false);
    for (const auto& [text, sign] : {std::pair{"Mine", "build"}, {"Upgrade", "upgrade"}, {"Research", "research"}}) {
        bar.AddAction(Choice(text, sign));
    }
    ports::ActionBar::Button exchange = Choice("Exchange", "exchange");
    exchange.Aside = true;
    bar.AddAction(exchange);
    loop.RunFor(0.2);
    SavePicture("bar-question");
    Click("Research");
    EXPECT_EQ(done, "Research");
    Click("Exchange");
    EXPECT_EQ(done, "Exchange");
}

TEST_F(ActionBarTest, CommitsWhatHasBeenChosenOrDropsIt) {
    bar.SetCallToAction("Your turn", false);
    bar.AddAction(Choice("Mine", "build"));
    const ports::ActionBar::Selection lab{
        .Title = "Research lab",
        .Text = "Gives <knowledge> 1 every round.",
        .Commit = Choice("Build", "check", {{Resource::Credits, 5}, {Resource::Ore, 3}}),
        .Cancel = [this] { done = "dropped"; }};
    bar.Select(this, lab);
    loop.RunFor(0.2);
    SavePicture("bar-selection");
    Click("Cancel");
    EXPECT_EQ(done, "dropped");

    // Cancelling has ended the first selection, so the same one is offered again to try the other
    // way out.
    bar.Select(this, lab);
    loop.RunFor(0.2);
    Click("Confirm");
    EXPECT_EQ(done, "Build");
    loop.RunFor(0.2);
    // Mine was added before either selection and is not added again, so it must have outlasted
    // both.
    Click("Mine");
    EXPECT_EQ(done, "Mine") << "the question is still open";
}

TEST_F(ActionBarTest, APressCountsWhateverComesAndGoesBesideIt) {
    bar.SetCallToAction("Juno is playing", true);
    ports::ActionBar::Button exchange = Choice("Exchange", "exchange");
    exchange.Aside = true;
    // The first pass presses with Plan alone and lets Exchange appear before the release; the
    // second starts with Exchange and takes it away. So the row changes in both directions under a
    // held button.
    for (const bool comes : {true, false}) {
        bar.ClearActions();
        if (!comes) bar.AddAction(exchange);
        bar.OfferPlanning("Stop planning", [this] { done = "stopped"; });
        loop.RunFor(1);
        const QPoint place = Middle("Plan");
        QTest::mousePress(&scene.Window(), Qt::LeftButton, {}, place);
        // The offer is replaced while the mouse is down. The release goes to the old point and
        // must run the new callback, "back", not the one that was there at the press.
        bar.ClearActions();
        if (comes) bar.AddAction(exchange);
        bar.OfferPlanning("Back to the game", [this] { done = "back"; });
        loop.RunFor(0.1);
        // Emptied just before the release, so that a callback run by the press or the rebuilding
        // cannot pass for its result.
        done.clear();
        Release(place);
        EXPECT_EQ(done, "back") << (comes ? "one more" : "one less");
    }
}

TEST_F(ActionBarTest, APressMeansTheButtonThatPeopleSee) {
    struct : ports::MainGameScreenManager {
        bool CanUndo() const override { return canUndo; }
        bool canUndo = false;
    } screen;
    bar.SetCallToAction("Juno is playing", true);
    bar.OfferPlanning("Stop planning", [this] { done = "stopped"; });
    loop.RunFor(1);
    // It comes before the other one, and nobody has seen it yet.
    screen.canUndo = true;
    // The loop is not run between the change of canUndo and this click, so the press aims at the
    // bar as it was last shown. Were the click to land on the newcomer, "stopped" would not be
    // written.
    Click("Plan");
    EXPECT_EQ(done, "stopped");
}

TEST_F(ActionBarTest, NobodyWhoEndsTheTurnTakesItBack) {
    struct : ports::MainGameScreenManager {
        bool CanUndo() const override { return true; }
    } screen;
    for (const bool compact : {false, true}) {
        scene.Theme().setProperty("compact", compact);
        scene.SetReferenceResolution(compact ? QSize(1280, 720) : QSize(1920, 1080));
        // Small windows have larger letters.
        if (compact) scene.Window().resize(844, 390);
        // Lets the layout settle before measuring, then gives the centres of both buttons, so one
        // comparison covers the two.
        const auto places = [this] {
            loop.RunFor(1);
            SavePicture("bar-of-turn");
            return std::pair{Middle("Undo"), Middle("EndTurn")};
        };
        // The second pass would otherwise begin with the twelve actions left by the first, and
        // "alone" would not be measured alone.
        bar.ClearActions();
        const auto alone = places();
        ExpectWholeWords("Undo turn");
        for (int i = 1; i <= 12; i++) bar.AddAction(Choice("Power tokens", ""));
        EXPECT_EQ(places(), alone) << "with a long row beside them";
    }
    scene.Theme().setProperty("compact", false);
}

TEST_F(ActionBarTest, AButtonDoesWhatItSays) {
    // Carries the name that a selection's own cancel button has, though no selection is open. The
    // click must therefore reach this button's Act.
    ports::ActionBar::Button back = Choice("Back to the turn", "close");
    back.Name = "Cancel";
    back.Aside = true;
    bar.AddAction(back);
    loop.RunFor(0.2);
    Click("Cancel");
    EXPECT_EQ(done, "Back to the turn") << "nothing was chosen that the bar itself could drop";
}

TEST_F(ActionBarTest, LongNamesAreNotCutOff) {
    bar.Select(this, {.Title = "Rezide Revedu", .Commit = Choice("Play Rezide Revedu", "check"), .Cancel = [] {}});
    loop.RunFor(0.2);
    SavePicture("bar-long-name");
    ExpectWholeWords("Confirm");
}

TEST_F(ActionBarTest, EachOfThreeLongWaysToPayIsInSight) {
    using enum Resource;
    // A price of five resources plus burning makes each way wide, which is what strains the row
    // when three stand side by side.
    ports::ActionBar::Button way =
        Choice("", "", {{Credits, 16}, {Ore, 4}, {Knowledge, 2}, {QIC, 1}, {PowerAmount, 7}});
    way.Burns = 3;
    ports::ActionBar::Selection payment{.Title = "Academy: choose how to pay", .Commit = way, .Cancel = [] {}};
    // Commit is already a copy of the way, so this label does not spread to the choices pushed
    // below, which keep their empty text.
    payment.Commit.Text = "Build";
    for (const char* name : {"Way0", "Way1", "Way2"}) {
        payment.Choices.push_back(way);
        payment.Choices.back().Name = name;
    }
    payment.Choices[1].Current = true;
    bar.Select(this, payment);
    loop.RunFor(0.2);
    SavePicture("bar-three-ways");
    const QQuickItem& last = *Find("Way2");
    // Compares the right edge of the last way with the left edge of Cancel, both in scene
    // coordinates. If Cancel begins at 1500, Way2 may end at 1500 but not at 1501.
    EXPECT_LE(last.mapToScene({last.width(), 0}).x(), Find("Cancel")->mapToScene({}).x());
}

TEST_F(ActionBarTest, NothingMovesWhenPeopleChooseAWayToPay) {
    struct : ports::MainGameScreenManager {
        bool CanUndo() const override { return true; }
    } screen;
    using enum Resource;
    const ports::ActionBar::Button ways[]{Choice("", "", {{Credits, 2}}),
                                          Choice("", "", {{Credits, 16}, {Ore, 4}, {QIC, 1}}),
                                          Choice("", "", {{Ore, 3}})};
    for (const bool compact : {false, true}) {
        scene.Theme().setProperty("compact", compact);
        scene.SetReferenceResolution(compact ? QSize(1280, 720) : QSize(1920, 1080));
        std::vector<QPoint> before;
        // The pass with -1 has nothing chosen: Commit gets no price and no way is Current. Passes
        // 0 to 2 choose each way in turn, with prices of one, three and one resource, so the
        // confirm button's content changes in width.
        for (int chosen = -1; chosen < 3; chosen++) {
            ports::ActionBar::Selection payment{.Title = "Mine: choose how to pay", .Pays = true, .Cancel = [] {}};
            if (chosen >= 0) payment.Commit = ways[chosen];
            payment.Commit.Text = "Build";
            for (int i = 0; i < 3; i++) {
                payment.Choices.push_back(ways[i]);
                payment.Choices.back().Name = QString("Way%1").arg(i);
                payment.Choices.back().Current = i == chosen;
            }
            bar.Select(this, payment);
            loop.RunFor(0.2);
            SavePicture(QString("bar-way-%1%2").arg(chosen).arg(compact ? "-compact" : ""));
            std::vector<QPoint> places;
            for (const char* button : {"Way0", "Way1", "Way2", "Undo", "Cancel", "Confirm"}) {
                places.push_back(Middle(button));
            }
            // The pass without a choice sets the measure, so its own comparison holds trivially;
            // the three after it do the testing. Each theme starts with a fresh measure, since its
            // layout differs.
            if (chosen < 0) before = places;
            EXPECT_EQ(places, before) << chosen;
        }
    }
    scene.Theme().setProperty("compact", false);
}

TEST_F(ActionBarTest, OnPhonesAWholeTurnHasItsPlaceWhilePeoplePlan) {
    scene.Theme().setProperty("compact", true);
    scene.SetReferenceResolution({1280, 720});
    const char* const words[] = {"Mine",          "Upgrade",    "Research", "Federation",
                                 "Vessa project", "Power, QIC", "Special",  "Pass"};
    for (const char* word : words) bar.AddAction(Choice(word, "star"));
    ports::ActionBar::Button exchange = Choice("Exchange", "exchange");
    exchange.Aside = true;
    bar.AddAction(exchange);
    bar.OfferPlanning("Stop planning", [] {});
    loop.RunFor(0.2);
    SavePicture("bar-planning");
    for (const char* word : words) ExpectWholeWords(word);
    ExpectWholeWords("Stop planning");
    // Part buttons lead through a row that is too long, as Part2 does in the last test. Their
    // absence shows that all the choices fit at once.
    EXPECT_FALSE(scene.Find("Part0")) << "nothing has to be pushed aside";
    scene.Theme().setProperty("compact", false);
}

TEST_F(ActionBarTest, BidsForFourFactionsAreInSight) {
    bar.SetCallToAction("Bid for your faction", false);
    bar.AddAction(Choice("Send bids", "check"));
    for (const char* faction : {"Rezide Revedu", "Vazerod", "Derarid", "Vavirud"}) bar.AddCounter(faction, 0, 99);
    loop.RunFor(0.2);
    SavePicture("bar-bids");
    EXPECT_FALSE(scene.Find("Part0")) << "nothing has to be pushed aside";
}

TEST_F(ActionBarTest, MoreChoicesThanThereIsRoomForCanBeReached) {
    for (int i = 1; i <= 20; i++) bar.AddAction(Choice("Power tokens", "power-token"));
    bar.AddAction(Choice("The last one", "star"));
    loop.RunFor(0.2);
    SavePicture("bar-many");
    // Taken once, before the row moves: the left edge of Undo is the border that choices must stay
    // left of to be in sight.
    const int edge = Find("Undo")->mapToScene({}).toPoint().x();
    EXPECT_GT(Middle("The last one").x(), edge);
    // Being beyond the edge does not make a label invisible to Qt, so this still checks the text
    // before the row is moved.
    ExpectWholeWords("The last one");
    Click("Part2");
    loop.RunFor(0.5);
    SavePicture("bar-many-last");
    // The same choice that lay right of the edge must now have its centre left of it, once the row
    // has had time to move.
    EXPECT_LT(Middle("The last one").x(), edge);
}

}  // namespace
}  // namespace ulvar
