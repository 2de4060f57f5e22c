#include "client/menu/lobby/RankedGamesManager.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/game/Chat.h"
#include "client/ports/game/History.h"
#include "client/ports/game/Planning.h"
#include "client/ports/identity/People.h"
#include "client/ports/menu/Games.h"
#include "client/ports/menu/Start.h"
#include "rules/protocol/Messages.h"
#include "tests/client/support/GameTest.h"
#include "tests/client/support/PlatformStandIn.h"
#include "tests/client/support/SignedIn.h"
#include "tests/platform/PlatformServer.h"

namespace ulvar {
namespace {

/// Where somebody is when the news come.
enum class Place { Menu, OtherGame, Planning, Game, History };
constexpr Place Places[]{Place::Menu, Place::OtherGame, Place::Planning, Place::Game, Place::History};

/// Ann and Ben play, Cleo is a friend of both, and Dan knows nobody. What happens, happens on a whole platform. Each of
/// them reads what it pushes, at a client that is wherever the test wants it to be.
class NewsForEverybodyTest : public GameTest {
protected:
    NewsForEverybodyTest() {
        nothing.Accept(MatchMakingCalls::MatchMakingRequestInfo);
        // The client may ask for a summary of a game while it handles news. The platform answers
        // in the name of whoever reads at that moment, and with the state after the event.
        nothing.On(GameCalls::CompactGame, [this](const GuidSignal& game) {
            return Resolved(server.Ask(self.Id, GameCalls::CompactGame, game));
        });
        server.OnPush = [this](const Guid& account, const std::string& message) { news[account].push_back(message); };
        for (const auto& [one, other] : {std::pair(ann, ben), {ann, cleo}, {ben, cleo}}) {
            server.Known.Accept(one, other);
            server.Known.Accept(other, one);
        }
    }

    // The name doubles as the password, and Expect uses the same address and password to get from
    // a name back to its account.
    Guid Register(const char* name) {
        return server.People.Register(QString(name) + "@example.org", name, name)->Profile.HalvexId;
    }
    FriendInfo SeatOf(const Guid& account) {
        return {.HalvexAccountID = account, .DisplayName = server.ProfileOf(account).DisplayName};
    }
    /// A casual game to which Ann invites the others.
    Guid Invite(const std::vector<Guid>& others) {
        // Ann has a seat too: for Ben alone the order asks for two players.
        CustomGameDescription order = RequestFor(static_cast<int>(others.size()) + 1, 0, 1);
        order.Invitees->clear();
        for (const Guid& other : others) order.Invitees->push_back(SeatOf(other));
        return server.Ask(ann, GameCalls::CustomGame, CustomGameSignal(order)).Guid;
    }
    void Answer(const Guid& account, const Guid& game, bool accept) {
        server.Ask(account, GameCalls::CustomGameReply, CustomGameReplySignal(accept, game));
    }

    /// Everything that somebody reads of it, dialogs in brackets.
    std::string Read(const Guid& reader, const Guid& game, const GamePtr& before, Place place) {
        read.clear();
        self.Id = reader;
        Prefs().SetString("ProfileName", QString::fromStdString(*server.ProfileOf(reader).DisplayName));
        dispatcher.EmptyQueues();
        games.SetCurrentGameGuid({});
        games.Games.clear();
        messages.HandleMessage(ports::SignedOut(), false);
        planning.game = {};
        history.moment = place == Place::History ? std::make_shared<Game>() : nullptr;
        const auto open = [&](const GamePtr& shown) {
            games.SetGame(shown).LocalPlayers = {reader};
            games.SetCurrentGameGuid(shown->Id);
        };
        // Judged by the state before the event, so nobody plays in a game that the event itself
        // creates. When Ann invites Ben there is no such state, and even in the place Game both of
        // them sit in another game.
        const bool plays = before && before->Players.Contains(reader);
        if (plays && place != Place::Menu) open(std::make_shared<Game>(*before, true, false));
        if (place == Place::Planning) planning.game = game;
        // Someone who does not play cannot have the game on the screen, so Cleo and Dan get the
        // other game everywhere but in the menu. A player who is elsewhere has both opened, and
        // the later one is current.
        const bool isElsewhere = place == Place::OtherGame || place == Place::Planning || !plays;
        if (isElsewhere && place != Place::Menu) {
            const auto other = std::make_shared<Game>();
            other->Id = {9, 9};
            open(other);
        }
        // The messages are parsed afresh and stay in the list, since the same ones are read again
        // in the next place. For someone who was sent nothing the list is empty.
        for (const std::string& message : news[reader]) messages.HandleMessage(*MessageFromJson(message), false);
        loop.RunFor(4);
        return read;
    }

