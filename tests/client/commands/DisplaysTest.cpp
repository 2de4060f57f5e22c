#include "client/commands/core/EngineCommands.h"
#include "client/core/Texts.h"
#include "client/ports/board/Board.h"
#include "client/ports/foundation/Media.h"
#include "client/ports/foundation/Widgets.h"
#include "client/ports/game/Actions.h"
#include "client/ports/game/End.h"
#include "client/ports/game/Players.h"
#include "client/ports/game/Screen.h"
#include "client/ports/menu/Profile.h"
#include "client/ports/tutorial/Tutorial.h"
#include "rules/board/MapController.h"
#include "tests/client/support/GameTest.h"
#include "tests/support/FirstTurn.h"
#include "tests/support/NewGames.h"

namespace ulvar {
namespace {

/// The first turn of a game of two, on a screen whose animations take as long as on a real one.
class DisplaysTest : public GameTest {
protected:
    // The delay runs on the frame loop's clock, so the promise can only end while a test lets the
    // loop run.
    static Promise<> After(double seconds) {
        Deferred<> end;
        FrameLoop::Instance().After(seconds, nullptr, [end] { end.Resolve(); });
        return end;
    }

    struct Board : ports::MapViewController {
        // The comma operator counts the piece at the start of the animation and then returns its
        // 1.5 seconds.
        Promise<> AnimatePlaceStructure(Coordinate, Structure) override { return structures++, After(1.5); }
        Promise<> AnimatePlaceSatellite(Coordinate location, int) override {
            satellites.push_back(location);
            // The duration is the length of the list: 1 second for the first satellite, 2 for the
            // second. That tells waiting for the first apart from waiting for both.
            return After(static_cast<double>(satellites.size()));
        }
        int structures = 0;
        std::vector<Coordinate> satellites;
    };
    struct Screen : ports::MainGameScreenManager {
        Board& Map() override { return board; }
        Board board;
    };
    struct CloseUp : ports::PlanetDetailPanelManager {
        bool Shown() const override { return shown; }
        void Hide() override { shown = false; }
        int HexId() const override { return hexId; }
        Promise<> AnimateBuildStructure(Structure) override { return After(1.75); }
        Promise<> AnimateBuildSatellite(int) override { return satellites++, Resolved(); }
        bool shown = false;
        int hexId = -1;
        int satellites = 0;
    };
    /// Counts like the strips of the game screen.
    struct Strip : ports::PlayerInfoController {
        Promise<> AnimateResources(const ResourceList&, const PowerMoves& moves, bool gain) override {
            // Moving power from the second to the third bowl has to be reported as a gain, even
            // when it is part of a burn.
            EXPECT_TRUE(gain || moves.Bowl2To3 == 0);
            // These three lines only shift tokens, so the sum of the bowls stays the same.
            // Charging 2 and then 1 turns 5, 5, 5 into 5 - 2 = 3, 5 + 2 - 1 = 6 and 5 + 1 = 6.
            bowls[0] += moves.Bowl3To1 - moves.Bowl1To2;
            bowls[1] += moves.Bowl1To2 - moves.Bowl2To3;
            bowls[2] += moves.Bowl2To3 - moves.Bowl3To1;
            // A move that starts where the brainstone doesn't lie is ignored, so a wrong start
            // shows up as a brainstone that hasn't moved.
            if (moves.OldBrainstoneLocation == brainstone) brainstone = moves.NewBrainstoneLocation;
            return After(0.5);
        }
        Promise<> AnimateMovePower(Resource from, Resource to, int amount) override {
            if (from == Resource::Power2) bowls[1] -= amount;
            if (to == Resource::PowerVessa) vessa += amount;
            return Resolved();
        }
        int Brainstone() const override { return brainstone; }
        std::array<int, 3> bowls{5, 5, 5};
        int vessa = 0;
        // Bowls are counted from 0 here, so the brainstone begins in the third one.
        int brainstone = 2;
    };
    struct Strips : ports::PlayerInfoManager {
        // An empty id has no strip, which lets a test report an event that belongs to nobody.
        Strip* FindPlayerInfo(const Guid& playerId) override { return playerId.IsEmpty() ? nullptr : &strip; }
        void ShowMaxResources(const Guid&, Resource) override { isLimitNamed = true; }
        Strip strip;
        bool isLimitNamed = false;
    };

