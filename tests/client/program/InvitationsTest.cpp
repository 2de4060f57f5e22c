/*
 * Drives the client through what can happen to a game invitation between its arrival and the
 * person's answer, and through playing again after a game has ended. Games are started and changed
 * directly on the platform's server while Ann acts through the client's screens, so the two sides
 * can be made to disagree. IsSlow holds answers back until AnswerAll delivers them, and
 * loop.RunFor lets the client work in between. The checks compare what the screens show with the
 * games the server has running. Tests that count a person's running games over several rounds call
 * them off at the end of each round.
 */
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/online/PushedMessages.h"
#include "rules/protocol/GameMessages.h"
#include "rules/protocol/LobbyMessages.h"
#include "tests/client/support/VisitorTest.h"

#include <QTest>

namespace ulvar {
namespace {

/// Ben invites Ann, who is in the menu.
class InvitationsTest : public VisitorTest {
protected:
    InvitationsTest() : VisitorTest("Ann") {}

    // The request is for two people and no computer, so the front invitee is the one besides Ben.
    // The reference leads to the server's own game, which lets a test change it without the client
    // having done anything.
    HostedGame& Invite() {
        CustomGameDescription request = RequestFor(2, 0, 1);
        request.Invitees->front().HalvexAccountID = me;
        return platform->Server.Games.StartCustomGame({.Id = ben, .Name = "Ben"}, request);
    }
    // Goes through the rows of the list as the client shows it and returns the title of the first
    // focused one. An empty string means that no row is marked.
    QString MarkedGame() {
        for (int row = 0; row < program->Menu.Running.Games()->rowCount(); ++row) {
            const auto game = program->Menu.Running.Games()->index(row, 0).data(Qt::UserRole).value<GameRow>();
            if (game.IsFocused) return game.Title;
        }
        return {};
    }

