/*
 * Measures frames of the tournament page in two states: while players gather, with many friends to
 * invite, and in the third round with a large bracket. Gathered and InItsThirdRound make the
 * tournaments by the real rules. TournamentOnScreen answers the page's calls with ready replies,
 * opens it and lets it settle. Players and Matches then hand it to Measure with a change that
 * reloads, scrolls, or places a friend and removes them.
 */
#include "client/foundation/media/CloudAssetRepository.h"
#include "client/menu/tournament/TournamentManager.h"
#include "client/ports/identity/People.h"
#include "client/ports/online/PushedMessages.h"
#include "rules/protocol/KoTournament.h"
#include "tests/bench/screens/DrawnFrames.h"
#include "tests/client/support/PlatformStandIn.h"
#include "tests/client/support/SignedIn.h"

#include <QTemporaryDir>

/// What a frame of a tournament with thousands of players costs without a graphics card.
namespace ulvar {
namespace {

KoTournament Gathered(int players) {
    PlayGroup group = KoTournaments::CreatePlayGroup({5, 5}, {2, 1}, players, PlayGroupAccessMode::Public);
    // Starts at 2 because {2, 1} has already been given to CreatePlayGroup above. The ids run on
    // to players without a gap.
    for (std::uint64_t i = 2; i <= static_cast<std::uint64_t>(players); i++)
        group.Participants.push_back({{2, i}, ParticipantState::Accepted});
    return KoTournaments::Create("ulvar", "Mira", group, 2, players + 9);
}

// Plays whole rounds until the third exists. This relies on the rules opening a new round once all
// matches of the current one are rated; otherwise the loop wouldn't end.
KoTournament InItsThirdRound(int players) {
    KoTournament tournament = Gathered(players);
    KoTournaments::Start(tournament);
    while (tournament.Rounds.size() < 3) {
        // Goes through a copy, since rating a match changes the tournament that the matches belong
        // to.
        for (const Match& match : std::vector(KoTournaments::CurrentMatches(tournament))) {
            Dictionary<Guid, int> result;
            for (const Participant& player : match.Participants)
                result.Set(player.Id, static_cast<int>(player.Id.low * 37 % 4099));
            KoTournaments::RateMatch(tournament, match.Id, result);
        }
    }
    return tournament;
}

struct TournamentOnScreen {
    // The parameter is moved from here, so the body must read the member.
    explicit TournamentOnScreen(KoTournament shown, int friends = 0) : tournament(std::move(shown)) {
        self.Id = {2, 1};
        PlayersInCompetitionSignal players;
        players.Players.emplace();
        for (const Participant& each : tournament.PlayGroup->Participants)
            players.Players->push_back(
                {each.Id, "Player " + std::to_string(each.Id.low), "ulvar_" + std::to_string(28 + each.Id.low % 14)});
        // The reply is made once and kept in the handler, so a reload doesn't pay for building it
        // again.
        platform.On(TournamentCalls::GetKoTournament,
                    [reply = Resolved(SingleKoTournamentReplySignal(tournament))](const GuidSignal&) { return reply; });
        platform.On(TournamentCalls::PlayersInCompetition,
                    [reply = Resolved(players)](const GuidSignal&) { return reply; });
        std::vector<FriendInfo> all;
        for (int i = 0; i < friends; i++) {
            // Friends have ids that start with 3 and players ids that start with 2, so no friend
            // takes part yet.
            all.push_back({.HalvexAccountID = {3, static_cast<std::uint64_t>(i)},
                           .DisplayName = "Friend " + std::to_string(i),
                           .AcceptedSelf = true,
                           .AcceptedOther = true});
            all.back().GamesInfo.SetLastOnline("ulvar", FrameLoop::UtcNow);
        }
        // Resolved before the page opens, so MyFriends has its answer at once.
        people.Friends.Resolve(all);
        scene.Add({SceneLayer::Screens, "Ulvar.Menu", "TournamentPage", {{"manager", QVariant::fromValue(&page)}}});
        page.Open();
        page.Page()->Enter();
        page.Init(tournament);
        for (int i = 0; i < 60; i++) frames.Next();
    }
    /// Down and up again.
    void Scroll(const char* list, int frame, int step) {
        // Rises for 100 frames and falls for 100: with a step of 90 it reaches 9000 in frame 100.
        // The list is used without a check, so a page must have one of that name.
        const int place = frame % 200;
        auto* item = scene.Window().contentItem()->findChild<QQuickItem*>(list);
        item->setProperty("contentY", step * (place < 100 ? place : 200 - place));
    }

    FrameLoop loop;
    Workers workers{1};
    Scene scene;
    QTemporaryDir folder;
    CloudAssetRepository pictures{folder.path()};
    ports::LPManager messages;
    SignedIn self;
    PlatformStandIn platform;
    struct : ports::ProfileRepo {
        Promise<std::vector<FriendInfo>> MyFriends() override { return Friends; }
        Deferred<std::vector<FriendInfo>> Friends;
    } people;
    struct : ports::MenuScreenManager {
    } menu;
    KoTournament tournament;
    TournamentManager page;
    DrawnFrames frames{loop, scene};
};

// 3,000 players in a tournament that hasn't started, beside 5,000 friends. Matches has no friends
// and 4,096 players, a power of two, so halving the field leaves nobody over.
void Players(benchmark::State& state, Change<TournamentOnScreen> change) {
    TournamentOnScreen screen(Gathered(3000), 5000);
    Measure(state, screen, change);
}
void Matches(benchmark::State& state, Change<TournamentOnScreen> change) {
    TournamentOnScreen screen(InItsThirdRound(4096));
    Measure(state, screen, change);
}

/// Takes two frames.
void Reload(TournamentOnScreen& screen, int frame) {
    // The message goes out on even frames only; the odd frame after it is left for the work that
    // the reload puts off.
    if (frame % 2 == 0) screen.messages.HandleMessage(ports::LineIsBack(), false);
}

MEASURE_FRAMES(Players, Reload, Reload);
MEASURE_FRAMES(Players, ScrollPlayers,
               [](TournamentOnScreen& screen, int frame) { screen.Scroll("Places", frame, 90); });
MEASURE_FRAMES(Players, ScrollFriends,
               [](TournamentOnScreen& screen, int frame) { screen.Scroll("FriendList", frame, 90); });
// Friend 2 joins on even frames and leaves on odd ones, so the number of players doesn't grow with
// the number of iterations.
MEASURE_FRAMES(Players, PlaceFriend, [](TournamentOnScreen& screen, int frame) {
    const QString id = QString::fromStdString(Guid{3, 2}.ToString());
    frame % 2 == 0 ? screen.page.place(id) : screen.page.remove(id);
});

MEASURE_FRAMES(Matches, Reload, Reload);
MEASURE_FRAMES(Matches, Scroll, [](TournamentOnScreen& screen, int frame) { screen.Scroll("Bracket", frame, 90); });

}  // namespace
}  // namespace ulvar
