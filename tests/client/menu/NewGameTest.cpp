/*
 * Covers what comes before a game: who sits where and with which faction, how the stored settings
 * turn into the data of a new game, and how the intro gives way to the menu. Seats and settings
 * are condensed into short texts, so that each step compares the whole state and also notices side
 * effects. The intro is tested against the clock of the loop, with checks just before and after
 * the moment at which it should be ready.
 */
#include "client/menu/newgame/GameSettings.h"
#include "client/menu/newgame/SeatPlan.h"
#include "client/menu/start/IntroManager.h"
#include "client/ports/online/Diagnostics.h"
#include "tests/client/support/ClientTest.h"

namespace ulvar {
namespace {

// Writes each seat as its sitter's name and the first two letters of the faction, "-" for a free
// seat, and "!" after a clash. "MeRe - - " is a table of three with one person.
std::string SeatsOf(const SeatPlan& plan) {
    std::string seats;
    for (int seat = 0; seat < static_cast<int>(plan.Seats.size()); seat++) {
        const Candidate* sitter = plan.SitterOn(seat);
        seats += sitter ? sitter->Name.toStdString() + NameOf(plan.Seats[seat].Faction).substr(0, 2) : "-";
        seats += plan.HasClash(seat) ? "! " : " ";
    }
    return seats;
}

TEST(SeatPlan, PeopleSitOnceAndComputersEverywhere) {
    using enum Candidate::Role;
    SeatPlan plan(3, {{.Is = Own, .Name = "Me"}, {.Is = Friend, .Name = "Bo"}, {.Is = Computer, .Name = "Pip"}});
    // Sits down where the plan suggests. A negative place means that there is none, and then
    // nothing changes.
    const auto send = [&](int candidate) {
        const int seat = plan.PlaceFor(candidate);
        if (seat >= 0) plan.Sit(candidate, seat);
        return SeatsOf(plan);
    };
    EXPECT_EQ(send(0), "MeRe - - ");
    EXPECT_EQ(send(2), "MeRe PipRe - ");
    EXPECT_EQ(send(2), "MeRe PipRe PipVa ");
    EXPECT_EQ(send(2), "MeRe PipRe PipVa ") << "the table is full";
    EXPECT_EQ(send(1), "MeRe BoRe PipVa ") << "a friend takes a computer's seat";
    // Pip still has seat 2 and yet waits, because a computer can be seated again. The two people
    // wait no longer.
    EXPECT_EQ(plan.Waiting(), std::vector{2});

    // Pip goes from seat 2 to seat 0. Whoever sat there gets up and waits again, and seat 2
    // becomes free.
    plan.Move(2, 0);
    EXPECT_EQ(plan.Waiting(), (std::vector{0, 2}));
    plan.Seats[0].Faction = Faction::RezideRevedu;
    plan.Seats[1].Faction = Faction::Rurud;
    EXPECT_EQ(SeatsOf(plan), "PipRe! BoRu! - ");
    // A clash needs two sitters, so it ends for Pip when Bo gets up, though the factions of the
    // seats stay.
    plan.GetUp(1);
    EXPECT_EQ(SeatsOf(plan), "PipRe - - ");
}

TEST_F(ClientTest, TheSetUpForBeginnersDecidesOtherSettings) {
    GameSettings settings;
    // Five digits for the optional rules, then the number of sectors, then whether factions are
    // assigned.
    const auto read = [] {
        const UlvarAdditionalData data = GameSettings::Read({Faction::Dizav});
        std::string text;
        for (const bool rule : *data.OptionalRules) text += rule ? '1' : '0';
        return text + ' ' + std::to_string(data.NumSectors) + (data.Factions ? " assigned" : "");
    };
    EXPECT_EQ(read(), "10000 10");
    settings.change("FirstGameSetup", 0);
    settings.change("FactionAuction", 1);
    settings.change("NumberOfSectors", 0);
    settings.change("FactionSelectionMethod", 2);
    // The first digit is off without the beginners' set-up, and the last one is on for the
    // auction. Choice 0 stands for 8 sectors.
    EXPECT_EQ(read(), "00001 8 assigned");
    settings.change("FirstGameSetup", 1);
    EXPECT_EQ(read(), "10000 10 assigned");
    // Whatever another version has left there, or somebody has chosen for lobbies.
    settings.change("NumberOfSectors", 70);
    settings.change("FactionSelectionMethod", 3);
    EXPECT_EQ(read(), "10000 10 assigned");
    for (const char* other : {"NumberOfSectors", "FactionAuction", "LastPlayerRotatesTiles"})
        settings.change(other, other != std::string("NumberOfSectors"));
    EXPECT_EQ(read(), "10000 10 assigned");
    EXPECT_FALSE(GameSettings::AreFactionsAssigned()) << "nobody would get them";
    EXPECT_EQ(settings.Rows()[5].Value, 0);
    EXPECT_EQ(Prefs().GetInt("FactionAuction", 0), 1) << "lobbies keep it while people only look";
    settings.change("FirstGameSetup", 0);
    // Switching off the beginners' set-up keeps the 10 sectors and the missing auction that were
    // on show, although 8 sectors and an auction had been chosen underneath.
    EXPECT_EQ(read(), "00000 10 assigned") << "what they saw stays";

    // The same text is the same game, everywhere and always.
    settings.changeText("Seed", "abc");
    // The number is fixed on purpose: another way to compute it would give people other games for
    // the same text.
    EXPECT_EQ(GameSettings::TakeSeed(), 440920331);
    EXPECT_FALSE(GameSettings::TakeSeed()) << "it counts once";
    // Applies from here to the end of the test. A fixed seed outweighs the text that people have
    // typed.
    const struct : ports::DebugViewManager {
        std::optional<int> FixedSeed() const override { return 7; }
    } developer;
    settings.changeText("Seed", "abc");
    EXPECT_FALSE(GameSettings::TakeSeed());
    EXPECT_EQ(GameSettings::Read({}).RandomSeed, 7);
}

class IntroTest : public ClientTest {
protected:
    struct Menu : ports::MenuScreenManager {
        void PreLoaded() override { isPreLoaded = true; }
        // Counts as loaded only if PreLoaded came first and the menu is asked to go to its play
        // page.
        void FullyLoaded(bool goToPlay) override { isLoaded = isPreLoaded && goToPlay; }
        bool isPreLoaded = false;
        bool isLoaded = false;
    } menu;
    IntroManager intro;
};

TEST_F(IntroTest, WaitsForPeopleAtItsEnd) {
    intro.Start();
    loop.RunFor(3.2);
    EXPECT_FALSE(intro.IsReady());
    loop.RunFor(10);
    EXPECT_TRUE(intro.IsReady());
    intro.click();
    loop.RunFor(0.3);
    EXPECT_TRUE(menu.isLoaded);
}

TEST_F(IntroTest, AClickEndsAStepAndAKeyEverything) {
    intro.Start();
    // Both rests are left out, the fades are not.
    intro.click();
    loop.RunFor(1.2);
    EXPECT_FALSE(intro.IsReady());
    loop.RunFor(0.2);
    // Ready after more than 1.2 and at most 1.4 seconds, which is what the fades alone take.
    EXPECT_TRUE(intro.IsReady());

    IntroManager another;
    bool isOpened = false;
    another.SetAfterStart([&] { isOpened = true; });
    another.Start();
    loop.RunFor(0.5);
    another.SkipAll();
    loop.RunFor(0.3);
    EXPECT_TRUE(isOpened);
    // A callback for the end takes the place of loading the menu.
    EXPECT_FALSE(menu.isLoaded);
}

}  // namespace
}  // namespace ulvar
