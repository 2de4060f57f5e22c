/*
 * Drives the program's online pages by clicking items by name, while a platform in memory answers
 * their calls. The fixture sets preferences, builds the program, puts the connection in place
 * after it and skips the intro. A test then adds its own handlers before clicking towards the page
 * that needs them. Games ordered through the menu live in a real game platform inside the
 * connection, so a test can compare what the program opened with what is stored there.
 */
#include "client/core/Preferences.h"
#include "client/foundation/dialogs/Cover.h"
#include "client/menu/games/ReplaysManager.h"
#include "client/program/Program.h"
#include "client/stage/Surfaces.h"
#include "rules/protocol/GameSummary.h"
#include "tests/client/support/PlatformStandIn.h"
#include "tests/client/support/ScreenTest.h"
#include "tests/support/platform/OnlineTable.h"

namespace ulvar {
namespace {

/// The platform with a friend of the user.
struct Connection : PlatformStandIn, ports::HalvexIdentityManager, ports::ProfileRepo {
    Connection() {
        Accept(GameCalls::GetNextGame, GameCalls::RequestChatThreadForGame, GameCalls::RequestGameMessages,
               GameCalls::Statistics, MatchMakingCalls::MatchMakingRequestInfo,
               SocialCalls::MyChatThreadInfosWithFriends, TournamentCalls::AvailableKoTournaments);
        On(SocialCalls::Friends, [](const GuidSignal&) {
            // With both sides accepted, Bo counts as a friend. AcceptedSelf = false would make him
            // an open request instead.
            FriendInfo bo{.HalvexAccountID = {7, 2}, .DisplayName = "Bo", .AcceptedSelf = true, .AcceptedOther = true};
            bo.GamesInfo.SetLastOnline("ulvar", PlatformTime);
            FriendInfosSignal friends;
            // The list is absent at first and has to be created before Bo can go in.
            friends.Friends.emplace().push_back(bo);
            return Resolved(friends);
        });
        // Carries out the order at once and keeps the id in ordered. The two handlers below and
        // the tests find the game by it.
        On(GameCalls::CustomGame, [this](const CustomGameSignal& order) {
            ordered = games.StartCustomGame(Creator(), *order.CustomGameDescription).State().Id;
            return Resolved(GuidSignal(ordered));
        });
        On(GameCalls::MyGamesCompact, [this](const EmptySignal&) {
            MyGamesCompactReplySignal reply;
            reply.ServerTime = PlatformTime();
            // The game is looked up at the time of the call, so the summary follows its present
            // state.
            reply.RunningGames.emplace().push_back(Summarize(games.Find(ordered).State()));
            return Resolved(reply);
        });
        On(GameCalls::GameAsTurnSteps, [this](const GuidSignal& game) {
            GameAsTurnStepsReplySignal reply;
            reply.GameAsTurnSteps = games.Find(game.Guid).Stored();
            return Resolved(reply);
        });
    }

    Guid HalvexId() const override { return Creator().Id; }
    Promise<QString> RegisterOrLogin() override {
        // The hook runs before the promise is handed back, so a test can act at the very moment a
        // page asks for a sign-in.
        onSignIn();
        return Resolved(QString());
    }
    Promise<HalvexAccountInfo> Profile(const Guid& id) override {
        // Whoever is asked for is called Mira, under the id that came in.
        return Resolved(HalvexAccountInfo{.HalvexId = id, .DisplayName = "Mira"});
    }

    ulvar::Platform games{PlatformTime, PlayAtRandom};
    Guid ordered;
    // It does nothing by default instead of being empty, since calling an empty std::function
    // throws.
    std::function<void()> onSignIn = [] {};
};

class OnlineMenuTest : public ScreenTest {
protected:
    OnlineMenuTest() {
        scene.Window().resize(1920, 1080);
        // The preferences are written before the program exists, so that whatever it reads while
        // starting finds them.
        Prefs().SetInt("FirstTime", 0);
        Prefs().SetInt("Speed", 4);
        program = std::make_unique<Program>();
        connection = std::make_unique<Connection>();
        program->Menu.Intro.SkipAll();
        loop.RunFor(2);
    }
    void Choose(const QString& name) {
        Click(name);
        loop.RunFor(1);
    }