    // An optional left out falls back to Reads, whereas an empty string demands silence. When Ben
    // gives up the ranked game, Ann's {} for planning expects "One of your games has ended. ", and
    // her "" for the menu expects nothing.
    struct Reading {
        const char* Who;
        std::string Reads;
        /// When the game is on the screen.
        std::string InGame;
        /// When they plan moves on a copy of it, unless that is like being elsewhere.
        std::optional<std::string> WhilePlanning;
        /// In the menu, where the game is not open here, unless that is like being elsewhere.
        std::optional<std::string> InMenu;
    };
    /// Lets something happen to a game, and compares what each of them reads of it in each place.
    void Expect(const char* what, const Guid& game, const std::function<void()>& happen,
                const std::vector<Reading>& readings) {
        SCOPED_TRACE(what);
        // Drops what earlier steps pushed, such as the second invitation, which is made outside of
        // Expect.
        news.clear();
        GamePtr before;
        // A copy, because the platform's own game moves on in happen. An empty id means that there
        // is no game yet, as when happen is what creates it and leaves the id in the test's
        // variable.
        if (!game.IsEmpty()) before = std::make_shared<Game>(server.Games.Find(game).State(), true, false);
        happen();
        for (const auto& [name, reads, inGame, whilePlanning, inMenu] : readings) {
            const Guid reader = server.People.FindByPassword(QString(name) + "@example.org", name)->Profile.HalvexId;
            for (const Place place : Places) {
                // Goes by the place alone, not by whether the reader plays. Onlookers such as Cleo
                // therefore need the same text in InGame as in Reads.
                const bool isThere = place == Place::Game || place == Place::History;
                const std::string& expected = isThere                    ? inGame
                                              : place == Place::Planning ? whilePlanning.value_or(reads)
                                              : place == Place::Menu     ? inMenu.value_or(reads)
                                                                         : reads;
                EXPECT_EQ(Read(reader, game, before, place), expected)
                    << name << " in place " << static_cast<int>(place);
            }
        }
    }

    PlatformServer server;
    const Guid ann = Register("Ann");
    const Guid ben = Register("Ben");
    const Guid cleo = Register("Cleo");
    const Guid dan = Register("Dan");
    std::map<Guid, std::vector<std::string>> news;
    // Must stand before notices, blocker and chat, which keep a reference to it. Each of them ends
    // its piece with a space, hence the space at the end of the expected texts.
    std::string read;