    DisplaysTest() {
        QObject::connect(&dispatcher, &Dispatcher::commandFailed, [this] { failures++; });
        Open({Faction::Revorov, Faction::Zivav});
    }
    void Open(std::vector<Faction> factions) { game = &Show(std::move(FirstTurn(std::move(factions)).game), me, true); }

    // The result is dereferenced without a check, so the map has to contain a hex that meets the
    // condition.
    int HexWith(const std::function<bool(const Hex&)>& wanted) const {
        return std::ranges::find_if(game->Map.Hexes, wanted)->Id;
    }

    const Guid me = SeatId(0);
    const Guid opponent = SeatId(1);
    const Coordinate somewhere{5, 6};
    Game* game = nullptr;
    int failures = 0;
    Screen screen;
    CloseUp closeUp;
    Strips strips;
};

TEST_F(DisplaysTest, TheNextEventWaitsForTheBoard) {
    port.DisplayBuildMine(opponent, somewhere);
    port.DisplayUpgradeToAcademy(me, somewhere, false);
    port.DisplayFlipFederation(me, 0);
    // 1.4 seconds fall short of the first structure's 1.5, and 1.6 go past them. At 3.1 seconds
    // the second one has ended as well, and the flipped federation has passed.
    loop.RunFor(1.4);
    EXPECT_EQ(screen.board.structures, 1);
    loop.RunFor(0.2);
    EXPECT_EQ(screen.board.structures, 2);
    loop.RunFor(1.5);
    EXPECT_TRUE(dispatcher.AreQueuesEmpty());
}

TEST_F(DisplaysTest, TheCloseUpOfAHexGoesWhenItCoversTheBoard) {
    struct View : ports::DesktopViewManager {
        bool DesktopViewEnabled() const override { return isDesktop; }
        bool isDesktop = false;
    } view;
    struct {
        const char* what;
        bool isDesktop;
        bool movesOn;
        bool stays;
    } const cases[] = {
        {"phone", false, false, false},
        {"desktop", true, false, true},
        {"the player looks at another hex meanwhile", false, true, true},
    };
    for (const auto& [what, isDesktop, movesOn, stays] : cases) {
        SCOPED_TRACE(what);
        view.isDesktop = isDesktop;
        closeUp.shown = true;
        closeUp.hexId = MapController::GetHexId(somewhere);
        port.DisplayBuildMine(me, somewhere);
        // The close-up's own animation ends after 1.75 seconds, but the panel stays for a moment
        // longer. If it goes at all, it goes between 2.2 and 2.4 seconds.
        loop.RunFor(2.2);
        EXPECT_TRUE(closeUp.shown);
        // The panel now shows a hex where nothing was built, so the hiding that is already due has
        // to leave it alone.
        if (movesOn) closeUp.hexId++;
        loop.RunFor(0.2);
        EXPECT_EQ(closeUp.shown, stays);
    }
}

TEST_F(DisplaysTest, SatellitesStandInEmptySpace) {
    Open({Faction::Rurud, Faction::Zivav});
    // The seat is looked up in the game instead of being concluded from the order of the factions
    // passed to Open.
    const Guid rurud = game->Players[me].Faction == Faction::Rurud ? me : opponent;
    const Guid other = rurud == me ? opponent : me;
    const int planet = HexWith([](const Hex& hex) { return hex.Planet != PlanetType::None; });
    const int empty = HexWith([](const Hex& hex) { return hex.InPlay && hex.Planet == PlanetType::None; });
    const int station =
        HexWith([&](const Hex& hex) { return hex.InPlay && hex.Planet == PlanetType::None && hex.Id > empty; });
    game->Map.Hexes[station].HasSpaceStation = true;
    // The list keeps the order of the ids: 0 is the planet, 1 the empty hex and 2 the one with the
    // space station.
    const std::vector<Coordinate> federation = MapController::GetCoordinateList(std::array{planet, empty, station});

    closeUp.shown = true;
    closeUp.hexId = station;

    port.DisplayFormFederation(rurud, federation);
    loop.RunFrame();
    // The planet gets no satellite, and for Rurud the hex with the station gets none either. The
    // close-up shows that very hex, so it counts none.
    EXPECT_EQ(screen.board.satellites, std::vector{federation[1]});
    EXPECT_EQ(closeUp.satellites, 0);

    // Clearing the list also resets the durations, which follow from its length.
    screen.board.satellites.clear();
    loop.RunFor(1.1);
    port.DisplayFormFederation(other, federation);
    port.DisplayBuildMine(me, somewhere);
    loop.RunFrame();
    // For the other faction the station changes nothing: its hex gets a satellite too, on the
    // board and in the close-up.
    EXPECT_EQ(screen.board.satellites, (std::vector{federation[1], federation[2]}));
    EXPECT_EQ(closeUp.satellites, 1);
    loop.RunFor(1.1);
    EXPECT_EQ(screen.board.structures, 1) << "the first satellite is enough to go on";

    EXPECT_EQ(failures, 0);
    loop.RunFor(2);
    // This place is not on the map, so the command fails, and the fixture's counter goes from 0 to
    // 1.
    port.DisplayFormFederation(me, {{-1, 40}});
    loop.RunFrame();
    EXPECT_EQ(failures, 1);
}

TEST_F(DisplaysTest, PowerAndTheBrainstoneMoveBetweenTheBowls) {
    struct {
        const char* what;
        std::function<void()> report;
        // What 5, 5, 5 turns into. Spending 3 tokens moves them from the third bowl to the first,
        // which gives 8, 5, 2. Burning 2 takes 4 out of the second bowl, 2 of them into the third
        // and 2 out of the bowls, which gives 5, 1, 7.
        std::array<int, 3> bowls;
        // The 2 tokens that leave the bowls in a burn arrive here if the report says so; otherwise
        // they are gone.
        int vessa;
        int brainstone;
    } const cases[] = {
        {"charged",
         [&] { port.DisplayGainResource(me, {}, 2, 1, Player::NoBrainstone, Player::NoBrainstone); },
         {3, 6, 6},
         0,
         2},
        {"spent", [&] { port.DisplaySpendPower(me, 4, 3); }, {8, 5, 2}, 0, 2},
        {"burned", [&] { port.DisplayBurnPower(me, 2, false); }, {5, 1, 7}, 0, 2},
        {"burned to the Vessa area", [&] { port.DisplayBurnPower(me, 2, true); }, {5, 1, 7}, 2, 2},
        {"burned with the brainstone",
         [&] {
             // From the second bowl the brainstone moves up in place of one of the 2 tokens. So 2
             // + 1 tokens leave that bowl and only 1 reaches the third, which gives 5, 2, 6.
             strips.strip.brainstone = 1;
             port.DisplayBurnPower(me, 2, false);
         },
         {5, 2, 6},
         0,
         2},
        {"brainstone spent", [&] { port.DisplaySpendBrainstone(me); }, {5, 5, 5}, 0, 0},
        {"and burned",
         [&] {
             port.DisplaySpendBrainstone(me);
             port.DisplayBurnBrainstone(me);
         },
         {5, 5, 5},
         0,
         Player::NoBrainstone},
    };
    for (const auto& [what, report, bowls, vessa, brainstone] : cases) {
        SCOPED_TRACE(what);
        // Has to come before the report, since one of the cases moves the brainstone before it
        // burns.
        strips.strip = {};
        report();
        // Leaves room for two animations of half a second, as the last case queues two commands.
        loop.RunFor(1.1);
        EXPECT_EQ(strips.strip.bowls, bowls);
        EXPECT_EQ(strips.strip.vessa, vessa);
        EXPECT_EQ(strips.strip.brainstone, brainstone);
    }
}

TEST_F(DisplaysTest, AnEventOfNobodyIsPassedOver) {
    // The first event finds no strip and fails. The failure must not keep the second one from
    // being shown.
    port.DisplayLosingExcessResources(Guid::Empty, {Resource::Ore, 2});
    port.DisplayLosingExcessResources(me, {Resource::Ore, 2});
    loop.RunFrame();
    EXPECT_EQ(failures, 1);
    EXPECT_TRUE(strips.isLimitNamed);
}

TEST_F(DisplaysTest, TheTutorialHoldsTheRoundBack) {
    struct Tutorial : ports::TutorialManager {
        Promise<> WaitForIncomePhaseBlock() override { return block; }
        Deferred<> block;
    } tutorial;
    struct Overlays : ports::UlvarOverlaysManager {
        Promise<> AnimateNewRound(int index) override { return shown = index, After(1); }
        int shown = -1;
    } overlays;
    struct Prompt : ports::CallToActionManager {
        void SetCallToAction(const QString& text, bool) override { shown = text; }
        QString shown;
    } prompt;
    port.DisplayRoundStart(3);
    port.DisplayBuildMine(me, somewhere);
    // The block stays open for these 5 seconds, so neither the round nor the mine queued behind it
    // may appear.
    loop.RunFor(5);
    EXPECT_EQ(overlays.shown, -1);
    tutorial.block.Resolve();
    // No frame has run since Resolve; the waiting command goes on from inside that call.
    EXPECT_EQ(overlays.shown, 3);
    EXPECT_EQ(prompt.shown, Translate("CallToAction/Income")) << "nobody thinks any more";
    // The overlay takes 1 second and the mine waits for it: nothing after 0.9 seconds, one
    // structure after 1.1.
    loop.RunFor(0.9);
    EXPECT_EQ(screen.board.structures, 0);
    loop.RunFor(0.2);
    EXPECT_EQ(screen.board.structures, 1);
}

TEST_F(DisplaysTest, TheWinnersMusicEndsTheGame) {
    struct Sounds : ports::SoundManager {
        void StartPlayingGameMusic(const QString& name, const QString& next, bool) override {
            played += name.toStdString() + ", " + next.toStdString() + "; ";
        }
        std::string played;
    } sounds;
    struct Scores : ports::ScoringBoardPanelManager {
        void SetScoreOrder(const std::vector<Guid>& bestFirst) override { order = bestFirst; }
        bool Show() override { return isShown = true; }
        std::vector<Guid> order;
        bool isShown = false;
    } scores;
    struct Rewards : ports::RewardsManager {
        void ProcessGame(const GamePtr& finished, bool) override { game = finished.get(); }
        Game* game = nullptr;
    } rewards;

    port.DisplayChallengeResult(ChallengeType::WaterWorld, true);
    loop.RunFrame();
    EXPECT_FALSE(scores.isShown);

    // In the first victory the winner has a faction and the user lacks a home planet; in the
    // second it is the other way round. The winner's faction gives the first piece and the user's
    // planet the next one, and ThemeAlt fills in for whichever is missing.
    game->Players[me].HomePlanet = PlanetType::None;
    game->Players[opponent].Faction = Faction::Zivav;
    port.DisplayVictory({opponent, me});
    loop.RunFrame();
    EXPECT_TRUE(scores.isShown);
    EXPECT_EQ(scores.order.front(), opponent);
    // Compares pointers: the rewards have to get the game on screen itself, not a copy.
    EXPECT_EQ(rewards.game, game);
    game->Players[opponent].Faction = Faction::None;
    game->Players[me].HomePlanet = PlanetType::Terra;
    port.DisplayVictory({opponent, me});
    loop.RunFrame();
    EXPECT_EQ(sounds.played, "Zivav, ThemeAlt; ThemeAlt, Terra; ");
}

}  // namespace
}  // namespace ulvar