    // Members are destroyed in reverse order, so the connection goes first and the program
    // outlives it.
    std::unique_ptr<Program> program;
    /// It comes last, so that everybody finds this one.
    std::unique_ptr<Connection> connection;
};

TEST_F(OnlineMenuTest, AGameWithAFriendIsOrderedListedAndOpened) {
    for (const char* step : {"CasualGame", "Candidate2", "Play"}) Choose(step);
    // The item clicked below is named after this id, so without an order the rest of the test
    // would mean nothing.
    ASSERT_FALSE(connection->ordered.IsEmpty());
    loop.RunFor(2);
    SavePicture("menu-game-with-friend");
    Choose("Game" + QString::fromStdString(connection->ordered.ToString()));
    loop.RunFor(3);
    SavePicture("menu-game-with-friend-open");
    const GameData* open = program->Services.Games.CurrentGameOrNull();
    ASSERT_TRUE(open);
    // Not being local shows that the game came through the platform, and the equal map shows that
    // it is the one ordered.
    EXPECT_FALSE(open->IsLocal);
    EXPECT_EQ(open->Data->Map, connection->games.Find(connection->ordered).State().Map);
}

TEST_F(OnlineMenuTest, ASettingThatForbidsTheGameSaysSoAmongTheSettings) {
    // These have to be set before the clicks that open the game's page, which is to show their
    // effect.
    Prefs().SetInt("FirstGameSetup", 0);
    Prefs().SetInt("FactionAuction", 1);
    Prefs().SetInt("FactionSelectionMethod", 2);
    for (const char* step : {"CasualGame", "Candidate1", "Candidate2", "Change settings"}) Choose(step);
    SavePicture("menu-settings-forbid-game");
    // Two things are checked: the game cannot be started, and the reason stands among the settings
    // opened last.
    EXPECT_FALSE(Find("Play")->isEnabled());
    EXPECT_TRUE(Find("With assigned factions and an auction, no computer can take part."));
}

TEST_F(OnlineMenuTest, WhoeverHasToSignInForAPageCanTypeAtOnce) {
    // Stands for a platform that asks for a name and password in the middle of opening a page. The
    // focus check then proves that no extra click into the field is needed.
    connection->onSignIn = [this] { program->Identity.Credentials.RetrieveCredentials(); };
    Choose("Menumessages");
    EXPECT_TRUE(Find("UserName")->hasActiveFocus());
}

TEST_F(OnlineMenuTest, AFinishedGameIsPlayedAgain) {
    Table table(2, 0, 4);
    // Delivers once before the first turn and again after each turn that was played, until
    // PlayTurn finds nothing more to do.
    do {
        table.Deliver();
    } while (table.PlayTurn());
    const Game& played = table.host.State();
    // Built from what the host has stored, so the replay has to reach the same end from the turn
    // steps.
    GameReplayData record{.GameId = played.Id,
                          .GameStartTime = PlatformTime(),
                          .GameEndTime = PlatformTime(),
                          .PlayerOrder = played.PlayerGuidsSorted,
                          .TurnSteps = table.host.Stored().TurnSteps,
                          .AdditionalGameData = table.host.Stored().AdditionalGameData,
                          .Version = table.host.Stored().Version};
    for (const Guid& id : record.PlayerOrder) record.PlayerDict.Set(id, {.Name = played.Players[id].Name});
    // The handler refers to the local record, which therefore has to live through the clicks and
    // frames below.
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
    // Hidden so that the list does not cover the replayed game in the pictures.
    list.setVisible(false);
    loop.RunFor(3);
    SavePicture("replay");
    // Fetches the current game anew at each use, so no reference is kept across frames in which it
    // might be replaced.
    const auto game = [&]() -> const Game& { return *program->Services.Games.CurrentGame().Data; };
    // Stops as soon as the game has ended, and after 600 steps of one second at the latest. A
    // replay that gets stuck thus fails the check below instead of running forever.
    for (int seconds = 0; seconds < 600 && !game().MetaGameInfos.GameEnded; seconds++) loop.RunFor(1);
    loop.RunFor(3);
    SavePicture("replay-end");
    EXPECT_TRUE(game().MetaGameInfos.GameEnded);
    EXPECT_EQ(game().Map, played.Map);
}

TEST_F(OnlineMenuTest, PeopleFindLobbiesRankedGamesAndTournaments) {
    Lobby lobby({7, 2}, "Evening in the rift", GameType::Casual, false, true, 4, 0, 0, true, nullptr, PlatformTime());
    lobby.ChatThread->ChatThreadId = "lobbychat" + lobby.Id.ToString();
    // The first entry spells out the tuple type and the braced ones are converted to it. The last
    // message contains tags, so the pictures show how the chat treats markup that somebody typed.
    for (const auto& [sender, author, words] : {std::tuple(Guid{7, 2}, "Tomas", "Ten sectors, and no auction please."),
                                                {Creator().Id, "Mira", "Fine by me. Lena comes at eight."},
                                                {Guid{7, 2}, "Tomas", "Please enable <b>Turn order by passing</b>."}}) {
        lobby.ChatThread->AddChatMessage(
            {.Message = words, .Author = author, .TimeUTC = FrameLoop::UtcNow(), .Sender = sender});
    }
    connection->On(LobbyCalls::LobbysInfo, [](const EmptySignal&) {
        LobbysInfoReplySignal counts;
        // std::tie assigns by position: 214 players online, 1 public lobby, 1 hosted, 2 of one's
        // own and 1 invitation.
        std::tie(counts.OnlinePlayersCount, counts.PublicLobbysCount, counts.HostedLobbysCount, counts.MyLobbysCount,
                 counts.MyInvitesCount) = std::tuple(214, 1, 1, 2, 1);
        return Resolved(counts);
    });
    connection->On(LobbyCalls::GlobalChat, [&](const EmptySignal&) {
        ChatThreadSignal chat;
        // The global chat is given the lobby's own thread, so the same three messages serve both
        // places.
        chat.ChatThread = lobby.ChatThread;
        return Resolved(chat);
    });
    connection->On(LobbyCalls::OnlinePlayers, [](const EmptySignal&) {
        PlayerListReplySignal players;
        players.Players = {{.Id = {7, 3}, .Name = "Bo"}, {.Id = {7, 4}, .Name = "Anouk"}};
        return Resolved(players);
    });
    connection->On(LobbyCalls::PublicLobbys, [&](const EmptySignal&) {
        CompactLobbyListReplySignal list;
        list.Lobbys.emplace().emplace_back(lobby);
        return Resolved(list);
    });
    connection->On(LobbyCalls::Lobby, [&](const GuidSignal&) {
        LobbyReplySignal reply;
        reply.Lobby = lobby;
        return Resolved(reply);
    });
    // Stays empty until the program quits a lobby, so the comparison below also fails if no such
    // call comes.
    Guid left;
    connection->On(LobbyCalls::QuitLobby, [&](const GuidSignal& signal) {
        left = signal.Guid;
        return Resolved(EmptySignal());
    });

    Choose("Lobbies");
    SavePicture("lobby-chat");
    Choose("New lobby");
    SavePicture("lobby-new");
    Choose("Public lobbies");
    SavePicture("lobby-list");
    Choose("Evening in the rift");
    SavePicture("lobby-room");
    EXPECT_EQ(program->Menu.Lobbies.Room.Current()->Id, lobby.Id);
    // Goes back from the room in the narrow layout, then returns to the wide one for the remaining
    // pages.
    program->Foundation.Arrangement.ToggleDesktopView(false);
    loop.RunFor(1);
    SavePicture("lobby-room-mobile");
    Choose("Back");
    SavePicture("lobby-list-mobile");
    program->Foundation.Arrangement.ToggleDesktopView(true);
    loop.RunFor(1);
    EXPECT_EQ(left, lobby.Id) << "the platform still tells of a lobby that nobody looks at";

    for (const char* step : {"Play", "RankedGame"}) Choose(step);
    SavePicture("ranked-games");
    for (const char* step : {"CancelRankedGames", "Tournament"}) Choose(step);
    SavePicture("tournament");
    Choose("Back");
    // Finding the local game shows that Back has led to the choice of games again.
    EXPECT_TRUE(Find("LocalGame"));
}

TEST_F(OnlineMenuTest, WhoeverWaitsForThePlatformCanSignIn) {
    // The sign-in opens first and the cover second, the order in which the cover could take the
    // clicks.
    program->Identity.Credentials.RetrieveCredentials();
    Cover(nullptr, "Sending your turn", {}, 0, "To the menu");
    loop.RunFor(1);
    const QQuickItem* button = Find("SignIn");
    ASSERT_TRUE(button);
    // Being found is not enough: a press on the middle of the button has to reach it and not the
    // cover.
    EXPECT_TRUE(Surfaces(scene.Window()).Gets(*button, MiddleOf(*button)));
    SavePicture("sign-in-over-cover");
}

}  // namespace
}  // namespace ulvar
