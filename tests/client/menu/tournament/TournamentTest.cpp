/*
 * Checks three layers of tournaments: the snapping of player numbers, the layout of the bracket,
 * and the tournament page and the list of running games on a rendered screen. The page tests share
 * a fixture in which the page speaks to a platform as whoever platform.Self names, while
 * server.Ask lets the test act directly as anybody else. Most changes made that way reach the page
 * through page.Init(Now()), after which the loop runs so that the screen can follow. The services
 * of the menu, the notices and the questions only record what they are told, and the tests read
 * those records.
 */
#include "client/commands/core/GameHolder.h"
#include "client/commands/lifecycle/SavedGames.h"
#include "client/core/Preferences.h"
#include "client/menu/games/RunningGamesManager.h"
#include "client/menu/tournament/PlayerNumbers.h"
#include "client/menu/tournament/TournamentManager.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/online/PushedMessages.h"
#include "rules/protocol/KoTournament.h"
#include "tests/client/support/ScreenTest.h"
#include "tests/client/support/SharedPlatform.h"

#include <QTemporaryDir>

namespace ulvar {
namespace {

// A value that is no power of playersPerGame goes on to the next power in the direction of the
// step: from 4 to 5 with two per game gives 8, from 8 to 7 gives 4. A value that didn't move is
// still corrected when the players per game change, as 4 becomes 9 and 64 becomes 27 for three.
// One counts as a power, so stepping from 2 to 1 stays at 1.
TEST(PlayerNumbersTest, StepsLeadFromPowerToPower) {
    const struct {
        int before, value, playersPerGame, expected;
    } steps[]{{4, 5, 2, 8},    {8, 7, 2, 4},  {64, 65, 2, 128},   {64, 63, 2, 32}, {4, 4, 3, 9},
              {64, 64, 3, 27}, {4, 5, 4, 16}, {16, 15, 4, 4},     {2, 3, 2, 4},    {1, 2, 3, 3},
              {1, 2, 4, 4},    {2, 1, 2, 1},  {128, 129, 2, 256}, {64, 64, 2, 64}, {243, 243, 3, 243}};
    for (const auto& step : steps)
        EXPECT_EQ(PlayerNumbers::SnapFrom(step.before, step.value, step.playersPerGame), step.expected)
            << step.before << " to " << step.value << " for " << step.playersPerGame;
}

/// Plays a tournament up to a round, with chance deciding.
KoTournament Played(int players, int rounds) {
    // The ids run from {1, 1} to {1, players}. The loop begins at 2 because {1, 1} is already
    // handed to CreatePlayGroup.
    PlayGroup group = KoTournaments::CreatePlayGroup({5, 5}, {1, 1}, players, PlayGroupAccessMode::Public);
    for (std::uint64_t i = 2; i <= static_cast<std::uint64_t>(players); i++)
        group.Participants.push_back({{1, i}, ParticipantState::Accepted});
    KoTournament tournament = KoTournaments::Create("ulvar", "Mira", group, 2, players);
    // This function returns a value, so it can only use EXPECT: the ASSERT macros need a function
    // that returns void.
    EXPECT_FALSE(KoTournaments::Start(tournament).Failure());
    // Stops as soon as the wanted round exists, leaving its matches unrated. A number beyond the
    // last round, such as 99, plays until the tournament is no longer running.
    while (static_cast<int>(tournament.Rounds.size()) < rounds &&
           tournament.CompetitionState == CompetitionState::Running) {
        // Walks over a copy, because RateMatch is given the tournament itself and may change its
        // matches or add a round during the loop.
        for (const Match& match : std::vector(KoTournaments::CurrentMatches(tournament))) {
            if (match.MatchState == MatchState::Ended) continue;
            // Results are the same in every run and never tie: 4099 is prime and larger than the
            // 4096 players used at most, so different ids give different numbers. Player 100 gets
            // 3700, and player 111 gets 4107 % 4099 = 8.
            Dictionary<Guid, int> result;
            for (const Participant& player : match.Participants)
                result.Set(player.Id, static_cast<int>(player.Id.low * 37 % 4099));
            EXPECT_FALSE(KoTournaments::RateMatch(tournament, match.Id, result).Failure());
        }
    }
    return tournament;
}

TEST(BracketTest, NoLinesCrossWhoeverWins) {
    // Mixes powers of two with numbers that leave the first round incomplete, down to the smallest
    // tournament of a single match.
    for (const int players : {2, 3, 5, 6, 7, 9, 16, 64, 100}) {
        for (const int rounds : {1, 2, 99}) {
            SCOPED_TRACE(std::to_string(players) + " players, round " + std::to_string(rounds));
            const KoTournament tournament = Played(players, rounds);
            const Bracket bracket(tournament, {1, 1});
            // bit_width(players - 1) is the base-two logarithm rounded up: 5 players give
            // bit_width(4) = 3 rounds, 64 give bit_width(63) = 6. It takes unsigned types only,
            // hence the cast. The assertion also protects the call of back() that follows.
            ASSERT_EQ(bracket.Rounds().size(), std::bit_width(static_cast<unsigned>(players - 1)));
            EXPECT_EQ(bracket.Rounds().back().size(), 1u);
            // With two players the bracket has one round. Asking for round 1 leaves the final
            // unplayed and nobody has won, while asking for round 2 plays it.
            EXPECT_EQ(bracket.Winner().IsThere, rounds > std::ssize(bracket.Rounds()));
            for (const auto& round : bracket.Rounds()) {
                for (std::size_t i = 1; i < round.size(); i++) {
                    // First and Last are the places in the round before that a match is linked to.
                    // If each match ends its range before the next one begins, the lines can't
                    // cross.
                    EXPECT_LT(round[i - 1].Last, round[i].First);
                    // Neighbours are at least one place apart, so that no two matches of a round
                    // share a place.
                    EXPECT_GE(round[i].Place - round[i - 1].Place, 1);
                }
            }
            // Everybody comes from where the lines lead.
            for (std::size_t i = 1; i < bracket.Rounds().size(); i++) {
                for (const BracketMatch& match : bracket.Rounds()[i]) {
                    for (const BracketPlayer& player : match.Players) {
                        // A player counts as coming from an earlier match only if that match lies
                        // at one of the two linked places and the player won it there.
                        const auto isFrom = [&](const BracketMatch& before) {
                            const bool isLinked = before.Place == match.First || before.Place == match.Last;
                            return isLinked && std::ranges::any_of(before.Players, [&](const BracketPlayer& each) {
                                       return each.HasWon && each.Id == player.Id;
                                   });
                        };
                        // Places whose player isn't known yet pass, since the match that decides
                        // them may still be open.
                        EXPECT_TRUE(!player.IsThere || std::ranges::any_of(bracket.Rounds()[i - 1], isFrom));
                    }
                }
            }
        }
    }
}

// The order matters: tests pair the name at a position with people at the same index, so 0 is
// Mira, 5 is Bo and 7 is Idris. An initializer_list has no index operator, hence Names.begin()[i].
constexpr std::initializer_list<const char*> Names{"Mira", "Tomas", "Okon", "Lena", "Ines", "Bo", "Suri", "Idris"};

/// The page of a tournament before a platform whose other people do what the test says.
class TournamentTest : public ScreenTest {
protected:
    TournamentTest() : ScreenTest({1920, 1080}) {
        Prefs().SetString("ProfileName", "Mira");
        using namespace TournamentCalls;
        platform.Accept(GameCalls::RequestChatThreadForGame);
        platform.Take(GetKoTournament);
        platform.Take(PlayersInCompetition);
        platform.Take(AvailableKoTournaments);
        platform.Take(CreateKoTournament);
        platform.Take(RemovePlayer);
        platform.Take(InviteToCompetition);
        platform.Take(JoinCompetition);
        platform.Take(LeaveCompetition);
        platform.Take(CancelCompetition);
        platform.Take(StartCompetition);
        platform.Take(ReplyCompetition);
        platform.Take(GameCalls::MyGamesCompact);
        platform.Take(GameCalls::SurrenderGame);
    }
    // Without a tournament the page starts with the form for a new one. The half second lets
    // answers arrive and the screen settle before a test looks at it.
    void Open(const std::optional<KoTournament>& tournament = {}) {
        Show("Ulvar.Menu", "TournamentPage", {{"manager", QVariant::fromValue(&page)}});
        page.Init(tournament);
        loop.RunFor(0.5);
    }
    // Runs the loop after the click, so that whatever the click asked for has been answered when
    // the next line checks it.
    void Choose(const QString& name) {
        Click(name);
        loop.RunFor(0.5);
    }
    QString Id(int person) const { return QString::fromStdString(people[person].ToString()); }
    // Asks the server as the host, whoever platform.Self is at the moment, and so also works while
    // a call of the page is being refused. The answer is dereferenced unchecked, so tournament
    // must hold an id that the server knows.
    KoTournament Now() {
        return *server.Ask(people[0], TournamentCalls::GetKoTournament, GuidSignal(tournament)).KoTournament;
    }
    void Accept(int person) {
        ReplyCompetitionInviteSignal reply;
        reply.CompetitionId = tournament;
        reply.Accept = true;
        server.Ask(people[person], TournamentCalls::ReplyCompetition, reply);
    }
    // Creates the tournament on behalf of people[0] without involving the page, and overwrites the
    // tournament that Now and Accept refer to. A test that needs two must keep the first id
    // itself.
    void Host(int players, PlayGroupAccessMode mode, std::vector<Guid> invited) {
        CreateKoTournamentSignal wanted;
        wanted.Name = "Mira";
        wanted.Invites = std::move(invited);
        wanted.MinPlayers = 2;
        wanted.MaxPlayers = players;
        wanted.PlayGroupAccessMode = mode;
        tournament = server.Ask(people[0], TournamentCalls::CreateKoTournament, wanted).KoTournament->Id;
    }