    PlatformStandIn nothing;
    SignedIn self;
    struct Friends : ports::ProfileRepo {
        explicit Friends(NewsForEverybodyTest& test) : test_(test) {}
        Promise<std::vector<FriendInfo>> MyFriends() override {
            auto all = *test_.server.Ask(test_.self.Id, SocialCalls::Friends, GuidSignal(test_.self.Id)).Friends;
            // Sorted by name, so that the order does not hang on how the platform lists them.
            std::ranges::sort(all, {}, [](const FriendInfo& person) { return *person.DisplayName; });
            return Resolved(all);
        }
        Promise<HalvexAccountInfo> Profile(const Guid& id) override { return Resolved(test_.server.ProfileOf(id)); }
        NewsForEverybodyTest& test_;
    } friends{*this};
    struct Notices : ports::NotificationsManager {
        explicit Notices(std::string& read) : read_(read) {}
        void NewNotification(const QString& text, std::function<void()>) override { read_ += text.toStdString() + ' '; }
        std::string& read_;
    } notices{read};
    struct Blocker : ports::LoadingBlockerManager {
        explicit Blocker(std::string& read) : read_(read) {}
        void ShowBlock(const Block& block) override { read_ += '[' + block.Text.toStdString() + "] "; }
        std::string& read_;
    } blocker{read};
    struct Chat : ports::GameChatManager {
        explicit Chat(std::string& read) : read_(read) {}
        void AddChat(const ChatThreadMessage& line) override { read_ += "Chat: " + *line.Message + ' '; }
        std::string& read_;
    } chat{read};
    struct Planner : ports::PlanningModeManager {
        Guid GameId() const override { return game; }
        Guid game;
    } planning;
    struct History : ports::HistoryPanelManager {
        GamePtr Moment() const override { return moment; }
        GamePtr moment;
    } history;
    RankedGamesManager ranked;
};

TEST_F(NewsForEverybodyTest, NobodyIsLedToAGameBeforeAcceptingIt) {
    // Ann names herself among the guests. She is still not asked to accept, so the game waits for
    // Ben alone.
    const Guid game = Invite({ben, ann});
    ASSERT_EQ(server.Games.Find(game).State().AwaitingInputFromPlayers, std::vector{ben});
    const auto next = [&] { return server.Ask(ben, GameCalls::GetNextGame, GuidSignal()).CompactGame; };
    const auto count = [&] { return server.Ask(ben, GameCalls::MyRunningGamesWithMyTurnCount, {}).Integer; };
    EXPECT_FALSE(next());
    EXPECT_EQ(count(), 0);
    Answer(ben, game, true);
    EXPECT_TRUE(next());
    EXPECT_EQ(count(), 1);
}

TEST_F(NewsForEverybodyTest, EachReadsOnceWhatConcernsThemAndWhatIsTrue) {
    Guid game;
    const auto invite = [&] { game = Invite({ben}); };
    Expect("Ann invites Ben", {}, invite,
           {{"Ann", "", ""},
            {"Ben", "Ann invites you to a game. ", "Ann invites you to a game. "},
            {"Cleo", "", ""},
            {"Dan", "", ""}});
    const std::string asked = "[Ben has declined, so the game will not take place.] ";
    Expect("Ben declines", game, [&] { Answer(ben, game, false); },
           {{"Ann", "", asked, asked}, {"Ben", "", ""}, {"Cleo", "", ""}, {"Dan", "", ""}});
    EXPECT_EQ(server.Games.Records().StatisticsOf(ben).PlayedFriendlyMatches, 0) << "nobody has played";

    invite();
    const std::string started = "A game with Ann and Ben has started (Casual). ";
    Expect("Ben accepts", game, [&] { Answer(ben, game, true); },
           {{"Ann", "A game with Ben has started (Casual). ", ""},
            {"Ben", "A game with Ann has started (Casual). ", ""},
            {"Cleo", started, started},
            {"Dan", "", ""}});
    const auto write = [&] {
        ChatInGameSignal words;
        words.GameId = game;
        words.ChatThreadMessage.emplace().Message = "Hello!";
        server.Ask(ben, GameCalls::ChatInGame, words);
    };
    Expect("Ben writes", game, write,
           {{"Ann", "", "Chat: Hello! ", "Chat: Hello! "}, {"Cleo", "", ""}, {"Dan", "", ""}});
    // Reads `game` when it is called, so the same lambda gives up the casual game here and the
    // ranked one further down.
    const auto giveUp = [&] { server.Ask(ben, GameCalls::SurrenderGame, GuidSignal(game)); };
    const std::string own = "One of your games has ended. ";
    const std::string ended = "A game with Ann and Ben has ended (Casual). Ann has won. ";
    Expect("Ben gives up", game, giveUp,
           {{"Ann", own, "", {}, "A game with Ben has ended (Casual). "},
            {"Ben", own, "", {}, "A game with Ann has ended (Casual). Ann has won. "},
            {"Cleo", ended, ended},
            {"Dan", "", ""}});

    // The second LobbyInvite, with true, takes the first one back. Ben must read the invitation
    // once and nothing about its withdrawal, and Cleo, though she looks on, reads nothing.
    const auto inviteToLobby = [&] {
        const LobbySetupSignal table("Table", GameType::Casual, false, true, 4, 0, 0, false, nullptr);
        const Guid lobby = server.Ask(ann, LobbyCalls::CreateLobby, table).Lobby->Id;
        // Whoever looks at it hears of all that happens there.
        server.Ask(cleo, LobbyCalls::Lobby, GuidSignal(lobby));
        server.Ask(ann, LobbyCalls::LobbyInvite, {lobby, ben, false});
        server.Ask(ann, LobbyCalls::LobbyInvite, {lobby, ben, true});
    };
    const std::string toLobby = "Ann invites you to a lobby. ";
    Expect("Ann invites Ben to a lobby, and thinks better of it", {}, inviteToLobby,
           {{"Ann", "", ""}, {"Ben", toLobby, toLobby}, {"Cleo", "", ""}});

    // Two strangers, too, are found for each other.
    server.Known.Part(ann, ben);
    // The match exists as soon as both have joined. The first running game of Ann's is the new
    // one, since her casual game has ended.
    const auto look = [&] {
        JoinQueueSignal wish;
        wish.GameRequestCount = 1;
        for (const Guid& player : {ann, ben}) server.Ask(player, MatchMakingCalls::JoinQueue, wish);
        game = server.Games.RunningGamesOf(ann).front();
    };
    const std::string found = "A game with Ann and Ben has started (Ranked). ";
    Expect("A ranked game is found", {}, look,
           {{"Ann", "New Game started! ", "New Game started! "},
            {"Ben", "New Game started! ", "New Game started! "},
            {"Cleo", found, found},
            {"Dan", "", ""}});
    const std::string rated =
        "A game with Ann and Ben has ended (Ranked). Ann has won. Ann has a new rating in Ulvar. Rank: Bronze 4 "
        "Ben has a new rating in Ulvar. Rank: Bronze 1 ";
    // The empty text for the menu is needed: Ann and Ben are no longer friends, so the friends'
    // news that stood there after the casual game does not come, and leaving it out would expect
    // `own`.
    Expect("Ben gives up the ranked game", game, giveUp,
           {{"Ann", own, "", {}, ""}, {"Ben", own, "", {}, ""}, {"Cleo", rated, rated}, {"Dan", "", ""}});

    // Built by hand and pushed straight to Ann, without an event in a game. The dialog has to come
    // in every place.
    MatchmakingCanceledStreamMessage called(game, "ulvar");
    const std::string gone = "[The other player has left the game.] ";
    Expect("A game that was found is called off", {}, [&] { server.Push(ann, called); }, {{"Ann", gone, gone}});
}

}  // namespace
}  // namespace ulvar
