#include "client/commands/core/GameHolder.h"
#include "client/commands/lifecycle/SavedGames.h"
#include "client/menu/games/GameDownloads.h"
#include "client/menu/newgame/NewGameSetupManager.h"
#include "client/menu/start/GameStarts.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/identity/People.h"
#include "tests/client/support/ClientTest.h"
#include "tests/client/support/PlatformStandIn.h"
#include "tests/support/platform/OnlineTable.h"

#include <QDir>
#include <QFile>
#include <QTemporaryDir>

namespace ulvar {
namespace {

/// The ways into a game when something is in the way.
class GameStartsTest : public ClientTest {
protected:
    struct Menu : ports::MenuScreenManager {
        explicit Menu(std::string& notes) : notes_(notes) {}
        Promise<> RunningClicked(const Guid& game) override {
            notes_ += game.IsEmpty() ? "list" : "list at the game";
            return Resolved();
        }
        std::string& notes_;
    };
    // Runs the block's action at once, as if people had confirmed it, so "told, " stands before
    // whatever that action notes.
    struct Message : ports::LoadingBlockerManager {
        explicit Message(std::string& notes) : notes_(notes) {}
        void ShowBlock(const Block& block) override {
            notes_ += "told, ";
            if (block.Action) block.Action();
        }
        std::string& notes_;
    };
    struct Account : ports::HalvexIdentityManager {
        explicit Account(std::string& notes) : notes_(notes) {}
        Promise<QString> RegisterOrLogin() override { return Resolved(QString()); }
        void Logout() override { notes_ += "signed out, "; }
        Guid HalvexId() const override { return id; }
        Guid id{3, 1};
        std::string& notes_;
    };

    struct List : ports::OnlinePlayManager {
        explicit List(std::string& notes) : notes_(notes) {}
        void OpenNextAtGamesOf(GameType) override { notes_ += "casual games, "; }
        std::string& notes_;
    };

    std::string TakeNotes() { return std::exchange(notes, {}); }

