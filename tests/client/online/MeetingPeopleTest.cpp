/*
 * Plays stories of several accounts on a PlatformServer inside the process: lobbies that fill and
 * start, queues that pair players, and cups that run down to one winner. A test acts through
 * platform.Ask in the name of one account, which answers at once or throws when the platform
 * refuses. Whatever the platform pushes meanwhile is parsed and collected per account in `news`,
 * and Heard takes it out again by kind. Reading messages therefore changes what later checks see,
 * so the order of calls and questions matters.
 */
#include "client/core/Numbers.h"
#include "rules/protocol/KoTournament.h"
#include "rules/protocol/LobbyMessages.h"
#include "rules/protocol/Messages.h"
#include "rules/protocol/SocialMessages.h"
#include "tests/platform/Crowd.h"
#include "tests/platform/PlatformServer.h"

#include <gtest/gtest.h>

namespace ulvar {
namespace {

/// People who call the platform like clients do, and what it pushes to them.
class MeetingPeopleTest : public testing::Test {
protected:
    MeetingPeopleTest() {
        platform.OnPush = [this](const Guid& account, const std::string& message) {
            news[account].push_back(MessageFromJson(message));
        };
    }
    Guid SignIn(const std::string& name) {
        Account& account = *platform.People.Register(QString::fromStdString(name), "secret", name);
        // The online counts expected below include these accounts, though no client is connected
        // for them.
        account.IsAlwaysOnline = true;
        return account.Profile.HalvexId;
    }
    /// The messages of this kind since the last question.
    template <class Message>
    std::vector<Message> Heard(const Guid& account) {
        // The matches are copied before they are erased, so the result outlives the list. Messages
        // of other kinds stay for a later question. Looking up an account creates an empty list
        // for it, so `news` is no longer empty after a call, even if nothing was pushed.
        std::vector<Message> heard;
        for (const auto& each : news[account])
            if (const auto* message = dynamic_cast<const Message*>(each.get())) heard.push_back(*message);
        std::erase_if(news[account], [](const auto& each) { return dynamic_cast<const Message*>(each.get()); });
        return heard;
    }

