#include "client/game/GameRoom.h"
#include "tests/client/support/ScreenTest.h"

namespace ulvar {
namespace {

/// The bar alone, as large as on the game screen.
class ActionBarTest : public ScreenTest {
protected:
    ActionBarTest() {
        scene.SetReferenceResolution({1920, 1080});
        Show("Ulvar.Game", "ActionBar", {{"manager", QVariant::fromValue(&bar)}});
    }

    ports::ActionBar::Choice Choice(const char* text, const char* sign, ResourceList price = {}) {
        return {.Text = text, .Act = [this, text] { done = text; }, .Sign = sign, .Price = std::move(price)};
    }

    ActionBarManager bar;
    std::string done;
};

TEST_F(ActionBarTest, HoldsTheChoicesOfAQuestion) {
    bar.SetCallToAction("Your turn", false);
    for (const auto& [text, sign] : {std::pair{"Mine", "build"}, {"Upgrade", "upgrade"}, {"Research", "research"}}) {
        bar.AddAction(Choice(text, sign));
    }
    ports::ActionBar::Choice exchange = Choice("Exchange", "exchange");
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

    bar.Select(this, lab);
    loop.RunFor(0.2);
    Click("Confirm");
    EXPECT_EQ(done, "Build");
    loop.RunFor(0.2);
    Click("Mine");
    EXPECT_EQ(done, "Mine") << "the question is still open";
}

TEST_F(ActionBarTest, AButtonDoesWhatItSays) {
    ports::ActionBar::Choice back = Choice("Back to the turn", "close");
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
    for (const QQuickItem* label : Find("Confirm")->findChildren<QQuickItem*>())
        EXPECT_FALSE(label->property("truncated").toBool());
}

}  // namespace
}  // namespace ulvar