    std::string notes;
    Menu menu{notes};
    Message message{notes};
    Account account{notes};
    List list{notes};
    PlatformStandIn platform;
    GameHolder holder;
    // Has to stand before saves, which takes its path on construction.
    QTemporaryDir folder;
    SavedGames saves{folder.path()};
    GameDownloads downloads;
};

TEST_F(GameStartsTest, WhoCannotPlayIsToldWhyAndSeesTheList) {
    GameStarts::ReopenLocal({1, 1}, "lost");
    EXPECT_EQ(TakeNotes(), "told, list");

    QDir(folder.path()).mkpath("games");
    // Unlike the game before, this one has a file, but with nothing in it except an opening brace.
    // Both have to end the same way.
    QFile file(folder.filePath("games/broken.gam"));
    ASSERT_TRUE(file.open(QFile::WriteOnly));
    file.write("{");
    file.close();
    GameStarts::ReopenLocal({1, 2}, "broken");
    EXPECT_EQ(TakeNotes(), "told, list");

    // The platform knows nothing about it.
    platform.Accept(GameCalls::GameAsTurnSteps);
    GameStarts::ReopenOnline({1, 3});
    EXPECT_EQ(TakeNotes(), "told, list");
    platform.On(GameCalls::GameAsTurnSteps, [](const GuidSignal&) { return Rejected(GameAsTurnStepsReplySignal()); });
    GameStarts::ReopenOnline({1, 3});
    EXPECT_EQ(TakeNotes(), "told, list");

    // The call asks for a sign-in, and somebody else signs in.
    platform.On(GameCalls::GameAsTurnSteps, [this](const GuidSignal&) {
        // The account changes while the call is under way, so the refusal arrives for somebody who
        // is no longer signed in. Whoever is there now is told nothing.
        account.id = {3, 2};
        return Rejected(GameAsTurnStepsReplySignal());
    });
    GameStarts::ReopenOnline({1, 3});
    EXPECT_EQ(TakeNotes(), "");

    // Another way into a game was faster.
    holder.SetCurrentGameGuid({1, 4});
    // The handler sets the account to {3, 2} again, which it is already. So nobody changes this
    // time, and the silence comes from the current game {1, 4}.
    GameStarts::ReopenOnline({1, 3});
    EXPECT_EQ(TakeNotes(), "");
}

TEST_F(GameStartsTest, AGameOnScreenIsNotExchangedByALateDownload) {
    Table table(2, 0, 1);
    const Guid id = table.host.State().Id;
    Deferred<GameAsTurnStepsReplySignal> answer;
    platform.On(GameCalls::GameAsTurnSteps, [&](const GuidSignal&) { return answer; });
    // Puts a fresh Deferred in place before it resolves the old one, so the next request waits for
    // an answer of its own.
    const auto download = [&] {
        GameAsTurnStepsReplySignal reply;
        reply.GameAsTurnSteps = table.host.Stored();
        std::exchange(answer, {}).Resolve(reply);
        return holder.Find(id)->Data;
    };
    downloads.GetGame(id);
    const GamePtr opened = download();
    downloads.GetGame(id);
    // The second request is already under way when the game comes on screen. Its answer must leave
    // the holder's object alone, or the screen would go on with one that the holder has given up.
    holder.SetCurrentGameGuid(id);
    EXPECT_EQ(download(), opened);
}

TEST_F(GameStartsTest, AnOrderedGameMayComeLate) {
    const Deferred<GuidSignal> answer;
    platform.On(GameCalls::CustomGame, [&](const CustomGameSignal&) { return answer; });
    GameStarts::StartCustom({{{"Mira"}}, {{"Bo"}}});
    loop.RunFor(14);
    EXPECT_EQ(TakeNotes(), "");
    // Nothing happens within 14 seconds, but something does within 16, so the wait ends in
    // between. The list learns its tab before the message appears, because the message's action
    // opens it.
    loop.RunFor(2);
    EXPECT_EQ(TakeNotes(), "casual games, told, list") << "and nobody is signed out";
    answer.Resolve(GuidSignal({2, 1}));
    EXPECT_EQ(TakeNotes(), "");

    // The same Deferred is resolved already, so this order is answered at once with game {2, 1},
    // and the menu receives a game that isn't empty.
    GameStarts::StartCustom({{{"Mira"}}, {{"Bo"}}});
    EXPECT_EQ(TakeNotes(), "list at the game");
}

TEST_F(GameStartsTest, FriendsWhoComeLateDoNotJoinAnotherGame) {
    const Deferred<FriendInfosSignal> friends;
    platform.On(SocialCalls::Friends, [&](const GuidSignal&) { return friends; });
    NewGameSetupManager seats;
    // Joins those on seats with those who wait, so a newcomer in either place changes the text.
    const auto names = [&] {
        QString text;
        for (const Sitter& sitter : seats.Seats()) text += sitter.Name + '.';
        for (const Sitter& sitter : seats.Waiting()) text += sitter.Name + '.';
        return text;
    };
    seats.InitCustomGame();
    seats.InitLocalGame();
    const QString before = names();
    friends.Resolve(FriendInfosSignal());
    loop.RunFrame();
    EXPECT_EQ(names(), before);
}

TEST_F(GameStartsTest, ThePlatformGetsComputersUnderItsOwnName) {
    CustomGameSignal order;
    platform.On(GameCalls::CustomGame, [&](const CustomGameSignal& signal) {
        order = signal;
        return Resolved(GuidSignal({2, 1}));
    });
    platform.On(SocialCalls::Friends, [&](const GuidSignal&) {
        FriendInfo bo{.DisplayName = "Bo"};
        bo.AcceptedSelf = bo.AcceptedOther = true;
        bo.GamesInfo.SetLastOnline("ulvar", FrameLoop::UtcNow);
        FriendInfosSignal reply;
        reply.Friends = {bo};
        return Resolved(reply);
    });
    NewGameSetupManager seats;
    seats.InitCustomGame();
    for (const int candidate : {1, 2}) seats.seat(candidate);
    seats.PlayClicked();
    loop.RunFor(1);
    ASSERT_TRUE(order.CustomGameDescription);
    // Candidates 1 and 2 sit down in this order, so index 1 of the invitees is the second of them,
    // the computer.
    const FriendInfo& computer = order.CustomGameDescription->Invitees->at(1);
    EXPECT_TRUE(computer.IsAI);
    EXPECT_EQ(computer.DisplayName, "AI");
    EXPECT_EQ(computer.AvatarElements, std::vector<std::string>{"avatars/AI_2"});
}

}  // namespace
}  // namespace ulvar
