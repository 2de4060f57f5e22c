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

    HostedGame& Invite() {
        CustomGameDescription request = RequestFor(2, 0, 1);
        request.Invitees->front().HalvexAccountID = me;
        return platform->Server.Games.StartCustomGame({.Id = ben, .Name = "Ben"}, request);
    }
    QString MarkedGame() {
        for (int row = 0; row < program->Menu.Running.Games()->rowCount(); ++row) {
            const auto game = program->Menu.Running.Games()->index(row, 0).data(Qt::UserRole).value<GameRow>();
            if (game.IsFocused) return game.Title;
        }
        return {};
    }

    const Guid ben = Register("Ben");
};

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
        const QPoint place = Middle(button);
        platform->IsSlow = true;
        for (int presses = 0; presses < 4; ++presses) {
            QTest::mouseClick(&scene.Window(), Qt::LeftButton, {}, place);
            loop.RunFor(1);
            EXPECT_FALSE(program->Foundation.YesNo.Active()) << "the ended game has been put away";
            if (presses == 1) platform->AnswerAll();
        }
        platform->IsSlow = false;
        while (platform->IsAwaited()) platform->AnswerAll();
        loop.RunFor(2);
        SavePicture("invitation-answered");
        const bool isAccepted = button == std::string("Accept");
        EXPECT_EQ(program->Menu.Running.Games()->rowCount(), isAccepted ? rows : rows - 1);
        EXPECT_EQ(MarkedGame().isEmpty(), !isAccepted);
    }
}

/// The others' game goes on, whatever the person answers after a computer has got the seat.
TEST_F(InvitationsTest, EndWithTheSeat) {
    CustomGameDescription request = RequestFor(3, 0, 1);
    request.Invitees->at(0).HalvexAccountID = me;
    request.Invitees->at(1).HalvexAccountID = Register("Cleo");
    PlatformServer& server = platform->Server;
    HostedGame& game = server.Games.StartCustomGame({.Id = ben, .Name = "Ben"}, request);
    game.Surrender(me);
    for (const bool accepts : {false, true})
        EXPECT_ANY_THROW(server.Ask(me, GameCalls::CustomGameReply, {accepts, game.State().Id}));
    EXPECT_EQ(server.Games.RunningGamesOf(ben).size(), 1U);
}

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
        program->Menu.Screen.RunningClicked({});
        program->Menu.Running.chooseTab(2);
        loop.RunFor(1);
        come();
        loop.RunFor(3);
        EXPECT_EQ(program->Menu.Running.CurrentTab(), 2);
        program->Menu.Running.chooseTab(1);
        EXPECT_EQ(MarkedGame(), "Ben invites you");

        program->Menu.Tournament.Init({});
        loop.RunFor(1);
        come();
        loop.RunFor(3);
        EXPECT_EQ(program->Menu.Tournament.Page()->Current(), "Enter");
    }
}

}  // namespace
}  // namespace ulvar
