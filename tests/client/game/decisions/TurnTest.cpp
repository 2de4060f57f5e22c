/*
 * Plays turns in a game room through clicks and checks what the bar, the board and the panels
 * offer, explain and charge. Most tests open the "round-4" fixture, act for the first of the
 * sorted players, press buttons by name or hexes by number, let the loop run so that displays can
 * finish, and then compare the game or the bar. Where a test needs another starting state it edits
 * the game before opening it, or edits the open game, which the room goes on reading. The last
 * tests check exchange sums and texts without a room, and how often the parts of the screen
 * redraw.
 */
#include "client/board/HexActions.h"
#include "client/core/Texts.h"
#include "client/game/actions/TurnActions.h"
#include "client/game/decisions/Exchanges.h"
#include "client/game/factions/PlayerBoard.h"
#include "client/game/history/HistoryLine.h"
#include "client/ports/foundation/Widgets.h"
#include "client/ports/tutorial/Tutorial.h"
#include "rules/board/MapController.h"
#include "rules/content/GameComponentController.h"
#include "rules/economy/PlayerController.h"
#include "tests/client/support/PhoneTest.h"
#include "tests/support/FactionGame.h"
#include "tests/support/GameFixtures.h"

#include <QTest>
#include <map>
#include <set>

namespace ulvar {
namespace {

// The four clicks are the Mine button, a hex, its action and Confirm. The loop has to run after
// Confirm before the owner of the hex and the main action are read.
TEST_F(GameRoomTest, AMineIsBuiltWithFourClicks) {
    const Game& game = Open("round-4");
    Look("turn");
    Click("Mine");
    Look("turn-mine");
    const Guid me = game.PlayerGuidsSorted[0];
    // Takes the first site that the rules list for this player, so the fixture must leave at least
    // one.
    const int hex =
        MapController::GetListOfPotentialMines(game.Map, game, game.Players[me], 99, 0, 0, true)[0].location;
    board.Click(hex, {});
    Look("turn-mine-chosen");
    Click("HexAction0");
    Look("turn-mine-payment");
    Click("Confirm");
    loop.RunFor(1);
    EXPECT_EQ(game.Map.Hexes[hex].PrimaryOwner, me);
    EXPECT_TRUE(game.Players[me].TakenMainAction);
    Look("turn-after");
    // The main action does not close the turn: exchanges stay possible, and the player ends it
    // with a press of their own.
    EXPECT_TRUE(Find("Exchange")->isEnabled());
    EXPECT_TRUE(Find("EndTurn")->isEnabled());

    // The same press on EndTurn has two outcomes. With Exch1o1c chosen but not confirmed the panel
    // stays; after hiding and showing it nothing is chosen any more, and the panel closes.
    room.Exchange.Show();
    loop.RunFor(0.3);
    Click("Exch1o1c");
    Click("EndTurn");
    EXPECT_TRUE(room.Exchange.Shown()) << "the exchange has been prepared";
    room.Exchange.Hide();
    room.Exchange.Show();
    Click("EndTurn");
    EXPECT_FALSE(room.Exchange.Shown()) << "it would be the next person's";
}

// Follows a payment that the player cannot make with what is in hand: the bar asks for a way to
// pay, and the chosen way makes the exchange and the payment with one Confirm. The end state shows
// both, with the academy built, no ore left and one QIC fewer.
TEST_F(GameRoomTest, AnExchangeComesBeforeAPaymentThatNeedsOne) {
    const Game& game = Open("round-4");
    const Player& me = game.Players[game.PlayerGuidsSorted[0]];
    // The number is copied now because me refers to the live player, whose QIC changes when the
    // payment is made.
    const int qic = me.Resources[Resource::QIC];
    board.Click(PlayerController::ListOfStructureLocations(me, Structure::ResearchLab).front(), {});
    Look("turn-hex");
    Click("HexAction7");
    Look("turn-payment");
    // Confirming before a way is chosen turns the title into the request to choose one. Nothing is
    // built by it, as Way1 can still be picked afterwards.
    room.Bar.confirm();
    EXPECT_EQ(room.Bar.Title(), "Academy for QIC: choose how to pay");
    EXPECT_EQ(room.Bar.Commit().Reason, "") << "the title says it, and what is missing stays in sight";
    Click("Way1");
    Look("turn-payment-chosen");
    Click("Confirm");
    loop.RunFor(1);
    Look("turn-payment-after");
    EXPECT_EQ(me.Resources[Resource::Academy2], 1);
    EXPECT_EQ(me.Resources[Resource::Ore], 0);
    EXPECT_EQ(me.Resources[Resource::QIC], qic - 1);
}

// Builds one academy and collects its sign from five places that each work it out for themselves,
// so that a change to one of them cannot drift from the others.
TEST_F(GameRoomTest, TheAcademyForCreditsHasItsSignEverywhere) {
    const auto game = std::make_shared<Game>(GameFixture("round-4"));
    Player& me = game->Players[game->PlayerGuidsSorted[0]];
    // Faction and ore are set before the game is opened, so the room is built for this faction
    // from the start.
    me.Faction = Faction::ZizOvid;
    me.Resources[Resource::Ore] = 15;
    Open(game);
    const int hex = PlayerController::ListOfStructureLocations(me, Structure::ResearchLab).front();
    board.Click(hex, {});
    Look("academy-offered");
    // The offer is the last of the hex's choices. It is kept as a copy, since the click on it
    // replaces the choices in the bar.
    const BarButton offer = room.Bar.Choices().back();
    QStringList signs{offer.Sign};
    Click(offer.Name);
    Click("Confirm");
    loop.RunFor(1);
    Look("academy-for-credits");
    // Reads the history up to its present end, so the last deed is the academy that was just
    // built.
    Deeds deeds;
    deeds.Read(*game, game->GameHistory.size());
    const PlayerBoard held = BoardOf(*game, me);
    // Places on the player board are counted by position: the fifth building with its second sign,
    // and the third ability. Whoever reorders the board has to adjust these numbers.
    signs << HexLook::Of(*game, hex).Building << held.Buildings[4].Signs[1] << held.Abilities[2].Sign
          << LineFor(*game, deeds.All().back())->Signs[0].Sign;
    EXPECT_EQ(signs.count("academy-credits"), 5) << signs.join(' ').toStdString();
}

// Takes a shared action from the button that always stands on the screen. The panel explains it
// first, Confirm takes it, and the panel then closes by itself.
TEST_F(GameRoomTest, ASharedActionIsExplainedAndTaken) {
    const Game& game = Open("round-4");
    Click("SharedAct3pw2t");
    loop.RunFor(0.3);
    Look("panel-actions");
    const Player& me = game.Players[game.PlayerGuidsSorted[0]];
    // The count is compared over the whole action, payment included, so it shows that the power
    // spent stays with the player and the two new tokens come on top.
    const int tokens = PlayerController::NumberOfTokens(me, false, true);
    Click("Confirm");
    loop.RunFor(1);
    EXPECT_EQ(PlayerController::NumberOfTokens(me, false, true), tokens + 2);
    EXPECT_FALSE(room.SharedActions.Shown());
}

// Presses each button that is off or faint for a player who owns nothing and checks that it tells
// its own reason. Afterwards it gives power back and follows what the shared actions say about
// burning tokens.
TEST_F(GameRoomTest, WhatCannotBeDoneSaysWhatIsMissing) {
    const auto game = std::make_shared<Game>(GameFixture("round-4"));
    Player& me = game->Players[game->PlayerGuidsSorted[0]];
    for (const Resource resource : {Resource::Credits, Resource::Ore, Resource::Knowledge, Resource::QIC,
                                    Resource::Power1, Resource::Power2, Resource::Power3}) {
        me.Resources[resource] = 0;
    }
    Open(game);
    // Gathers everything that the bar can show at this moment: choices, asides and the commit
    // button. It returns a fresh list, so a loop over it is not disturbed by clicks that change
    // the bar.
    const auto buttons = [this] { return room.Bar.Choices() + room.Bar.Asides() + QList{room.Bar.Commit()}; };
    const auto reasons = [&] {
        std::map<QString, QString> said;
        for (const BarButton& button : buttons()) {
            if (!button.Reason.isEmpty()) said[button.Name] = button.Reason;
        }
        return said;
    };
    // These are fragments, not whole sentences, as they are looked for inside the reason. The
    // entries for Mine and Research also fix how prices are marked up.
    std::map<QString, QString> expected{{"Mine", "lack <ore>&nbsp;1&nbsp; <credits>&nbsp;2"},
                                        {"Upgrade", "you lack"},
                                        {"Research", "<knowledge>&nbsp;4"},
                                        {"VessaProject", "no Vessaformer"},
                                        {"Special", "none that you could take"},
                                        {"Exchange", "nothing to exchange"},
                                        {"Undo", "nothing to take back"},
                                        {"EndTurn", "Take an action first"}};
    // Buttons that are on and not faint are passed over, since pressing them would start
    // something.
    for (const BarButton& button : buttons()) {
        // The panels of these two tell more.
        if (button.Name == "Federation" || button.Name == "PowerQic" || (button.Enabled && !button.Faint)) continue;
        Click(button.Name);
        const auto said = reasons();
        // One reason at a time: pressing a button has to clear what the button before it said, or
        // the map would hold two entries here.
        ASSERT_EQ(said.size(), 1u) << button.Name.toStdString();
        EXPECT_TRUE(said.contains(button.Name) && said.at(button.Name).contains(expected[button.Name]))
            << button.Name.toStdString() << ": " << said.begin()->second.toStdString();
        // Met entries are struck off, so whatever is left after the loop is a button that was
        // never off or never there.
        expected.erase(button.Name);
    }
    // The message is only put together when the check fails, and then the map has a first entry to
    // name.
    EXPECT_TRUE(expected.empty()) << expected.begin()->first.toStdString();
    Look("turn-why-not");
    // A click near the corner of the window, away from the buttons, is enough to take the reason
    // away.
    QTest::mouseClick(&scene.Window(), Qt::LeftButton, {}, {5, 5});
    EXPECT_TRUE(reasons().empty()) << "people have gone on";

    // Beside the log the bar lists the actions. When all of them take exchanges first, the panel opens.
    room.History.Show();
    // The room reads the same Game object, so giving the player tokens here counts for the next
    // click without opening the game again.
    me.Resources[Resource::Power2] = 8;
    Click("PowerQic");
    EXPECT_TRUE(room.SharedActions.Shown());
    room.SharedActions.Hide();
    me.Resources[Resource::Power2] = 0;
    room.History.Hide();

    // Tokens that a payment burns are lost, and people know before they pay.
    room.SharedActions.open("Act4pw7c");
    EXPECT_TRUE(room.Bar.Note().contains("<power>&nbsp;4")) << room.Bar.Note().toStdString();
    // Eight tokens in the second area and none in the third can still pay 4 power: burning 4 moves
    // the other 4 on to be spent. That loses tokens, so the bar warns and waits for a choice.
    me.Resources[Resource::Power2] = 8;
    room.SharedActions.choose("Act4pw7c");
    EXPECT_TRUE(room.Bar.Note().contains("burnt")) << room.Bar.Note().toStdString();
    EXPECT_FALSE(room.Bar.Commit().Enabled) << "nothing is burnt unless the player chooses it";
    // Choosing the way that burns puts both parts into the price of the commit button, 4 power and
    // 4 burnt.
    room.Bar.choose(0);
    EXPECT_EQ(room.Bar.Commit().Price, QList<EffectPart>({{"power", "4"}, {"burn", "4"}})) << "the whole price";
}

// Covers the moment between a confirmed move and the end of its display. While displays are queued
// the commit button is off, and a press on it is dropped rather than carried out later.
TEST_F(GameRoomTest, NoTurnEndsWhileItsMoveIsBeingShown) {
    // Gives the displays a length, so that some are still waiting 0.1 after Confirm.
    speed.Length = 1;
    const Guid me = Open("round-4").PlayerGuidsSorted[0];
    board.Click(MineSites(Current(), Current().Players[me])[0].location, {});
    loop.RunFor(0.1);
    Click("HexAction0");
    Click("Confirm");
    loop.RunFor(0.1);
    EXPECT_FALSE(services.Queues.QueuedDisplays().empty());
    EXPECT_FALSE(room.Bar.Commit().Enabled);
    Click("EndTurn");
    // Runs long enough for the display to finish. Had the press been kept, it would have ended the
    // turn by now.
    loop.RunFor(6);
    EXPECT_TRUE(room.Commit.Active()) << "a press on what is off is not kept";
}

// After a mine is built, Undo and EndTurn come to stand where the building click fell. A nervous
// second click there must do nothing for a while, but a click on the other button, or one that
// follows a click elsewhere, counts at once.
TEST_F(GameRoomTest, AClickThatIsRepeatedAfterBuildingNeitherEndsNorTakesBackTheTurn) {
    Open("round-4");
    const Guid me = Current().PlayerGuidsSorted[0];
    // The places are noted before anything is built, because the clicks below go to a spot on the
    // screen and not to whichever button stands there.
    const std::map<std::string, QPoint> places{{"Undo", Middle("Undo")}, {"EndTurn", Middle("EndTurn")}};
    const auto click = [&](const std::string& button, double pause) {
        QTest::mouseClick(&scene.Window(), Qt::LeftButton, {}, places.at(button));
        loop.RunFor(pause);
    };
    // The last click lands on the noted place of Undo or EndTurn, where at that moment the mine is
    // confirmed. The loop runs 0.2 afterwards, so the next click is a quick repeat.
    const auto buildBy = [&](const std::string& button) {
        board.Click(MineSites(Current(), Current().Players[me])[0].location, {});
        loop.RunFor(0.5);
        Click("HexAction0");
        loop.RunFor(0.5);
        click(button, 0.2);
    };
    for (const auto& [build, next] : {std::pair{"Undo", "Undo"}, {"EndTurn", "EndTurn"}, {"Undo", "EndTurn"}}) {
        buildBy(build);
        // Counted from the building click, this one comes at 0.2 and the next at 1.0. On the same
        // button both are ignored, and by 1.6 the button has its full colour again.
        click(build, 0.8);
        EXPECT_TRUE(room.Commit.Active());
        EXPECT_EQ(Middle(next), places.at(next)) << "it has come to its place";
        EXPECT_EQ(Find(next)->opacity() < 1, build == next) << "it is pale while it takes no click";
        click(next, 0.6);
        EXPECT_TRUE(build != next || Find(next)->opacity() == 1);
        EXPECT_EQ(room.Commit.Active(), build == next) << "elsewhere it counts at once";
        // Where both clicks were ignored the turn is still open, so Undo takes the mine back and
        // the next round of the loop can build afresh.
        if (build == next) click("Undo", 1);
        EXPECT_FALSE(Current().Players[me].TakenMainAction) << "later it counts";
    }
    loop.RunFor(1);
    buildBy("EndTurn");
    loop.RunFor(0.3);
    // The board is clicked 0.5 after building and EndTurn at 1.0. That is as soon as the ignored
    // click in the loop above, but the click in between lifts the wait.
    QTest::mouseClick(&scene.Window(), Qt::LeftButton, {}, Middle("Board"));
    loop.RunFor(0.5);
    click("EndTurn", 0.5);
    EXPECT_FALSE(room.Commit.Active()) << "the player has gone on elsewhere";
}

// With a single local player, the turn coming round moves the focus to them and leaves the panel
// they are reading open.
TEST_F(GameRoomTest, WhoeverPlaysAloneReadsOnWhenTheirTurnComes) {
    const Guid me = Open("round-4").PlayerGuidsSorted[1];
    // The local players have to be set before the game screen is set up again, so that it starts
    // out with only this one at the device.
    GameHolder::Instance().CurrentGame().LocalPlayers = {me};
    room.Screen.InitGameScreen();
    room.Research.Show();
    MessageManager::Instance().DisplayChangeCurrentPlayer(me);
    loop.RunFor(1);
    EXPECT_EQ(room.Players.FocusPlayer(), me);
    EXPECT_TRUE(room.Research.Shown());
}

// The first press falls on EndTurn while it is off, the second on the same spot 0.45 later when it
// is on. The second has to end the turn, so a press without effect must not start the wait that
// follows a real one.
TEST_F(GameRoomTest, AClickOnAButtonThatIsOffKeepsNoLaterOneFromIt) {
    Open("round-4");
    const QPoint place = Middle("EndTurn");
    for (const bool isOn : {false, true}) {
        if (isOn) room.Commit.Activate(Current().PlayerGuidsSorted[0]);
        loop.RunFor(0.45);
        EXPECT_EQ(room.Commit.Active(), isOn);
        QTest::mouseClick(&scene.Window(), Qt::LeftButton, {}, place);
    }
    EXPECT_FALSE(room.Commit.Active());
}

// Quick clicks on one spot all count as long as the player meant the thing there: Mine goes on,
// off and on again at steps of 0.1. The second click on a player's strip comes after the panel has
// opened and must leave it open.
TEST_F(GameRoomTest, EachClickOnTheSameThingCounts) {
    Open("round-4");
    const QPoint place = Middle("Mine");
    for (const bool isOn : {true, false, true}) {
        QTest::mouseClick(&scene.Window(), Qt::LeftButton, {}, place);
        loop.RunFor(0.1);
        EXPECT_EQ(Find("Mine")->property("current"), isOn);
    }
    const QPoint strip = Middle("Strip1");
    for (int i = 0; i < 2; i++) {
        QTest::mouseClick(&scene.Window(), Qt::LeftButton, {}, strip);
        loop.RunFor(0.1);
        EXPECT_TRUE(room.FactionBoard.Shown()) << "a panel has opened since the first";
    }
}

// The question appears without any click of the player. A click 0.2 after it is taken as meant for
// what was there before; the same click at 0.5 answers it.
TEST_F(GameRoomTest, AQuestionThatComesByItselfIsNotAnsweredByAClickMeantForWhatItCovers) {
    Open("round-4");
    int answers = 0;
    // Empties the bar and lets time pass, so that only the arrival of the new question can hold
    // back the first click.
    room.Bar.ClearActions();
    loop.RunFor(1);
    room.Bar.AddAction({.Text = "Decline", .Act = [&] { answers++; }, .Name = "Decline"});
    loop.RunFor(0.2);
    const QPoint place = Middle("Decline");
    for (const int heard : {0, 1}) {
        QTest::mouseClick(&scene.Window(), Qt::LeftButton, {}, place);
        EXPECT_EQ(answers, heard);
        loop.RunFor(0.3);
    }
}

// The game is changed behind the panel's back, so AnyActionDone has to tell the panel before the
// note is read.
TEST_F(GameRoomTest, WhoHasHadTheirTurnReadsWhyNoActionCanBeUsed) {
    Game& game = Open("round-4");
    game.Players[game.PlayerGuidsSorted[0]].TakenMainAction = true;
    room.SharedActions.AnyActionDone();
    room.SharedActions.open("Act4pw7c");
    EXPECT_EQ(room.Bar.Note(), "You have had your turn");
}

// Clicking a hex lists everything its building can do, whatever button was pressed before. Cancel
// then goes back one step at a time, first from the chosen action to the list, then out of the hex
// altogether.
TEST_F(GameRoomTest, AHexOffersAllItsActions) {
    const Game& game = Open("round-4");
    const Player& me = game.Players[game.PlayerGuidsSorted[0]];
    const auto offered = [&](Structure building) {
        board.Click(PlayerController::ListOfStructureLocations(me, building).front(), {});
        QStringList names;
        for (const BarButton& action : room.Bar.Choices()) names << action.Name;
        return names.join(' ').toStdString();
    };
    Click("Mine");
    EXPECT_EQ(offered(Structure::Mine), "HexAction3") << "also a single one, and with another button pressed";
    EXPECT_EQ(offered(Structure::ResearchLab), "HexAction6 HexAction7");
    // Choosing and cancelling leaves the hex selected, which is why both actions are still counted
    // below.
    for (const char* button : {"HexAction7", "Cancel"}) {
        loop.RunFor(0.5);
        Click(button);
    }
    EXPECT_EQ(room.Bar.Choices().size(), 2) << "the other one can still be chosen";
    loop.RunFor(0.5);
    Click("Cancel");
    // The last Cancel also lets go of the Mine button pressed at the start, so no hex keeps a
    // ring.
    EXPECT_TRUE(board.GetRings().empty());
}

// A trading station can turn into either of two buildings, so both are filled up to their maximum.
// With one of them left free there would still be something to offer.
TEST_F(GameRoomTest, ABuildingThatCannotGrowSaysWhy) {
    const auto game = std::make_shared<Game>(GameFixture("round-4"));
    Player& me = game->Players[game->PlayerGuidsSorted[0]];
    for (const Resource next : {Resource::ResearchLabs, Resource::PlanetaryInstitute})
        me.Resources[next] = Player::ResourceMaximums[next];
    Open(game);
    Click("Upgrade");
    board.Click(PlayerController::ListOfStructureLocations(me, Structure::TradingStation).front(), {});
    EXPECT_EQ(room.Bar.Text(), "You have already built all that it could turn into");
}

// When confirming is automatic, the click on a hex is the whole move: no action is chosen, no
// Confirm is pressed, and the planet's details open afterwards.
TEST_F(GameRoomTest, WithoutAskingAMineIsBuiltAtOnce) {
    Game& game = Open("round-4");
    // The object is handed to nobody. It works by being there, so it has to live until the end of
    // the test.
    struct : Speed {
        bool IsAutoConfirm() const override { return true; }
    } hurried;
    const Player& me = game.Players[game.PlayerGuidsSorted[0]];
    const Sites sites = MineSites(game, me);
    // Picks a site that can be paid for at once. One that first needs an exchange would leave a
    // way to pay to be chosen.
    const auto isAtHand = [&](const auto& site) { return HowToPay(me, site.resourcesAndAmounts) == Payable::AtOnce; };
    board.Click(std::ranges::find_if(sites, isAtHand)->location, {});
    loop.RunFor(1);
    EXPECT_TRUE(me.TakenMainAction);
    EXPECT_FALSE(room.Bar.IsSelecting());
    EXPECT_TRUE(room.PlanetDetail.Shown()) << "where it grows";
}

// What is framed on the faction board or on the map has to lose its frame when the player cancels
// or declines, as nothing else would remind them that it no longer counts.
TEST_F(GameRoomTest, NothingStaysFramedThatPeopleThinkBetterOf) {
    const Game& game = Open("round-4");
    // Opens the player's own strip and keeps a copy of the board it shows, so the names found
    // below belong to what is on the screen.
    const PlayerBoard mine = [&] {
        room.Players.strip(0)->open();
        return room.FactionBoard.Board();
    }();
    const QList<BoardThing> things = mine.Abilities + mine.Tiles + mine.Boosters;
    const auto open = std::ranges::find_if(things, &BoardThing::Open);
    ASSERT_NE(open, things.end());
    loop.RunFor(0.5);
    Click(open->Name);
    EXPECT_EQ(room.FactionBoard.Chosen(), open->Name);
    loop.RunFor(0.5);
    Click("Cancel");
    EXPECT_EQ(room.FactionBoard.Chosen(), "");
    room.FactionBoard.Hide();

    // Beside a question people look at the board.
    room.ChargePower.DoCharge(1, 2);
    loop.RunFor(0.5);
    board.Click(game.Map.HexesInPlay[0], {});
    EXPECT_EQ(board.Chosen(), game.Map.HexesInPlay[0]);
    room.ChargePower.decline();
    EXPECT_EQ(board.Chosen(), -1);
}

// A booster action that is only chosen is dropped when its board is left. Once it is confirmed and
// a mine is being paid for, opening and closing the board no longer touches it.
TEST_F(GameRoomTest, ASpecialActionGoesWithTheBoardOnWhichItWasChosen) {
    Open("round-4");
    const auto choose = [this] {
        room.Players.strip(0)->open();
        loop.RunFor(0.5);
        Click("OwnBooster");
        loop.RunFor(0.5);
        EXPECT_TRUE(room.Bar.IsSelecting());
    };
    // There are two ways to leave the board: closing it, or opening another player's in its place.
    // Each starts from a fresh choice.
    const std::function<void()> waysOn[] = {[this] { room.FactionBoard.close(); },
                                            [this] { room.Players.strip(1)->open(); }};
    for (const auto& goOn : waysOn) {
        choose();
        goOn();
        EXPECT_FALSE(room.Bar.IsSelecting());
    }

    choose();
    Click("Confirm");
    loop.RunFor(1);
    board.Click(MineSites(Current(), Current().Players[Current().PlayerGuidsSorted[0]])[0].location, {});
    ASSERT_TRUE(room.Bar.Pays());
    // Lessons let nobody drop what they pay for.
    struct : ports::TutorialManager {
        bool Allows(Step step, const StepSubject&) const override { return step != Step::CancelAction; }
    } lesson;
    room.Players.strip(0)->open();
    room.FactionBoard.close();
    EXPECT_TRUE(room.Bar.Pays()) << "the action has been taken";
}

// Goes through six pairs, Mine and Upgrade each followed by three other buttons. After the panels
// are hidden the first button must not come back as pressed.
TEST_F(GameRoomTest, WhatWasChosenBeforeIsDropped) {
    Open("round-4");
    const auto isChosen = [&](const char* button) {
        return std::ranges::any_of(room.Bar.Choices(),
                                   [&](const BarButton& choice) { return choice.Name == button && choice.Current; });
    };
    for (const char* button : {"Mine", "Upgrade"}) {
        for (const char* next : {"PowerQic", "Federation", "Research"}) {
            Click(button);
            loop.RunFor(0.3);
            EXPECT_TRUE(isChosen(button));
            Click(next);
            loop.RunFor(0.3);
            room.Panels.HideAll();
            loop.RunFor(0.3);
            EXPECT_FALSE(isChosen(button)) << "then " << next;
        }
    }
}

// Someone else is to play, yet the panels stay open to the one who waits, and the exchanges listed
// are their own.
TEST_F(GameRoomTest, WhoWaitsCanLookAtFederationsAndAtTheirOwnExchanges) {
    Game& game = Open("round-4");
    const Player& me = game.Players[game.PlayerGuidsSorted[0]];
    game.AwaitingInputFromPlayers = {game.PlayerGuidsSorted[3]};
    // The comparison below only means something if the player whose turn it is has other
    // exchanges, so the fixture is checked for that first.
    ASSERT_EQ(game.Players[game.PlayerGuidsSorted[3]].Faction, Faction::Vevizo) << "who has other exchanges";
    // Brings the panels up to date after the change of who is awaited. The waiting text is then
    // set by hand, since no turn was really passed on.
    room.Panels.AnyActionDone();
    room.Bar.SetCallToAction("Okon is playing", true);
    Look("waiting");
    Click("Exchange");
    Look("waiting-exchange");
    EXPECT_EQ(std::ssize(room.Exchange.Offers()), std::ssize(Exchanges::Of(me)));
    Click("Federations");
    EXPECT_TRUE(room.Federations.Shown());
}

// The counter starts at 1 and two presses on plus make it 3, so one confirmation gives three
// credits. The exchange leaves the main action free.
TEST_F(GameRoomTest, ResourcesAreExchangedAsOftenAsTheCounterSays) {
    const Game& game = Open("round-4");
    const Player& me = game.Players[game.PlayerGuidsSorted[0]];
    const int credits = me.Resources[Resource::Credits];
    Click("Exchange");
    loop.RunFor(0.3);
    Click("Exch1pw1c");
    Click("plus");
    Click("plus");
    Look("panel-exchange");
    Click("ConfirmExchange");
    loop.RunFor(1);
    EXPECT_EQ(me.Resources[Resource::Credits], credits + 3);
    EXPECT_FALSE(me.TakenMainAction) << "the turn goes on";
    EXPECT_EQ(room.Exchange.HowOften()->Value(), 1) << "the next exchange is counted afresh";
}

// The player holds 2 QIC and chooses an exchange that needs 1. The shared action then spends both,
// so the choice made earlier has to be judged again and can no longer be confirmed.
TEST_F(GameRoomTest, WhatWasChosenIsCheckedAnewAfterAnotherDeed) {
    Game& game = Open("round-4");
    Player& me = game.Players[game.PlayerGuidsSorted[0]];
    me.Resources[Resource::QIC] = 2;
    Click("Exchange");
    loop.RunFor(0.3);
    Click("Exch1q1o");
    EXPECT_TRUE(room.Exchange.CanConfirm());
    room.SharedActions.open("Act2qVP_types");
    loop.RunFor(0.3);
    Click("Confirm");
    loop.RunFor(1);
    EXPECT_EQ(me.Resources[Resource::QIC], 0);
    EXPECT_FALSE(room.Exchange.CanConfirm()) << "the action has cost the same";
}

// The Exchange button must not look faint when all a player can use is an exchange of their own
// faction.
TEST_F(GameRoomTest, AFactionsOwnExchangeIsEnough) {
    const auto game = std::make_shared<Game>(GameFixture("round-4"));
    Player& me = game->Players[game->PlayerGuidsSorted[0]];
    // Builds a player of the faction apart from the room and copies over the three things that
    // exchanges depend on. This replaces the fixture's resources, which could have paid for
    // ordinary exchanges.
    const FactionGame own(Faction::ZizOvid, {{Resource::Vessaformer, 1}});
    me.Faction = own.player.Faction;
    me.Resources = own.player.Resources;
    me.AdditionalActions = own.player.AdditionalActions;
    Open(game);
    const QList<BarButton> asides = room.Bar.Asides();
    const auto exchange = std::ranges::find(asides, QString("Exchange"), &BarButton::Name);
    ASSERT_NE(exchange, asides.end());
    EXPECT_FALSE(exchange->Faint);
}

// Works out for each hex the best way in which the pressed filter's actions can be paid for and
// compares it with the ring on the board. Both have to come from the same rules, or the colours
// would promise something that the bar refuses.
TEST_F(GameRoomTest, RingsAndPricesAgree) {
    const auto game = std::make_shared<Game>(GameFixture("round-4"));
    Player& me = game->Players[game->PlayerGuidsSorted[0]];
    // One mine is at hand, some take an exchange, others are too dear.
    me.Resources[Resource::Credits] = 7;
    me.Resources[Resource::Ore] = 2;
    Open(game);
    std::set<Ring> seen;
    for (const char* filter : {"Mine", "Upgrade", "VessaProject"}) {
        Click(filter);
        const Rings rings = board.GetRings();
        for (const int hex : game->Map.HexesInPlay) {
            Payable best = Payable::Not;
            for (const ports::HexAction& action : HexActionsOn(*game, me, hex)) {
                // Mines and Vessa projects belong to the button of that name; every other action
                // falls under Upgrade unless it is special.
                const bool isMeant = action.Action == ports::HexAction::Kind::BuildMine ? filter == std::string("Mine")
                                     : action.Action == ports::HexAction::Kind::StartVessaProject
                                         ? filter == std::string("VessaProject")
                                         : !action.Special && filter == std::string("Upgrade");
                if (!isMeant || action.TooDear) continue;
                // The maximum relies on the order of Payable, from not at all through after an
                // exchange to at once. One cheap action is enough to give the hex the better ring.
                best = std::max(best, action.AfterExchange ? Payable::AfterExchange : Payable::AtOnce);
            }
            const auto ring = rings.find(hex);
            const Ring shown = ring == rings.end() ? Ring::None : ring->second;
            // The array is indexed by Payable and so has to follow its order. A hex that is
            // missing from the rings counts as having none.
            constexpr std::array expected{Ring::None, Ring::Exchange, Ring::Asked};
            EXPECT_EQ(shown, expected.at(static_cast<std::size_t>(best))) << filter << " on " << hex;
            seen.insert(shown);
        }
        // A second click lets go of the filter, so the next one starts with a clean board.
        Click(filter);
    }
    // All three kinds of ring must have turned up. Otherwise the resources set above no longer
    // cover every case, and the comparison would pass without testing much.
    EXPECT_EQ(seen.size(), 3);
}

// Finishes a Vessa project through a shared power action and checks that the hex changes and
// exactly the 3 power are gone.
TEST_F(GameRoomTest, AVessaProjectIsFinishedForTheActionsPrice) {
    const auto game = std::make_shared<Game>(GameFixture("round-4"));
    Player& me = game->Players[game->PlayerGuidsSorted[0]];
    const auto isFree = [](const Hex& hex) { return hex.Planet == PlanetType::Transdim && hex.PrimaryOwner.IsEmpty(); };
    Hex& project = *std::ranges::find_if(game->Map.Hexes, isFree);
    // A project under way is recorded in several places: on the hex, in the player's bitboard and
    // in the map's list of free planets. All are set together, as the rules may ask any of them.
    project.PrimaryOwner = me.Id;
    project.HasVessaformer = true;
    me.VessaformerBitboard.turnOn(project.Id);
    game->Map.UnoccupiedPlanetBitboard.turnOff(project.Id);
    game->PowerActions = GameComponentController::CreateAllPowerActions(ChallengeType::CrimsonPlague);
    // With the second area empty nothing can be burnt, so the price has to come from the three
    // tokens in the third.
    me.Resources[Resource::Power2] = 0;
    me.Resources[Resource::Power3] = 3;
    Open(game);
    board.Click(project.Id, {});
    loop.RunFor(0.2);
    Click("HexAction16");
    Click("Confirm");
    loop.RunFor(1);
    EXPECT_EQ(game->Map.Hexes[project.Id].Planet, PlanetType::Vessa);
    EXPECT_EQ(me.Resources[Resource::Power3], 0);
}

// On the phone the reason is shown as a text of its own. The other buttons must stay where they
// are and keep working, which the click on Mine afterwards shows.
TEST_F(PhoneTest, WhatIsOffSaysWhyAndLeavesTheOthersInPlace) {
    const auto game = std::make_shared<Game>(GameFixture("round-4"));
    game->Players[game->PlayerGuidsSorted[0]].Resources[Resource::Vessaformer] = 0;
    Open(game);
    Click("VessaProject");
    loop.RunFor(0.5);
    Look("phone-why-not");
    EXPECT_TRUE(Find("You have no Vessaformer at hand"));
    Click("Mine");
    EXPECT_EQ(room.Bar.Commit().Text, "Build");
}

// A second tap on Cancel must not undo, end the turn or pass. The test notes where Cancel stood in
// five situations and looks at what lies there once it has gone.
TEST_F(PhoneTest, NothingThatCostsATurnComesWhereCancelWas) {
    Open("round-4");
    // Pass only counts while it is visible, because a hidden button still has a place that could
    // contain the point.
    const auto isFree = [this](QPoint place) {
        const auto lies = [&](const char* name) { return Find(name)->contains(Find(name)->mapFromScene(place)); };
        return !lies("Undo") && !lies("EndTurn") && (!Find("Pass")->isVisible() || !lies("Pass"));
    };
    room.History.Show();
    loop.RunFor(1);
    Click("Exchange");
    loop.RunFor(0.5);
    room.Bar.choose(0);
    loop.RunFor(1);
    // "the next exchange" and "planet" are names for the messages only. In those rounds something
    // is already chosen, so the click on the name is skipped; the other three are real buttons.
    for (const QString chosen : {"the next exchange", "PowerQic", "Special", "planet", "Round5"}) {
        if (chosen == "planet") {
            room.History.Hide();
            loop.RunFor(1);
            const Player& me = Current().Players[Current().PlayerGuidsSorted[0]];
            board.Click(MineSites(Current(), me)[0].location, {});
        }
        if (chosen == "Round5") room.Rounds.Show();
        loop.RunFor(1);
        if (!room.Bar.IsSelecting()) Click(chosen);
        loop.RunFor(0.5);
        // The place has to be read before the click, as Cancel is gone or moved afterwards.
        const QPoint cancel = Middle("Cancel");
        Click("Cancel");
        loop.RunFor(0.5);
        EXPECT_TRUE(isFree(cancel)) << chosen.toStdString();
    }
}

// Walks through the phone's screens for a mine, an academy, a shared action and an exchange. Taps
// only choose, and Cancel keeps its place from the choice of an action to its payment.
TEST_F(PhoneTest, ATapOnlyChoosesAndTheBarCommits) {
    const Game& game = Open("round-4");
    Look("phone-turn");
    const Player& me = game.Players[game.PlayerGuidsSorted[0]];
    const auto sites = MapController::GetListOfPotentialMines(game.Map, game, me, 99, 0, 0, true);
    board.Click(sites[0].location, {});
    Look("phone-mine");
    QPoint cancel = Middle("Cancel");
    Click("HexAction0");
    Look("phone-mine-payment");
    EXPECT_EQ(Middle("Cancel"), cancel) << "a second press on it opens nothing";
    board.Click(PlayerController::ListOfStructureLocations(me, Structure::ResearchLab).front(), {});
    Look("phone-hex");
    cancel = Middle("Cancel");
    Click("HexAction7");
    Look("phone-payment");
    EXPECT_EQ(Middle("Cancel"), cancel);
    EXPECT_FALSE(room.Bar.Commit().Enabled) << "nothing is burnt unless the player chooses it";
    Click("Cancel");
    room.SharedActions.Show();
    loop.RunFor(0.5);
    Look("phone-actions");
    Click("Act3pw2t");
    Look("phone-actions-chosen");
    room.SharedActions.Hide();
    room.Exchange.Show();
    loop.RunFor(0.5);
    Click("Exch1pw1c");
    Look("phone-exchange");
}

// Checks how often an exchange can be made and which answers are sent for a given number of times.
// Seven power at 3 each allow two exchanges, with one left over.
TEST(ExchangesTest, SomeFactionsGetMoreAtATime) {
    struct {
        Faction faction;
        bool hasInstitute;
        ResourceList held;
        const char* power;
        Enumerated exchange;
        int times;
        int most;
        std::vector<int> answer;
    } const cases[] = {
        {Faction::Derarid, false, {}, "0 0 7 0", Enumerated::Exch3pw1o, 2, 2, {2, 2}},
        {Faction::Derarid, false, {{Resource::Ore, 200}}, "0 0 0 0", Enumerated::Exch1o1c, 1, 30, {7}},
        {Faction::Vevizo, true, {}, "0 0 9 0", Enumerated::Exch3pw1o, 5, 6, {12, 12, 2}},
        {Faction::Vazerod, false, {}, "0 0 7 0", Enumerated::Exch1pw1c, 7, 7, {9, 9, 4}},
    };
    for (const auto& test : cases) {
        FactionGame game(test.faction, test.held, test.power);
        if (test.hasInstitute) game.GainInstitute();
        const auto all = Exchanges::Of(game.player);
        const auto exchange =
            std::ranges::find(all, NameOf(test.exchange), [](const auto& offer) { return offer.Name.toStdString(); });
        ASSERT_NE(exchange, all.end()) << NameOf(test.exchange);
        EXPECT_EQ(Exchanges::MostTimes(*exchange, game.player), test.most) << NameOf(test.exchange);
        std::vector<int> answer;
        for (const Enumerated part : Exchanges::Answer(*exchange, test.times, game.player)) answer.push_back(+part);
        EXPECT_EQ(answer, test.answer);
    }
}

// The QIC is there both times; only the room for ore changes. At the maximum the exchange is
// refused, and one ore below it is allowed.
TEST(ExchangesTest, NobodyPaysForWhatHasNoRoom) {
    FactionGame game(Faction::Derarid, {{Resource::Ore, Player::ResourceMaximums[Resource::Ore]}, {Resource::QIC, 1}});
    const auto all = Exchanges::Of(game.player);
    const auto oreForQic = std::ranges::find(all, QString("Exch1q1o"), &Exchanges::Exchange::Name);
    ASSERT_NE(oreForQic, all.end());
    EXPECT_FALSE(Exchanges::CanMake(*oreForQic, game.game, game.player));
    game.player.Resources[Resource::Ore]--;
    EXPECT_TRUE(Exchanges::CanMake(*oreForQic, game.game, game.player));
}

// Collects every action and exchange that the loops below can reach and asks for a name and a
// description of each. Terms are kept in a set, so those that turn up repeatedly are looked up
// once.
TEST(TurnActionsTest, EveryActionAndExchangeHasItsWords) {
    ActionList actions;
    const auto add = [&](const auto& more) { actions.insert(actions.end(), more.begin(), more.end()); };
    // Counts through the values up to and including WaterWorld, so a challenge added after it
    // would need a new upper end here.
    for (int challenge = 0; challenge <= +ChallengeType::WaterWorld; challenge++) {
        add(GameComponentController::CreateAllPowerActions(static_cast<ChallengeType>(challenge)));
        add(GameComponentController::CreateQICActions(static_cast<ChallengeType>(challenge)));
    }
    for (const auto& tiles : {GameComponentController::CreateAllStandardTechTiles(),
                              GameComponentController::CreateAllAdvancedTechTiles()}) {
        for (const auto& tile : tiles) {
            // Only tiles that add a special action carry one to describe. The check also makes the
            // cast on the next line valid.
            if (tile->ActionWhenTaken->Type != ActionType::AddSpecialAction) continue;
            actions.push_back(As<AddSpecialActionAction>(tile->ActionWhenTaken).ActionToAdd);
        }
    }
    std::set<QString> terms;
    for (int faction = 0; faction < +Faction::COUNT; faction++) {
        FactionGame game(static_cast<Faction>(faction), {}, "0 0 9 0");
        // The institutes of the others give nothing to do.
        for (const Faction useful : {Faction::Dizav, Faction::Zerura, Faction::Vevizo, Faction::RezideRevedu}) {
            if (game.player.Faction == useful) game.GainInstitute();
        }
        add(TurnActions::SpecialActions(game.player));
        for (const auto& exchange : Exchanges::Of(game.player)) terms.insert("Exchanges/" + exchange.Name);
    }
    for (const ActionPtr& action : actions) terms.insert("Actions/" + TurnActions::TermOf(action));
    for (const QString& term : terms) {
        for (const char* text : {"Name", "Description"})
            EXPECT_TRUE(HasText(term + text)) << (term + text).toStdString();
    }
}

// Counts the signals by which parts of the screen ask to be redrawn. A refresh without a change
// must send none, and a change to the shared actions exactly one, from all watched parts together.
TEST_F(GameRoomTest, WhatIsStillTheSameIsNotDrawnAgain) {
    const Game& game = Open("round-4");
    // The first four have a part that always stands on the screen; the others are closed.
    const auto parts = std::tie(room.SharedActions, room.Research, room.Rounds, room.History, room.FactionBoard,
                                room.Exchange, room.Federations);
    int timesDrawn = 0;
    const auto watch = [&](auto& part, auto signal) { QObject::connect(&part, signal, [&] { ++timesDrawn; }); };
    const auto touch = [&] {
        room.Screen.UpdateHUDInfos();
        std::apply([](auto&... part) { (part.UpdateView(), ...); }, parts);
        loop.RunFor(0.1);
    };
    // The first refresh runs before the signals are watched, so what is drawn for the first time
    // is not counted.
    touch();
    watch(board, &BoardModel::lookChanged);
    watch(board, &BoardModel::ringsChanged);
    std::apply([&](auto&... part) { (watch(part, &GamePanelBase::changed), ...); }, parts);
    touch();
    EXPECT_EQ(timesDrawn, 0);
    // Several actions are marked as used at once, and still one redraw is enough, because the
    // panel compares its whole look and not each action.
    for (const ActionPtr& action : TurnActions::PowerActions(game)) {
        action->Exhausted = true;
        action->ExhaustedPlayer = game.PlayerGuidsSorted[1];
    }
    touch();
    EXPECT_EQ(timesDrawn, 1);
}

}  // namespace
}  // namespace ulvar
