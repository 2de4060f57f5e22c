#include "client/core/Preferences.h"
#include "client/menu/games/ReplaysManager.h"
#include "client/ports/online/Diagnostics.h"
#include "client/program/Program.h"
#include "rules/protocol/GameSummary.h"
#include "tests/client/support/OwnFolder.h"
#include "tests/client/support/PlatformStandIn.h"
#include "tests/client/support/ScreenTest.h"
#include "tests/support/platform/OnlineTable.h"

namespace ulvar {
namespace {

/// The platform with a friend of the user. Developers see what it offers before others do.
struct Connection : PlatformStandIn, ports::HalvexIdentityManager, ports::ProfileRepo, ports::DebugViewManager {
    Connection() {
        On(SocialCalls::Friends, [](const GuidSignal&) {
            FriendInfo bo{.HalvexAccountID = {7, 2}, .DisplayName = "Bo", .AcceptedSelf = true, .AcceptedOther = true};
            bo.GamesInfo.SetLastOnline("ulvar", PlatformTime);
            FriendInfosSignal friends;
            friends.Friends.emplace().push_back(bo);
            return Resolved(friends);
        });
        On(GameCalls::CustomGame, [this](const CustomGameSignal& order) {
            ordered = games.StartCustomGame(Creator(), *order.CustomGameDescription).State().Id;
            return Resolved(GuidSignal(ordered));
        });
        On(GameCalls::MyGamesCompact, [this](const EmptySignal&) {
            MyGamesCompactReplySignal reply;
            reply.ServerTime = PlatformTime();
            reply.RunningGames.emplace().push_back(Summarize(games.Find(ordered).State()));
            return Resolved(reply);
        });
        On(GameCalls::GameAsTurnSteps, [this](const GuidSignal& game) {
            GameAsTurnStepsReplySignal reply;
            reply.GameAsTurnSteps = games.Find(game.Guid).Stored();
            return Resolved(reply);
        });
    }

    bool Developer() const override { return true; }
    Guid HalvexId() const override { return Creator().Id; }
    Promise<QString> RegisterOrLogin() override { return Resolved(QString()); }
    Promise<HalvexAccountInfo> Profile(const Guid& id) override {
        return Resolved(HalvexAccountInfo{.HalvexId = id, .DisplayName = "Mira"});
    }

    ulvar::Platform games{PlatformTime, PlayAtRandom};
    Guid ordered;
};

class OnlineMenuTest : public ScreenTest {
protected:
    OwnFolder folder;

    OnlineMenuTest() {
        scene.Window().resize(1920, 1080);
        Prefs().SetInt("FirstTime", 0);
        Prefs().SetInt("Speed", 4);
        program = std::make_unique<Program>();
        connection = std::make_unique<Connection>();
        Press(Qt::Key_Space);
        loop.RunFor(2);
    }
    void Choose(const QString& name) {
        Click(name);
        loop.RunFor(1);
    }

    std::unique_ptr<Program> program;
    /// It comes last, so that everybody finds this one.
    std::unique_ptr<Connection> connection;
};

TEST_F(OnlineMenuTest, AGameWithAFriendIsOrderedListedAndOpened) {
    for (const char* step : {"CasualGame", "Candidate1", "Play"}) Choose(step);
    ASSERT_FALSE(connection->ordered.IsEmpty());
    loop.RunFor(2);
    SavePicture("menu-game-with-friend");
    Choose("Game" + QString::fromStdString(connection->ordered.ToString()));
    loop.RunFor(3);
    SavePicture("menu-game-with-friend-open");
    const GameData* open = program->Services.Games.CurrentGameOrNull();
    ASSERT_TRUE(open);
    EXPECT_FALSE(open->IsLocal);
    EXPECT_EQ(open->Data->Map, connection->games.Find(connection->ordered).State().Map);
}

TEST_F(OnlineMenuTest, AFinishedGameIsPlayedAgain) {
    Table table(2, 0, 4);
    do {
        table.Deliver();
    } while (table.PlayTurn());
    const Game& played = table.host.State();
    GameReplayData record{.GameId = played.Id,
                          .GameStartTime = PlatformTime(),
                          .GameEndTime = PlatformTime(),
                          .PlayerOrder = played.PlayerGuidsSorted,
                          .TurnSteps = table.host.Stored().TurnSteps,
                          .AdditionalGameData = table.host.Stored().AdditionalGameData,
                          .Version = table.host.Stored().Version};
    for (const Guid& id : record.PlayerOrder) record.PlayerDict.Set(id, {.Name = played.Players[id].Name});
    connection->On(SocialCalls::ConcreteReplay, [&](const GuidSignal&) {
        GameReplayDataSignal reply;
        reply.Replay = record;
        return Resolved(reply);
    });
    ReplaysManager replays;
    replays.Show({record}, true);
    QQuickItem& list = Show("Ulvar.Menu", "ReplayList", {{"manager", QVariant::fromValue(&replays)}});
    list.setPosition({300, 300});
    list.setSize({1100, 500});
    Click("Replay" + QString::fromStdString(played.Id.ToString()));
    list.setVisible(false);
    loop.RunFor(3);
    SavePicture("replay");
    const auto game = [&]() -> const Game& { return *program->Services.Games.CurrentGame().Data; };
    for (int seconds = 0; seconds < 600 && !game().MetaGameInfos.GameEnded; seconds++) loop.RunFor(1);
    loop.RunFor(3);
    SavePicture("replay-end");
    EXPECT_TRUE(game().MetaGameInfos.GameEnded);
    EXPECT_EQ(game().Map, played.Map);
}

}  // namespace
}  // namespace ulvar