    ports::LPManager messages;
    SharedPlatform platform{Names};
    // These references point into platform, which therefore has to be declared before them, as
    // refused has to come before friends.
    PlatformServer& server = platform.Server;
    const std::vector<Guid>& people = platform.People;
    // The name of the call that is to fail next. Empty means that none does.
    std::string& refused = platform.Refused;
    Guid tournament;
    // Keeps a reference to the name of the refused call, so a test can make the list of friends
    // fail at any time by setting refused to "MyFriends".
    struct Known : ports::ProfileRepo {
        explicit Known(const std::string& refused) : Refused(refused) {}
        Promise<HalvexAccountInfo> MyProfile() override { return Resolved(HalvexAccountInfo()); }
        Promise<std::vector<FriendInfo>> MyFriends() override {
            return Refused == "MyFriends" ? Rejected(std::vector<FriendInfo>()) : Resolved(Friends);
        }
        const std::string& Refused;
        std::vector<FriendInfo> Friends;
    } friends{refused};
    // Where holds the last place that the menu was sent to: "play", "back" for whichever tab, or
    // the id that the running games were to focus on. It stays empty as long as nothing has
    // navigated, which some tests check.
    struct Menu : ports::MenuScreenManager {
        void Bring(ports::MenuPage& shown) override {
            shown.Open();
            shown.Page()->Enter();
        }
        void PlayClicked() override { Where = "play"; }
        void GoToTab(MenuTab) override { Where = "back"; }
        void SetCount(MenuTab tab, int count) override {
            // Counts for other tabs are dropped, so Badge can't be overwritten by them.
            if (tab == MenuTab::RunningGames) Badge = count;
        }
        Promise<> RunningClicked(const Guid& focused) override {
            Where = focused.ToString();
            return Resolved();
        }
        std::string Where;
        int Badge = 0;
    } menu;
    struct Notices : ports::NotificationsManager {
        void NewNotification(const QString& text, std::function<void()>) override { Last = text; }
        QString Last;
    } notices;
    struct Questions : ports::YesNoActionPanelManager {
        // Answers at once with Says. Only messages that leave nothing to decide are kept in Told.
        Promise<bool> Show(const Question& question) override {
            if (question.OnlyTells) Told = question.Text;
            return Resolved(Says);
        }
        bool Says = true;
        QString Told;
    } questions;
    // Comes last so that it is built after the services above and destroyed before them.
    TournamentManager page;
};

TEST_F(TournamentTest, FriendsGatherAndPlayUntilOneIsLeft) {
    for (std::size_t i = 1; i < people.size(); i++) {
        FriendInfo info{
            .HalvexAccountID = people[i], .DisplayName = Names.begin()[i], .AcceptedSelf = true, .AcceptedOther = true};
        // Idris alone gets no time at which he was last online in this game, which is what makes
        // him impossible to invite below. He is also put at the front of the list, before the
        // others.
        if (i != 7) info.GamesInfo.SetLastOnline("ulvar", FrameLoop::UtcNow);
        friends.Friends.insert(i == 7 ? friends.Friends.begin() : friends.Friends.end(), info);
    }
    Open();
    SavePicture("tournament-new");
    page.Most()->minus();
    page.Most()->minus();
    EXPECT_EQ(page.Most()->Value(), 16);
    // More presses than there are steps: the smallest number must stop at the largest, 16. Two
    // steps down then lead over 8 to 4, the minimum that the created tournament is checked for.
    for (int i = 0; i < 9; i++) page.Fewest()->plus();
    EXPECT_EQ(page.Fewest()->Value(), 16);
    page.Fewest()->minus();
    page.Fewest()->minus();
    Choose("Create tournament");
    tournament = page.HostedTournament();
    // Stops here on failure, because Now can't answer without a valid id.
    ASSERT_FALSE(tournament.IsEmpty());
    EXPECT_EQ(std::pair(Now().MinPlayerCount, Now().MaxPlayerCount), std::pair(4, 16));

    // Somebody who has never played this game can't be asked.
    Choose("Friend" + Id(7));
    EXPECT_TRUE(questions.Told.startsWith("Idris"));
    for (const int person : {1, 2, 3, 4}) Choose("Friend" + Id(person));
    // The host has Place0, so the four friends fill Place1 to Place4. Clicking the last one takes
    // it back, which leaves three invitations to send.
    Choose("Place4");
    EXPECT_EQ(Now().PlayGroup->Participants.size(), 1u) << "asked before the invitations were sent";
    Choose("Send 3 invitations");
    for (const int person : {1, 2, 3}) Accept(person);
    page.Init(Now());
    loop.RunFor(0.5);
    for (const int person : {4, 5}) Choose("Friend" + Id(person));
    Choose("Send 2 invitations");
    Choose("Friend" + Id(6));
    SavePicture("tournament-players");
    // Removes from the highest place down, so that no removal can shift a place that is still to
    // be clicked. Person 6 was only chosen, 5 and 4 were already invited; what remains are Mira
    // and the three who accepted, just enough for the minimum of 4.
    Choose("Place6");
    Choose("Place5");
    Choose("Place4");
    EXPECT_EQ(Now().PlayGroup->Participants.size(), 4u);

    Choose("Start the tournament");
    EXPECT_EQ(menu.Where, tournament.ToString());
    // Whoever Mira meets gives up.
    while (Now().CompetitionState == CompetitionState::Running) {
        page.Init(Now());
        loop.RunFor(0.5);
        SavePicture("tournament-of-four-" + QString::number(Now().Rounds.size()));
        // The copy is needed because Now() returns a temporary, which wouldn't outlive the start
        // of the loop.
        for (const Match& match : std::vector(Now().Rounds.back().Matches)) {
            const Guid& first = match.Participants[0].Id;
            // If Mira comes first, the second player gives up. Otherwise the first one does, which
            // lets Mira win from the second place and also decides matches without her.
            const Guid& loser = first == platform.Self.Id ? match.Participants[1].Id : first;
            server.Ask(loser, GameCalls::SurrenderGame, GuidSignal(match.Id));
        }
    }
    page.Init(Now());
    loop.RunFor(0.5);
    SavePicture("tournament-of-four-ended");
    EXPECT_EQ(page.Winner().Described().Name, "Mira");
}

TEST_F(TournamentTest, ComputersPlayForThePlacesThatAreLeft) {
    server.FillsTournaments = true;
    Host(4, PlayGroupAccessMode::Public, {});
    server.Ask(people[0], TournamentCalls::StartCompetition, GuidSignal(tournament));
    // Four places make two matches, and Mira is the only person. The loop below waits until the
    // computers have finished the match among themselves, so the one still open must be hers.
    const auto isOpen = [&](const Match& match) { return match.MatchState == MatchState::Open; };
    while (std::ranges::count_if(Now().Rounds.back().Matches, isOpen) > 1) QCoreApplication::processEvents();
    Open(Now());
    SavePicture("tournament-with-computers");
    const Match own = *std::ranges::find_if(Now().Rounds.back().Matches, isOpen);
    EXPECT_TRUE(Contains(own.Participants, Participant{.Id = people[0]}));
}

TEST_F(TournamentTest, WhateverIsRefusedIsSaidAndChangesNothing) {
    FriendInfo bo{.HalvexAccountID = people[5], .DisplayName = "Bo", .AcceptedSelf = true, .AcceptedOther = true};
    bo.GamesInfo.SetLastOnline("ulvar", FrameLoop::UtcNow);
    friends.Friends = {bo};
    // Clears the last notice first, as an older one would otherwise satisfy the check. The call is
    // refused until Choose has run the loop, so that the request surely meets the refusal.
    const auto refuse = [&](const char* call, const QString& button) {
        SCOPED_TRACE(call);
        notices.Last.clear();
        refused = call;
        Choose(button);
        refused.clear();
        EXPECT_FALSE(notices.Last.isEmpty());
    };
    Open();
    refuse("CreateKoTournament", "Create tournament");
    EXPECT_EQ(page.CurrentStage(), TournamentManager::New);

    Host(4, PlayGroupAccessMode::Friends, {people[1], people[2]});
    Accept(1);
    page.Init(Now());
    loop.RunFor(0.5);
    refuse("RemovePlayer", "Place1");
    refuse("StartCompetition", "Start the tournament");
    refuse("CancelCompetition", "Cancel the tournament");
    Choose("Friend" + Id(5));
    refuse("InviteToCompetition", "Send 1 invitation");
    // The chosen friend is still waiting to be invited, so a refusal doesn't lose the choice.
    EXPECT_EQ(page.Commit(), "Send 1 invitation");
    for (const char* call : {"GetKoTournament", "PlayersInCompetition", "MyFriends"}) {
        SCOPED_TRACE(call);
        notices.Last.clear();
        refused = call;
        page.Init(Now());
        // The loop isn't run here: the notice must be there when Init returns.
        EXPECT_FALSE(notices.Last.isEmpty());
    }
    refused.clear();

    // The invited can come, and go.
    platform.Self.Id = people[2];
    page.Init(Now());
    loop.RunFor(0.5);
    // Somebody with an invitation joins by replying to it. Further down the same button leads to
    // JoinCompetition, because that tournament is public and people[2] wasn't invited.
    refuse("ReplyCompetition", "Join");
    refuse("ReplyCompetition", "Decline");
    Choose("Join");
    refuse("LeaveCompetition", "Leave");
    EXPECT_EQ(Now().PlayGroup->Participants.size(), 3u);
    Choose("Leave");
    EXPECT_EQ(menu.Where, "back");
    EXPECT_EQ(Now().PlayGroup->Participants.size(), 2u);

    Host(4, PlayGroupAccessMode::Public, {});
    page.Init(Now());
    loop.RunFor(0.5);
    refuse("JoinCompetition", "Join");
    Choose("Join");
    EXPECT_EQ(Now().PlayGroup->Participants.size(), 2u);
}

TEST_F(TournamentTest, FriendsAreDraggedToPlacesAndBack) {
    for (const int i : {1, 2, 3, 4}) {
        FriendInfo info{
            .HalvexAccountID = people[i], .DisplayName = Names.begin()[i], .AcceptedSelf = true, .AcceptedOther = true};
        info.GamesInfo.SetLastOnline("ulvar", FrameLoop::UtcNow);
        friends.Friends.push_back(info);
    }
    // Three places, one of them the host's, leave room for two of the four friends.
    Host(3, PlayGroupAccessMode::Friends, {});
    Open(Now());
    const auto drag = [this](QPoint from, QPoint to) {
        Drag(from, to);
        Release(to);
    };
    const auto areInSight = [this](std::initializer_list<int> known) {
        for (const int person : known) EXPECT_TRUE(Find("Friend" + Id(person)));
    };
    for (const bool isPhone : {false, true}) {
        SCOPED_TRACE(isPhone);
        scene.Theme().setProperty("compact", isPhone);
        if (isPhone) scene.SetReferenceResolution({1280, 720});
        const QPoint second = Middle("Player 2");
        const QPoint aside(5, 5);
        // Leaves the pointer at the same spot before both pictures that are compared at the end,
        // so that its position can't make them differ.
        drag(aside, aside);
        const QImage before = Picture();
        if (isPhone) Choose("ShowColumn");
        // Places lie under a phone's list of friends, too.
        const QPoint first = Middle("Friend" + Id(1));
        // A short drag that ends within the list must not put anybody on the place beneath it.
        drag(first, first - QPoint(60, 0));
        EXPECT_TRUE(page.placeAt(1).State.isEmpty());
        drag(first, second);
        EXPECT_EQ(page.placeAt(1).Player.Name, "Tomas");
        areInSight({2, 3, 4});
        // Repeating the same drag takes the next friend, who has moved up in the list. Okon is
        // dropped on Tomas's place but gets the free one; the third attempt finds no place left.
        drag(first, second);
        areInSight({3, 4});
        drag(first, second);
        EXPECT_EQ(notices.Last, "All places are taken.");
        SavePicture(isPhone ? "tournament-full-phone" : "tournament-full");
        areInSight({3, 4});
        // Wherever they are let go, they leave.
        drag(second, aside);
        // The friend who remained has moved up to the second place, so the same drag empties that
        // one as well.
        drag(second, aside);
        if (isPhone) Choose("ShowColumn");
        drag(aside, aside);
        EXPECT_EQ(Picture(), before);
    }
}

TEST_F(TournamentTest, WhoeverWatchesSeesWhatOthersDo) {
    Host(4, PlayGroupAccessMode::Friends, {people[1]});
    Open(Now());
    // The host alone is below the minimum of two players. One acceptance is enough to start.
    EXPECT_FALSE(page.CanCommit());
    Accept(1);
    page.Init(Now());
    EXPECT_TRUE(page.CanCommit());

    // Only a host who means it ends it for everybody.
    questions.Says = false;
    Choose("Cancel the tournament");
    EXPECT_EQ(menu.Where, "");
    EXPECT_EQ(Now().PlayGroup->Participants.size(), 2u);
    platform.Self.Id = people[1];
    page.Init(Now());
    // Cancels behind the page's back, so the page still offers to leave a tournament that is
    // already over.
    server.Ask(people[0], TournamentCalls::CancelCompetition, GuidSignal(tournament));
    Choose("Leave");
    EXPECT_TRUE(notices.Last.startsWith("The host has cancelled this tournament")) << notices.Last.toStdString();
    EXPECT_EQ(menu.Where, "back");

    // An invitation that was declined on another device.
    platform.Self.Id = people[0];
    Host(4, PlayGroupAccessMode::Friends, {people[1]});
    platform.Self.Id = people[1];
    page.Init(Now());
    ReplyCompetitionInviteSignal declined;
    // Accept is left at its default here, which makes the reply a refusal.
    declined.CompetitionId = tournament;
    server.Ask(people[1], TournamentCalls::ReplyCompetition, declined);
    Choose("Join");
    EXPECT_EQ(notices.Last, "The tournament could not be loaded.");
}

TEST_F(TournamentTest, LateAnswersDontBringThePageBack) {
    Host(4, PlayGroupAccessMode::Friends, {people[1]});
    Open(Now());
    Deferred<EmptySignal> late;
    // Replaces the answer to the start with one that is held back until the test resolves it.
    platform.On(TournamentCalls::StartCompetition, [&](const GuidSignal&) -> Promise<EmptySignal> { return late; });
    Accept(1);
    // The server already knows of the acceptance, but the page shows the old count until Init
    // gives it the new state.
    EXPECT_TRUE(page.Count().startsWith("1 of 4"));
    page.Init(Now());
    EXPECT_TRUE(page.Count().startsWith("2 of 4"));
    loop.RunFor(0.1);
    Choose("Start the tournament");
    // As the menu does it.
    page.BeginVisit();
    page.Leave();
    late.Resolve();
    // Had the late answer been acted upon, the menu would have been sent to the tournament, as it
    // is after a normal start.
    EXPECT_EQ(menu.Where, "");
}

TEST_F(TournamentTest, TheMenuCountsInvitations) {
    RunningGamesManager games;
    Host(8, PlayGroupAccessMode::Friends, {people[1]});
    Host(8, PlayGroupAccessMode::Public, {people[1], people[2]});
    platform.Self.Id = people[1];
    // Invitations count whether the tournament is public or for friends. Joining one of them must
    // lower the badge without counting anew by hand.
    games.CountInvitations();
    EXPECT_EQ(menu.Badge, 2);
    EXPECT_EQ(games.Tabs().at(3).toMap()["waiting"], 2);
    Open(Now());
    Choose("Join");
    EXPECT_EQ(menu.Badge, 1);
}

TEST_F(TournamentTest, NobodyIsAwaitedInAMatchThatTheyHaveGivenUpInTheGame) {
    RunningGamesManager games;
    Host(4, PlayGroupAccessMode::Friends, {people[1], people[2], people[3]});
    for (int person = 1; person < 4; person++) Accept(person);
    server.Ask(people[0], TournamentCalls::StartCompetition, GuidSignal(tournament));
    const CompactGame match = *Now().Rounds[0].Matches[0].CompactGame;
    // Takes the role of somebody whose turn it is, since the badge is expected to show that one
    // match awaits them.
    platform.Self.Id = match.CurrentPlayers->front();
    games.CountInvitations();
    games.Update();
    EXPECT_EQ(menu.Badge, 1);
    server.Ask(platform.Self.Id, GameCalls::SurrenderGame, GuidSignal(match.Id));
    server.Ask(platform.Self.Id, GameCalls::ArchiveGame, GuidSignal(match.Id));
    // Giving up happened on the server alone, so only this update can tell the menu that nothing
    // is awaited any more.
    games.Update();
    EXPECT_EQ(menu.Badge, 0);
}

TEST_F(TournamentTest, TheListOfRunningGamesLeadsThere) {
    QTemporaryDir folder;
    SavedGames saves{folder.path()};
    GameHolder holder;
    // Takes the place of the page and notes which tournament it was asked to open. It dereferences
    // its argument, so it must be called with one.
    struct : ports::TournamentManager {
        void Init(const std::optional<KoTournament>& tournament) override { Opened = tournament->Id; }
        Guid Opened;
    } opened;
    Host(8, PlayGroupAccessMode::Friends, {people.begin() + 1, people.end()});
    // Kept because the next Host overwrites tournament. In this first one nobody accepts, so it
    // shows one of eight players and no round.
    const Guid invited = tournament;
    Host(8, PlayGroupAccessMode::Friends, {people.begin() + 1, people.end()});
    for (int person = 1; person < 8; person++) Accept(person);
    server.Ask(people[0], TournamentCalls::StartCompetition, GuidSignal(tournament));
    platform.Self.Id = people[3];

    RunningGamesManager games;
    Show("Ulvar.Menu", "RunningGamesPage", {{"manager", QVariant::fromValue(&games)}});
    games.Page()->Enter();
    // Whoever is sent to a tournament finds it, whichever tab was open before.
    games.OpenAt(tournament);
    loop.RunFor(0.5);
    SavePicture("running-tournaments");
    const auto tab = games.Tabs().at(games.CurrentTab()).toMap();
    EXPECT_EQ(tab["text"], "Tournaments");
    EXPECT_EQ(tab["count"], 2);
    EXPECT_GE(tab["waiting"].toInt(), 1);
    EXPECT_EQ(games.Games()->rowCount(), 3);
    EXPECT_TRUE(Find("1 / 8 players"));
    EXPECT_TRUE(Find("8 / 8 players")) << "nobody is out yet";
    // Eight players are halved to 4, 2 and 1, which takes three rounds.
    EXPECT_TRUE(Find("Round 1 of 3"));
    EXPECT_TRUE(Find("Round 0 of 0\nYou are invited")) << "only one player has accepted so far";
    Choose("Game" + QString::fromStdString(invited.ToString()));
    EXPECT_EQ(opened.Opened, invited);

    // Nobody who gives up a match is said to have won it.
    Choose("GiveUp");
    EXPECT_TRUE(Find("You did not play to the end"));
    refused = "AvailableKoTournaments";
    games.OpenAt(tournament);
    EXPECT_EQ(notices.Last, "Not all online games could be loaded.");
}

/// A tournament of strangers, some with names that nobody should be able to break a screen with.
TEST_F(TournamentTest, ThousandsOfMatchesShowWhatIsInSight) {
    // Markup, a line break, an empty name and the Unicode character that reverses the direction of
    // writing, followed by an ordinary name.
    const char* const nasty[]{"<b>Bold</b><img src='x'>", "Two\nlines", "", "\u202eright to left", "Anouk"};
    for (const int players : {16, 4096}) {
        KoTournament big = Played(players, 3);
        platform.On(TournamentCalls::GetKoTournament,
                    [&](const GuidSignal&) { return Resolved(SingleKoTournamentReplySignal(big)); });
        platform.On(TournamentCalls::PlayersInCompetition, [&](const GuidSignal&) {
            PlayersInCompetitionSignal reply;
            reply.Players.emplace();
            for (const Participant& each : big.PlayGroup->Participants)
                reply.Players->push_back(
                    {each.Id, players == 16 ? Names.begin()[each.Id.low % 8] : nasty[each.Id.low % 5]});
            // One name far wider than any box, on top of the others.
            reply.Players->back().DisplayName = std::string(10'000, 'W');
            return Resolved(reply);
        });
        platform.Self.Id = {1, 1};
        // The second pass doesn't open the page anew, so the same page has to grow from 16 players
        // to 4096.
        players == 16 ? Open(big) : page.Init(big);
        loop.RunFor(0.5);
        SavePicture("tournament-of-" + QString::number(players));
    }
    const auto bracket = Find("Bracket");
    ASSERT_TRUE(bracket);
    const auto boxes = [&] { return bracket->findChildren<QQuickItem*>().size(); };
    const auto before = boxes();
    // 4096 players make 2048 matches in the first round and 4095 in all. Fewer than 2500 items,
    // with several to a box, are possible only if matches out of sight have none.
    EXPECT_LT(before, 2500);
    for (const auto& [x, y] : {std::pair(0., 20'000.), {2'600., 176'000.}, {2'600., 87'700.}}) {
        bracket->setProperty("contentX", x);
        bracket->setProperty("contentY", y);
        loop.RunFor(0.1);
    }
    SavePicture("tournament-of-4096-scrolled");
    bracket->setProperty("contentX", 0);
    loop.RunFor(0.1);
    // This match lies in the middle of the first round's 2048, so it appears only if the boxes
    // follow the last scroll position.
    EXPECT_TRUE(Find("Match0-1024"));
    // Scrolling far and back to the left must not leave boxes behind: as many exist as before.
    EXPECT_EQ(boxes(), before);
}

}  // namespace
}  // namespace ulvar