    PlatformServer platform;
    std::map<Guid, std::vector<std::shared_ptr<HalvexMessageBase>>> news;
    // Members are set up in the order of their declaration, so these must stay below `platform`
    // and `news`. They sign in before the constructor's body sets OnPush, so nothing pushed during
    // that is collected.
    const Guid ann = SignIn("Ann"), ben = SignIn("Ben"), cid = SignIn("Cid"), dora = SignIn("Dora");
};

// Only the first of the five optional rules can be switched on here, which gives the searches one
// rule to tell lobbies apart.
std::shared_ptr<UlvarAdditionalData> Settings(bool firstGame = false) {
    auto settings = std::make_shared<UlvarAdditionalData>();
    settings->OptionalRules = {firstGame, false, false, false, false};
    settings->NumSectors = 10;
    return settings;
}

class LobbyStoryTest : public MeetingPeopleTest {
protected:
    Guid Host(const Guid& host, LobbySetupSignal setup) {
        return platform.Ask(host, LobbyCalls::CreateLobby, setup).Lobby->Id;
    }
    // Looking is also a permission check: the platform throws for somebody who may not see the
    // lobby.
    ulvar::Lobby Look(const Guid& account, const Guid& lobby) {
        return *platform.Ask(account, LobbyCalls::Lobby, GuidSignal(lobby)).Lobby;
    }
    // A change names the lobby, the seat, who holds it so far, who shall hold it, and whether it
    // is only reserved. Seat -1 leaves the choice to the platform, and an empty new player frees
    // the seat. The answer is the number of the seat that was really changed.
    std::int64_t Seat(const Guid& account, const LobbySlotSignal& change) {
        return platform.Ask(account, LobbyCalls::SetLobbySlot, change).Integer;
    }
};

TEST_F(LobbyStoryTest, ALobbyFillsAndItsGameStartsByItself) {
    // After the name and the kind come fast mode, whether the lobby is public, the number of
    // seats, two rating limits and whether it starts by itself. Ann sits on seat 0, so three of
    // the four are free.
    const Guid lobby = Host(ann, {"Table", GameType::Casual, false, true, 4, 0, 0, true, Settings()});
    EXPECT_EQ(Look(ben, lobby).ChatThread->ChatThreadId, "lobbychat" + lobby.ToString());

    // The platform chooses the seat, and tells both who look.
    EXPECT_EQ(Seat(ben, {lobby, -1, {}, ben, false}), 1);
    for (const Guid& watcher : {ann, ben}) {
        const auto heard = Heard<NotifyLobbySlotUpdatedMessage>(watcher);
        ASSERT_EQ(heard.size(), 1);
        EXPECT_EQ(std::tuple(heard[0].SourceId, heard[0].SlotIndex, heard[0].NewPlayerId, heard[0].Player->Name),
                  std::tuple(ben, 1, ben, Text("Ben")));
    }

    // A reserved seat invites, wherever the player is.
    EXPECT_EQ(Seat(ben, {lobby, 3, {}, cid, true}), 3);
    EXPECT_EQ(Heard<NotifyLobbyInviteUpdatedMessage>(cid).size(), 1);
    LobbysInfoReplySignal counts = platform.Ask(cid, LobbyCalls::LobbysInfo);
    // The four accounts of the fixture are online. For Cid the reserved seat already makes this
    // one of his lobbies as well as an invitation, while he hosts none.
    EXPECT_EQ(std::tuple(counts.OnlinePlayersCount, counts.PublicLobbysCount, counts.HostedLobbysCount,
                         counts.MyLobbysCount, counts.MyInvitesCount),
              std::tuple(4, 1, 0, 1, 1));
    EXPECT_TRUE(platform.Ask(cid, LobbyCalls::MyLobbys).Lobbys->at(0).Invited);

    // Declining frees the seat, and joining takes one's own.
    platform.Ask(cid, LobbyCalls::LobbyInvite, {lobby, cid, true});
    EXPECT_EQ(Look(ann, lobby).Slots->at(3), Guid::Empty);
    EXPECT_TRUE(platform.Ask(cid, LobbyCalls::MyLobbys).Lobbys->empty());
    Seat(ann, {lobby, 3, {}, cid, true});
    // Seat 2 is free and comes first, but the platform picks 3 because it is reserved for Cid.
    EXPECT_EQ(Seat(cid, {lobby, -1, {}, cid, false}), 3);
    // Ann has heard of both reservations and of the refusal since the loop above, so only the last
    // message is about Cid sitting down. Its old player is Cid too, since the reservation was in
    // his name.
    const auto taken = Heard<NotifyLobbySlotUpdatedMessage>(ann).back();
    EXPECT_EQ(std::pair(taken.OldPlayerId, taken.Reservation), std::pair(cid, false));
    EXPECT_FALSE(platform.Ask(cid, LobbyCalls::MyLobbys).Lobbys->at(0).Invited);

    // The author is wrong on purpose: the platform must put in the name of the account that sends.
    ChatThreadMessage line{.Message = "Hello", .Author = "Somebody else"};
    platform.Ask(ben, LobbyCalls::SendLobbyChatMessage, {lobby, line});
    const auto lines = Heard<NotifyNewChatMessage>(ann);
    ASSERT_EQ(lines.size(), 1);
    EXPECT_EQ(std::tuple(lines[0].Msg->Author, lines[0].TargetType, lines[0].ChatThreadId),
              std::tuple(Text("Ben"), ChatTargetType::Lobby, Text("lobbychat" + lobby.ToString())));

    // Only those who look hear that it ends; everybody who plays hears of the game.
    platform.Ask(ben, LobbyCalls::QuitLobby, GuidSignal(lobby));
    // The computer player takes the last free seat, and that starts the game. Ben has stopped
    // looking but kept his seat, so he still plays.
    EXPECT_EQ(Seat(ann, {lobby, 2, {}, AIGuids()[1], false}), 2);
    EXPECT_EQ(Heard<NotifyLobbyClosedMessage>(ann).at(0).Reason, LobbyClosedReason::Autostart);
    EXPECT_TRUE(Heard<NotifyLobbyClosedMessage>(ben).empty());
    for (const Guid& player : {ann, ben, cid}) {
        const auto started = Heard<StartGameStreamMessage>(player);
        ASSERT_EQ(started.size(), 1);
        const Game& game = platform.Games.Find(started[0].GameId).State();
        std::vector<std::string> names;
        // The order follows the seats: Ann on 0, Ben on 1, the computer player Lark on 2 and Cid
        // on 3.
        for (const Guid& id : game.PlayerGuidsSorted) names.push_back(game.Players[id].Name);
        EXPECT_EQ(names, (std::vector<std::string>{"Ann", "Ben", "Lark", "Cid"}));
        EXPECT_EQ(game.NetworkGameInfos->AiPlayersLevelMap->begin()->second, 2);
    }
    EXPECT_EQ(platform.Ask(ann, LobbyCalls::LobbysInfo).PublicLobbysCount, 0);
}

TEST_F(LobbyStoryTest, AFastRankedGameOpensAtOnce) {
    const Guid lobby = Host(ann, {"Quick", GameType::Ranked, true, true, 4, 0, 0, false, Settings()});
    Seat(ben, {lobby, -1, {}, ben, false});
    // Cid's seat is only reserved. He doesn't take it, so the game starts with two players and he
    // hears nothing of it.
    Seat(ann, {lobby, 2, {}, cid, true});
    const Guid id = platform.Ask(ann, LobbyCalls::CreateRankedGame, GuidSignal(lobby)).Guid;
    const auto found = Heard<MatchMakedGameCreatedStreamMessage>(ben);
    ASSERT_EQ(found.size(), 1u);
    // FastQueue stays false although the lobby is fast, since the players didn't meet in a queue.
    // The speed shows in the turn time instead.
    EXPECT_EQ(std::tuple(found[0].GameId, found[0].FastQueue, found[0].SortedPlayerList->size()),
              std::tuple(id, false, std::size_t(2)));
    EXPECT_LT(found[0].TurnTimeInMinutes, 60);
    EXPECT_EQ(Heard<NotifyLobbyClosedMessage>(ann).at(0).Reason, LobbyClosedReason::GameStarted);
    EXPECT_TRUE(Heard<StartGameStreamMessage>(cid).empty());
    const MetaGameInfos& rules = platform.Games.Find(id).State().MetaGameInfos;
    EXPECT_EQ(std::pair(rules.GameType, rules.TimeForTurn), std::pair(GameType::Ranked, TimeSpan::FromMinutes(15)));
}

TEST_F(LobbyStoryTest, NobodyDoesWhatIsNotTheirs) {
    const auto casual = Settings();
    // This lobby is private, which is what keeps Dora out below. The ranked one is public but has
    // rating limits.
    const Guid lobby = Host(ann, {"Table", GameType::Casual, false, false, 4, 0, 0, false, casual});
    const Guid ranked = Host(ann, {"Strong", GameType::Ranked, false, true, 3, 500, 900, false, casual});
    const Guid computer = AIGuids()[0];
    Seat(ann, {lobby, 1, {}, ben, true});
    // Ben takes a seat that is reserved for him, so he names himself as its old holder as well.
    Seat(ben, {lobby, -1, ben, ben, false});
    // From here on Ann has seat 0, Ben has 1, 2 is reserved for Cid and 3 is free. The refused
    // attempts count on exactly this.
    Seat(ann, {lobby, 2, {}, cid, true});

    // The attempt runs later, when the arguments of this call are gone, so the inner lambda keeps
    // copies of them.
    const auto slot = [&](const Guid& who, const LobbySlotSignal& change) { return [=, this] { Seat(who, change); }; };
    // Each entry breaks one rule. Seat 4, for instance, is one past the last of four seats, and
    // Dora is named as the holder of seat 1 where Ben sits. The text only tells in a failure which
    // attempt went through.
    const std::pair<const char*, std::function<void()>> refused[]{
        {"joins a private lobby", slot(dora, {lobby, -1, {}, dora, false})},
        {"looks into it", [&] { Look(dora, lobby); }},
        {"talks there",
         [&] {
             platform.Ask(dora, LobbyCalls::SendLobbyChatMessage, {lobby, ChatThreadMessage()});
         }},
        {"takes a reserved seat", slot(ben, {lobby, 2, cid, ben, false})},
        {"takes a second seat", slot(ben, {lobby, 3, {}, ben, false})},
        {"seats somebody else", slot(ann, {lobby, 3, {}, dora, false})},
        {"knows an old seat", slot(ann, {lobby, 1, dora, {}, false})},
        {"names no seat", slot(ann, {lobby, 4, {}, computer, false})},
        {"throws out a player", slot(cid, {lobby, 1, ben, {}, false})},
        {"leaves as the host", slot(ann, {lobby, -1, ann, {}, false})},
        {"cancels as an outsider", slot(dora, {lobby, 2, cid, {}, false})},
        {"reserves as an outsider", slot(dora, {ranked, 1, {}, cid, true})},
        {"seats a computer as a guest", slot(ben, {lobby, 3, {}, computer, false})},
        {"seats a computer in a ranked lobby", slot(ann, {ranked, 1, {}, computer, false})},
        {"is too weak", slot(dora, {ranked, -1, {}, dora, false})},
        {"invites as an outsider",
         [&] {
             platform.Ask(dora, LobbyCalls::LobbyInvite, {ranked, cid, false});
         }},
        {"changes the settings",
         [&] {
             platform.Ask(ben, LobbyCalls::SetLobbyGameSettings, {lobby, Settings(true)});
         }},
        {"sends none",
         [&] {
             platform.Ask(ann, LobbyCalls::SetLobbyGameSettings, {lobby, nullptr});
         }},
        {"closes it", [&] { platform.Ask(ben, LobbyCalls::CloseLobby, GuidSignal(lobby)); }},
        {"starts the game", [&] { platform.Ask(ben, LobbyCalls::CreateCasualGame, GuidSignal(lobby)); }},
        {"starts another kind", [&] { platform.Ask(ann, LobbyCalls::CreateRankedGame, GuidSignal(lobby)); }},
        {"starts alone", [&] { platform.Ask(ann, LobbyCalls::CreateRankedGame, GuidSignal(ranked)); }},
    };
    const auto now = [&] { return ToJson(Look(ann, lobby)) + ToJson(Look(ann, ranked)); };
    // Both lobbies are compared as JSON, so a refused call that changed anything visible in them
    // would show.
    const std::string before = now();
    // Heard must not be called between here and the check that `news` is empty, because it would
    // add an entry by itself.
    news.clear();
    for (const auto& [what, attempt] : refused) EXPECT_THROW(attempt(), std::runtime_error) << what;
    EXPECT_EQ(now(), before);
    EXPECT_TRUE(news.empty());

    // Ann hosts two lobbies already. A third is still allowed, and the fourth is refused.
    Host(ann, {"Third", GameType::Casual, false, true, 2, 0, 0, false, casual});
    EXPECT_THROW(Host(ann, {"Fourth", GameType::Casual, false, true, 2, 0, 0, false, casual}), std::runtime_error);
    // The host may start with a reserved and an empty seat, since Ann and Ben are two players. It
    // also shows that the refusals left the lobby usable.
    EXPECT_NO_THROW(platform.Ask(ann, LobbyCalls::CreateCasualGame, GuidSignal(lobby)));
}

TEST_F(LobbyStoryTest, SearchesFindWhatTheyAskFor) {
    // Ann and Ben become friends so that the search for lobbies with friends has something to
    // find.
    platform.Ask(ann, SocialCalls::PublishFriendRequest, FriendInfoSignal(FriendInfo{.HalvexAccountID = ben}));
    platform.Ask(ben, SocialCalls::AnswerFriendRequest, AnswerFriendRequestSignal(true, false, ann));
    // These settings hold one rule where others hold five, as the comparison of rules must cope
    // with lists of different length.
    const auto shortRules = Settings();
    shortRules->OptionalRules = {true};
    Host(ben, {"Old Table", GameType::Casual, false, true, 2, 0, 0, false, Settings(true)});
    Host(cid, {"Quick one", GameType::Ranked, true, true, 3, 0, 0, false, shortRules});
    Host(cid, {"ODD", GameType::Casual, false, true, 4, 0, 0, false, std::make_shared<EmptyAdditionalGameData>()});
    const Guid full = Host(cid, {"Full table", GameType::Casual, false, true, 2, 0, 0, false, nullptr});
    // Dora takes the second of two seats, which makes this the one full lobby.
    Seat(dora, {full, -1, {}, dora, false});

    // Each search starts from the same wish, and `ask` changes only what is tested. The names are
    // joined in the order of the reply, so one comparison covers both the choice and the sorting.
    const auto search = [&](const std::function<void(LobbyFilterSignal&)>& ask) {
        LobbyFilterSignal wanted;
        wanted.GameSettings = Settings(true);
        wanted.GameSettingsFilter = std::make_shared<UlvarAdditionalDataFilter>();
        wanted.SortingMode = LobbySortingMode::Newest;
        // Ascending by this mode lists the lobbies as they were created, the oldest first.
        wanted.Ascending = true;
        ask(wanted);
        std::string names;
        const auto found = platform.Ask(ann, LobbyCalls::FilterPublicLobbys, wanted);
        for (const CompactLobby& lobby : *found.Lobbys) names += *lobby.Name + ", ";
        return names;
    };
    using Wanted = LobbyFilterSignal;
    EXPECT_EQ(search([](Wanted&) {}), "Old Table, Quick one, ODD, Full table, ");
    EXPECT_EQ(search([](Wanted& w) { w.Ascending = false; }), "Full table, ODD, Quick one, Old Table, ");
    // Case doesn't matter, and the text may stand anywhere in the name.
    EXPECT_EQ(search([](Wanted& w) { w.Name = " TABLE"; }), "Old Table, Full table, ");
    EXPECT_EQ(search([](Wanted& w) { w.MinSlots = w.MaxSlots = 3; }), "Quick one, ");
    EXPECT_EQ(search([](Wanted& w) { w.LobbiesWithFriends = true; }), "Old Table, ");
    // Only the switch is set. The wanted kind keeps its default, and the one ranked lobby is what
    // matches it.
    EXPECT_EQ(search([](Wanted& w) { w.FilterType = true; }), "Quick one, ");
    // Here too the wanted value keeps its default, so the filter keeps the lobbies that are not
    // fast.
    EXPECT_EQ(search([](Wanted& w) { w.FilterFastMode = true; }), "Old Table, ODD, Full table, ");
    EXPECT_EQ(search([](Wanted& w) { w.HideFull = true; }), "Old Table, Quick one, ODD, ");
    // The filter marks the rules that must agree with the wanted settings, here the first, which
    // is on, and the second, which is off. Quick one has no second rule and still matches. ODD and
    // Full table have no such rules at all and drop out, though they were found without this
    // filter.
    EXPECT_EQ(search([](Wanted& w) { w.GameSettingsFilter->OptionalRules = {true, true}; }), "Old Table, Quick one, ");
    // Full table has 2 of 2 seats taken, Old Table 1 of 2, Quick one 1 of 3 and ODD 1 of 4. The
    // number of players alone could not order the last three.
    EXPECT_EQ(search([](Wanted& w) {
                  w.SortingMode = LobbySortingMode::Fullest;
                  w.Ascending = false;
              }),
              "Full table, Old Table, Quick one, ODD, ");
}

TEST_F(LobbyStoryTest, ACrowdWithOddTablesSpoilsNoSearch) {
    platform.OnPush = {};  // Millions of them.
    Gather(platform, {.People = 5000, .Lobbies = 500, .Lines = 2000, .IsOdd = true});
    const LobbysInfoReplySignal counts = platform.Ask(ann, LobbyCalls::LobbysInfo);
    // The 5000 people of the crowd come on top of the four of the fixture.
    EXPECT_EQ(std::pair(counts.OnlinePlayersCount, counts.PublicLobbysCount), std::pair(5004, 500));
    EXPECT_EQ(platform.Ask(ann, LobbyCalls::GlobalChat).ChatThread->ChatMessages.size(), 2000u);
    LobbyFilterSignal wanted;
    wanted.GameSettings = Settings();
    wanted.GameSettingsFilter = std::make_shared<UlvarAdditionalDataFilter>();
    // With no rule marked, even the odd lobbies must be found, so all 500 count.
    EXPECT_EQ(platform.Ask(ann, LobbyCalls::FilterPublicLobbys, wanted).Lobbys->size(), 500u);
    // Now all five rules must be off, as in the wanted settings.
    wanted.GameSettingsFilter->OptionalRules = {true, true, true, true, true};
    const auto found = platform.Ask(ann, LobbyCalls::FilterPublicLobbys, wanted).Lobbys->size();
    // The limits are wide on purpose: the filter has to keep some lobbies and drop some, and the
    // exact share depends on the crowd.
    EXPECT_GT(found, 10u);
    EXPECT_LT(found, 490u);

    // On its way to a device, a lobby of no kind becomes one of a kind that the device doesn't know.
    LobbyGameSettingsSignal strange({}, std::make_shared<EmptyAdditionalGameData>());
    const QByteArray sent = platform.Spoil(QByteArray::fromStdString(ToJson(Pack(strange))));
    EXPECT_ANY_THROW(Unpack(FromJson<LobbyGameSettingsSignal>(sent.toStdString())));
}

class QueueStoryTest : public MeetingPeopleTest {
protected:
    // The number is how many ranked games the account wants to be paired for. The fast queue is
    // joined by a call of its own.
    void Wish(const Guid& account, int games) {
        JoinQueueSignal wish;
        wish.GameRequestCount = games;
        platform.Ask(account, MatchMakingCalls::JoinQueue, wish);
    }
    /// What the account still waits for in the ranked and in the fast queue.
    std::pair<int, int> Wishes(const Guid& account) {
        const auto info = platform.Ask(account, MatchMakingCalls::MatchMakingRequestInfo, StringSignal("ulvar"));
        // A queue that the account hasn't joined has no request, which counts as 0.
        const auto count = [](const auto& request) { return request ? request->RequestedGamesCount : 0; };
        return {count(info.MatchMakingQueueRequest), count(info.FastQueueMatchMakingRequest)};
    }
    void RateAs(const Guid& account, int rating) {
        platform.Games.Records().Of(account).Statistics.CurrentELOScore = rating;
    }
};

TEST_F(QueueStoryTest, EachGameTakesOneWishOfItsQueue) {
    RateAs(ann, 1000);
    RateAs(ben, 400);
    RateAs(cid, 900);
    RateAs(dora, 300);
    // The fast queue comes first and the two ranked wishes second, so Ann hears of joining twice.
    platform.Ask(ann, MatchMakingCalls::FastQueue, BoolSignal(true));
    Wish(ann, 2);
    EXPECT_EQ(Heard<MatchMakingQueueJoinedStreamMessage>(ann).size(), 2u);
    // Ann has 1000 and Ben 400, but nobody else waits, so they are paired despite the distance.
    // Both wanted two games and get one, as they may not have two games with each other at a time.
    Wish(ben, 2);
    const auto found = Heard<MatchMakedGameCreatedStreamMessage>(ann);
    ASSERT_EQ(found.size(), 1u);
    // A turn time of an hour or more tells the normal queue from the fast one.
    EXPECT_EQ(std::tuple(found[0].FastQueue, found[0].OtherPlayerInfo->HalvexId, found[0].TurnTimeInMinutes >= 60),
              std::tuple(false, ben, true));
    EXPECT_EQ(Heard<StartGameStreamMessage>(ben).at(0).GameId, found[0].GameId);
    // Ann keeps one ranked wish and her place in the fast queue, Ben one ranked wish.
    EXPECT_EQ(std::pair(Wishes(ann), Wishes(ben)), std::pair(std::pair(1, 1), std::pair(1, 0)));

    // Whoever comes next plays the one of about the same strength. Nobody meets the same one twice at a time.
    Wish(dora, 1);
    // Dora has 300, which is 100 from Ben and 700 from Ann, so Ben's last wish is used and Ann
    // goes on waiting.
    EXPECT_EQ(std::pair(Wishes(ann).first, Wishes(ben).first), std::pair(1, 0));
    Wish(ben, 1);
    // Ann and Ben both wait now but still have a game together, so nothing happens.
    EXPECT_EQ(Wishes(ann).first, 1);
    // The end of that game lifts the hindrance, and the platform pairs them again without a new
    // wish.
    platform.Ask(ben, GameCalls::SurrenderGame, GuidSignal(found[0].GameId));
    EXPECT_EQ(std::pair(Wishes(ann), Wishes(ben)), std::pair(std::pair(0, 1), std::pair(0, 0)));

    news.clear();
    // Ann has been waiting in the fast queue since the start, so Cid finds a game at once.
    platform.Ask(cid, MatchMakingCalls::FastQueue, BoolSignal(true));
    const auto quick = Heard<MatchMakedGameCreatedStreamMessage>(cid);
    ASSERT_EQ(quick.size(), 1u);
    EXPECT_TRUE(quick[0].FastQueue);
    EXPECT_LT(quick[0].TurnTimeInMinutes, 60);
    EXPECT_EQ(platform.Games.Find(quick[0].GameId).State().MetaGameInfos.GameType, GameType::Ranked);

    // Five games are the most one may ask for: this passes and six throws below. Nobody else is
    // waiting, so all five are still open when Cid cancels.
    Wish(cid, 5);
    platform.Ask(cid, MatchMakingCalls::CancelMatchMaking);
    EXPECT_EQ(Wishes(cid).first, 0);
    EXPECT_THROW(Wish(cid, 6), std::runtime_error);
}

class TournamentStoryTest : public MeetingPeopleTest {
protected:
    // Ann is always the owner, and two players are enough to start.
    Guid Host(int players, PlayGroupAccessMode mode, const std::vector<Guid>& invited = {}) {
        CreateKoTournamentSignal wanted;
        wanted.Name = "Cup";
        wanted.Invites = invited;
        wanted.MinPlayers = 2;
        wanted.MaxPlayers = players;
        wanted.PlayGroupAccessMode = mode;
        return platform.Ask(ann, TournamentCalls::CreateKoTournament, wanted).KoTournament->Id;
    }
    // Asking as Ann works in each access mode, since the owner may always look.
    KoTournament Look(const Guid& tournament) {
        return *platform.Ask(ann, TournamentCalls::GetKoTournament, GuidSignal(tournament)).KoTournament;
    }
};

TEST_F(TournamentStoryTest, OneOfManyIsLeft) {
    // The number of rounds is the number of halvings until one is left: 5 and 7 players fit into 8
    // places and need 3 rounds, while 9 need 16 places and 4 rounds. None of the sizes fills its
    // places, so some players have to advance without a match.
    for (const auto& [players, rounds] : {std::pair(5, 3), std::pair(7, 3), std::pair(9, 4)}) {
        SCOPED_TRACE(players);
        const Guid cup = Host(players, PlayGroupAccessMode::Public);
        // The owner takes part without joining, so the loop adds only the others.
        std::vector<Guid> people{ann};
        for (int i = 1; i < players; ++i) {
            // The number of players is part of the name because all three cups share one platform.
            people.push_back(SignIn("Player " + std::to_string(i) + " of " + std::to_string(players)));
            platform.Ask(people.back(), TournamentCalls::JoinCompetition, GuidSignal(cup));
        }
        platform.Ask(ann, TournamentCalls::StartCompetition, GuidSignal(cup));

        // Somebody gives up in every match.
        int played = 0;
        // The cup is read anew after each match, because a surrender can open the next round or
        // end the cup.
        for (KoTournament now = Look(cup); now.CompetitionState == CompetitionState::Running; now = Look(cup)) {
            const std::vector<Match>& matches = now.Rounds.back().Matches;
            // A running cup must have an open match in its last round, and this line relies on
            // that.
            const Match& open = *std::ranges::find(matches, MatchState::Open, &Match::MatchState);
            const Guid& loser = open.Participants[1].Id;
            // The match and its game share one id. The loser may have won earlier rounds, so only
            // the newest start belongs to this match.
            EXPECT_EQ(Heard<StartGameStreamMessage>(loser).back().GameId, open.Id);
            EXPECT_EQ(open.CompactGame->CompetitionId, cup);
            platform.Ask(loser, GameCalls::SurrenderGame, GuidSignal(open.Id));
            const KoTournament then = Look(cup);
            // The surrender may have added a round, so the last one of `then` can be a later one.
            // The old index still leads to the round of this match.
            const Round& round = then.Rounds.at(now.Rounds.size() - 1);
            const Match& rated = *std::ranges::find(round.Matches, open.Id, &Match::Id);
            EXPECT_EQ(KoTournaments::GetWinner(rated), open.Participants[0].Id);
            EXPECT_TRUE(rated.CompactGame->GameEnded);
            ++played;
        }
        // Every match throws out exactly one player, so 5 players need 4 matches.
        EXPECT_EQ(played, players - 1);
        EXPECT_EQ(std::ssize(Look(cup).Rounds), rounds);
    }
}

TEST_F(TournamentStoryTest, GuestsAreAskedAndOnlyTheOwnerDecides) {
    using namespace TournamentCalls;
    // There are three places: Ann has one, and Ben's invitation holds another.
    const Guid cup = Host(3, PlayGroupAccessMode::Friends, {ben});
    const auto reply = [&](const Guid& account, bool accept) {
        ReplyCompetitionInviteSignal answer;
        answer.CompetitionId = cup;
        answer.Accept = accept;
        platform.Ask(account, ReplyCompetition, answer);
    };
    const auto invite = [&](const Guid& account, const Guid& guest) {
        InviteToCompetitionSignal invitation;
        invitation.CompetitionId = cup;
        invitation.Invites = {guest};
        platform.Ask(account, InviteToCompetition, invitation);
    };
    const auto states = [&] {
        std::vector<ParticipantState> list;
        // The copy has to stay in a variable, or the loop would run over a list whose tournament
        // is already gone.
        const auto tournament = Look(cup);
        for (const Participant& each : tournament.PlayGroup->Participants) list.push_back(each.ParticipantState);
        return list;
    };
    using enum ParticipantState;
    EXPECT_EQ(states(), (std::vector{Accepted, Invited}));
    EXPECT_EQ(platform.Ask(ben, AvailableKoTournaments).PrivateTournaments->size(), 1u);
    // Cid isn't invited yet, so the cup must not show up for him.
    EXPECT_TRUE(platform.Ask(cid, AvailableKoTournaments).PrivateTournaments->empty());
    reply(ben, true);
    // A guest who has accepted may invite further people. This fills the third place.
    invite(ben, cid);
    EXPECT_EQ(states(), (std::vector{Accepted, Accepted, Invited}));
    EXPECT_EQ(platform.Ask(cid, PlayersInCompetition, GuidSignal(cup)).Players->at(2).DisplayName, "Cid");

    // Dora is not invited, so she can neither look nor join nor invite herself. Even Ann cannot
    // ask her, because Cid's open invitation holds the last place. Ben takes part but doesn't own
    // the cup, so he can neither start nor cancel it.
    for (const auto& attempt : std::vector<std::function<void()>>{
             [&] { platform.Ask(dora, GetKoTournament, GuidSignal(cup)); },
             [&] { platform.Ask(dora, JoinCompetition, GuidSignal(cup)); }, [&] { invite(dora, dora); },
             [&] { invite(ann, dora); }, [&] { platform.Ask(ben, StartCompetition, GuidSignal(cup)); },
             [&] { platform.Ask(ben, CancelCompetition, GuidSignal(cup)); }})
        EXPECT_THROW(attempt(), std::runtime_error);
    EXPECT_EQ(states(), (std::vector{Accepted, Accepted, Invited}));

    reply(cid, false);
    // Cid has declined, and the two who are left are just enough. Once the cup runs, even its
    // owner cannot cancel it.
    platform.Ask(ann, StartCompetition, GuidSignal(cup));
    EXPECT_THROW(platform.Ask(ann, CancelCompetition, GuidSignal(cup)), std::runtime_error);
    EXPECT_EQ(Heard<StartGameStreamMessage>(ben).size(), 1u);
    EXPECT_TRUE(Heard<StartGameStreamMessage>(cid).empty());
}

}  // namespace
}  // namespace ulvar