    const Guid ben = Register("Ben");
};

// Ann is ready in a game that Ben then gives up, so an ended game is listed beside the new
// invitation. Pressing four times on one spot must answer the invitation and leave the ended game
// alone.
TEST_F(InvitationsTest, ASecondPressHitsNoOtherGame) {
    for (const char* button : {"Accept", "Decline"}) {
        SCOPED_TRACE(button);
        HostedGame& ended = Invite();
        ended.SetReady(me);
        ended.Surrender(ben);
        const Guid invitation = Invite().State().Id;
        program->Menu.Screen.RunningClicked(invitation);
        loop.RunFor(1);
        const int rows = program->Menu.Running.Games()->rowCount();
        // The spot is worked out once, before the first press. Presses three and four therefore
        // land where the button used to be, on whatever has taken its place.
        const QPoint place = Middle(button);
        // The first two presses happen while no answer has come; the answers arrive after the
        // second, so the last two meet the changed list.
        platform->IsSlow = true;
        for (int presses = 0; presses < 4; ++presses) {
            QTest::mouseClick(&scene.Window(), Qt::LeftButton, {}, place);
            loop.RunFor(1);
            EXPECT_FALSE(program->Foundation.YesNo.Active()) << "the ended game has been put away";
            if (presses == 1) platform->AnswerAll();
        }
        // Turned off before the loop, so that calls made in response to an answer are not held
        // back in their turn.
        platform->IsSlow = false;
        while (platform->IsAwaited()) platform->AnswerAll();
        loop.RunFor(2);
        SavePicture("invitation-answered");
        const bool isAccepted = button == std::string("Accept");
        // An accepted invitation stays as a running game, a declined one leaves the list: with two
        // rows before, two remain after "Accept" and one after "Decline".
        EXPECT_EQ(program->Menu.Running.Games()->rowCount(), isAccepted ? rows : rows - 1);
        EXPECT_EQ(MarkedGame().isEmpty(), !isAccepted);
    }
}

/// The others' game goes on, whatever the person answers after a computer has got the seat.
TEST_F(InvitationsTest, EndWithTheSeat) {
    // Three people are needed here: when Ann's seat goes to a computer, Ben and Cleo still have a
    // game that a late answer could spoil.
    CustomGameDescription request = RequestFor(3, 0, 1);
    request.Invitees->at(0).HalvexAccountID = me;
    request.Invitees->at(1).HalvexAccountID = Register("Cleo");
    PlatformServer& server = platform->Server;
    HostedGame& game = server.Games.StartCustomGame({.Id = ben, .Name = "Ben"}, request);
    game.Surrender(me);
    // Both answers go straight to the server and both must be refused there, the refusal of the
    // invitation as much as its acceptance.
    for (const bool accepts : {false, true})
        EXPECT_ANY_THROW(server.Ask(me, GameCalls::CustomGameReply, {accepts, game.State().Id}));
    EXPECT_EQ(server.Games.RunningGamesOf(ben).size(), 1U);
}

// The answer itself fails in each round. Whether Ann hears of it depends on the invitation: if it
// has gone meanwhile, there is nothing left to try again, so no message may appear.
TEST_F(InvitationsTest, AreAnsweredWithoutAComplaintIfTheyAreGone) {
    const struct {
        const char* What;
        std::function<void(HostedGame& game)> Meanwhile;
        bool IsGone;
    } cases[]{{"called off", [this](HostedGame& game) { platform->Server.Games.CallOff(game.State().Id); }, true},
              {"accepted on another device", [this](HostedGame& game) { game.SetReady(me); }, true},
              {"a computer has the seat", [this](HostedGame& game) { game.Surrender(me); }, true},
              {"still there", [](HostedGame&) {}, false}};
    // Keeps only the latest text. The check below takes it out with std::exchange, so a message
    // from one case can't count for the next.
    struct : ports::NotificationsManager {
        void NewNotification(const QString& text, std::function<void()>) override { last = text; }
        QString last;
    } notices;
    for (const char* button : {"Decline", "Accept"}) {
        for (const auto& [what, meanwhile, isGone] : cases) {
            SCOPED_TRACE(button + std::string(", ") + what);
            HostedGame& game = Invite();
            program->Menu.Screen.RunningClicked(game.State().Id);
            loop.RunFor(1);
            meanwhile(game);
            platform->IsSlow = true;
            Click(button);
            loop.RunFor(1);
            // The held answer is refused here; whatever the client asks because of that is
            // answered normally below.
            platform->AnswerAll(true);
            platform->IsSlow = false;
            platform->AnswerAll();
            loop.RunFor(2);
            EXPECT_EQ(std::exchange(notices.last, {}), isGone ? "" : "Your answer has not arrived. Please try again.");
            EXPECT_EQ(program->Menu.Running.CurrentTab(), 1);
            // Only in the last case is the invitation still open, so it is withdrawn before the
            // next round adds another.
            if (!isGone) platform->Server.Games.CallOff(game.State().Id);
        }
    }

    // Whoever wants to play is told whether there is a game.
    for (const auto& [what, meanwhile, isGone] : cases) {
        SCOPED_TRACE(what);
        HostedGame& game = Invite();
        meanwhile(game);
        const Promise<Guid> accepted = program->Menu.Running.AcceptInvitation(game.State().Id);
        loop.RunFor(1);
        // Comparing the pointers is enough, because the name is bound to the very element of the
        // array. The promise stays unresolved for "called off" alone; in the other three cases
        // there is still a game to go to.
        EXPECT_EQ(accepted.IsResolved(), what != cases[0].What);
    }
}

// The count on the tab has to fall from 1 to 0 when Ann comes back to the page, without another
// Update(). The tab she had chosen there, number 2, must survive the refresh.
TEST_F(InvitationsTest, AreNoLongerCountedAfterAnAnswerFromAnotherDevice) {
    const auto count = [this] { return program->Menu.Screen.Count(MenuTab::RunningGames); };
    HostedGame& game = Invite();
    program->Menu.Running.Update();
    program->Menu.Running.chooseTab(2);
    program->Menu.Screen.GoToTab(MenuTab::Options);
    loop.RunFor(1);
    EXPECT_EQ(count(), 1);
    platform->Server.Games.CallOff(game.State().Id);
    program->Menu.Screen.GoToTab(MenuTab::RunningGames);
    loop.RunFor(1);
    EXPECT_EQ(program->Menu.Running.CurrentTab(), 2);
    EXPECT_EQ(count(), 0);
}

// News of an invitation may update the lists, but must not move the person from the tab or page
// they are on. Both messages that can bring the news are tried with the same game.
TEST_F(InvitationsTest, LeaveTheOpenPageAsItIs) {
    const Guid game = Invite().State().Id;
    NotifyCustomTwoPlayerGameCreated invitation;
    invitation.CreatorID = ben;
    invitation.GameId = game;
    invitation.GamePrefix = "ulvar";
    const std::function<void()> news[]{
        [&] { ports::LPManager::Instance().HandleMessage(invitation, false); },
        [&] { ports::LPManager::Instance().HandleMessage(StartGameStreamMessage(game, "ulvar"), false); }};
    for (const auto& come : news) {
        // The empty id names no game. Together with the choice of tab 2 it gives the page a state
        // that differs from the one an invitation would lead to.
        program->Menu.Screen.RunningClicked({});
        program->Menu.Running.chooseTab(2);
        loop.RunFor(1);
        come();
        loop.RunFor(3);
        EXPECT_EQ(program->Menu.Running.CurrentTab(), 2);
        program->Menu.Running.chooseTab(1);
        EXPECT_EQ(MarkedGame(), "Ben invites you");

        // The second half repeats the news over a page outside the running games, which must still
        // be at "Enter" afterwards.
        program->Menu.Tournament.Init({});
        loop.RunFor(1);
        come();
        loop.RunFor(3);
        EXPECT_EQ(program->Menu.Tournament.Page()->Current(), "Enter");
    }
}

// Ben's invitation counts as playing again only if rules, computers and their level match the last
// game. Otherwise "PlayAgain" starts a new game like the last one and leaves the invitation
// unanswered.
TEST_F(InvitationsTest, WhoPlaysAgainAcceptsOnlyTheSameGame) {
    using Request = CustomGameDescription;
    const auto changeRules = [](Request& request) {
        request.SerializedAdditionalGameData = RequestFor(2, 1, 2).SerializedAdditionalGameData;
    };
    const struct {
        const char* What;
        /// How the game to which Ben invites Ann differs from the last one.
        std::function<void(Request&)> Change;
        bool IsAccepted;
    } cases[]{{"the same game", [](Request&) {}, true},
              {"other rules", changeRules, false},
              {"a stronger computer", [](Request& request) { request.Invitees->back().AiLevel = 4; }, false},
              {"no computer", [](Request& request) { request.Invitees->pop_back(); }, false}};
    Platform& games = platform->Server.Games;
    // Builds the same game for either host: one guest in front, one computer of level 3 at the
    // back. The change is applied last, so it can override the level or remove the computer.
    const auto order = [&](const Guid& host, const Guid& guest,
                           const std::function<void(Request&)>& change) -> HostedGame& {
        Request request = RequestFor(2, 1, 1);
        request.Invitees->front().HalvexAccountID = guest;
        request.Invitees->back().AiLevel = 3;
        change(request);
        return games.StartCustomGame({.Id = host, .Name = host == me ? "Ann" : "Ben"}, request);
    };
    for (const auto& [what, change, isAccepted] : cases) {
        SCOPED_TRACE(what);
        HostedGame& last = order(me, ben, [](Request&) {});
        last.SetReady(ben);
        last.Surrender(ben);
        program->Menu.Screen.ReloadGame(last.State().Id, false);
        loop.RunFor(5);
        const Guid invitation = order(ben, me, change).State().Id;
        program->Menu.Running.Update();
        loop.RunFor(1);
        EXPECT_EQ(program->Game.Bar.Text().contains("invites you to play again"), isAccepted);
        SavePicture("play-again");
        Click("PlayAgain");
        loop.RunFor(5);

        const std::vector<Guid> running = games.RunningGamesOf(me);
        // After a match Ann has just the invitation. After a mismatch she has two games, Ben's
        // invitation and the one she has started.
        EXPECT_EQ(running.size(), isAccepted ? 1 : 2);
        for (const Guid& id : running) {
            const Game& game = games.Find(id).State();
            // Ann is ready in the accepted invitation or in her own new game, but not in an
            // invitation that differs.
            EXPECT_EQ(Contains(*game.NetworkGameInfos->Ready, me), isAccepted || id != invitation);
            if (id != invitation) {
                EXPECT_EQ(game.PlayerGuidsSorted.size(), 3);
                EXPECT_TRUE(game.Players.Contains(ben)) << "though he gave up";
                // Has to stop the test on failure, since the next line reads the first entry of
                // the map. The level must be 3 from the last game, even where the invitation asked
                // for 4.
                ASSERT_EQ(game.NetworkGameInfos->AiPlayersLevelMap->size(), 1);
                EXPECT_EQ(game.NetworkGameInfos->AiPlayersLevelMap->begin()->second, 3);
            }
            games.CallOff(id);
        }
    }
}

TEST_F(InvitationsTest, WhoHasDeclinedOnAnotherDeviceCanPlayAgain) {
    // The order counts: the second round replaces the server's handler for replies and doesn't put
    // it back, while the first round needs the original one.
    for (const bool isDeclined : {true, false}) {
        SCOPED_TRACE(isDeclined ? "declined" : "only refused");
        HostedGame& last = Invite();
        last.SetReady(me);
        last.Surrender(ben);
        program->Menu.Screen.ReloadGame(last.State().Id, false);
        loop.RunFor(5);
        const Guid invitation = Invite().State().Id;
        program->Menu.Running.Update();
        loop.RunFor(1);
        ASSERT_TRUE(program->Game.Bar.Text().contains("invites you to play again"));
        if (isDeclined) {
            // The reply bypasses the client, whose bar goes on offering an invitation that has
            // been declined.
            platform->Server.Ask(me, GameCalls::CustomGameReply, {false, invitation});
        } else {
            platform->Server.On(
                GameCalls::CustomGameReply,
                [](const Guid&, const CustomGameReplySignal&) -> EmptySignal { throw std::runtime_error("Not now"); });
        }
        Click("PlayAgain");
        loop.RunFor(5);
        const std::vector<Guid> running = platform->Server.Games.RunningGamesOf(me);
        // One game in both rounds, for different reasons: after the decline a new one has been
        // made, while after the refused reply the invitation still stands and no second game may
        // join it.
        EXPECT_EQ(running.size(), 1);
        for (const Guid& id : running) platform->Server.Games.CallOff(id);
    }
}

// However often the button is pressed and the wait cancelled, one game must come of it. Late
// answers may take Ann to the running games only if she is still waiting.
TEST_F(InvitationsTest, PlayingAgainMakesOneGameAndLeadsNobodyAway) {
    Platform& games = platform->Server.Games;
    struct : ports::NotificationsManager {
        void NewNotification(const QString& text, std::function<void()>) override { shown << text; }
        QStringList shown;
    } notices;
    // P presses "Play again", C cancels the wait, L waits until the answer counts as lost, O leaves for the options,
    // and the platform answers at the end.
    for (const std::string steps : {"P", "PP", "PC", "PCP", "PCO", "PCLP"}) {
        SCOPED_TRACE(steps);
        HostedGame& last = Invite();
        last.SetReady(me);
        last.Surrender(ben);
        program->Menu.Screen.ReloadGame(last.State().Id, false);
        loop.RunFor(5);
        platform->IsSlow = true;
        for (const char step : steps) {
            if (step == 'P') Click("PlayAgain");
            if (step == 'C') {
                loop.RunFor(5);
                Click("Cancel");
            }
            if (step == 'L') loop.RunFor(15);
            if (step == 'O') {
                program->Game.Screen.ToMainMenuClicked();
                loop.RunFor(3);
                program->Menu.Screen.GoToTab(MenuTab::Options);
            }
            loop.RunFor(1);
        }
        platform->IsSlow = false;
        while (platform->IsAwaited()) platform->AnswerAll();
        loop.RunFor(4);
        // Told later means cancelled but not yet given up as lost: true for "PC", "PCP" and "PCO",
        // false for "P", "PP" and "PCLP".
        const bool isToldLater = steps.find('C') != std::string::npos && steps.find('L') == std::string::npos;
        // removeAll returns how many it has found and also takes them out, so the next sequence
        // starts without old messages.
        EXPECT_EQ(notices.shown.removeAll("New Game started!") > 0, isToldLater);
        const std::vector<Guid> running = games.RunningGamesOf(me);
        EXPECT_EQ(running.size(), 1);
        // After "PC" nobody waits any more, so Ann stays in the ended game. "PCO" must leave her
        // in the options, and the other sequences end at the running games.
        const bool staysInGame = steps == "PC";
        EXPECT_EQ(program->Menu.Screen.Shown(), !staysInGame);
        const MenuTab tab = steps == "PCO" ? MenuTab::Options : MenuTab::RunningGames;
        EXPECT_TRUE(staysInGame || program->Menu.Screen.Tab() == tab);
        for (const Guid& id : running) games.CallOff(id);
    }
}

}  // namespace
}  // namespace ulvar
