/*
 * Runs knockout tournaments from gathering players to the last match. Players join a play group,
 * Start draws up the first round, and rating the matches of a round leads to the next until one
 * player is left. The tests check the number of matches and byes, the refusals with their texts,
 * changes among the members, and correcting a result after the next round exists.
 */
#include "rules/protocol/KoTournament.h"

#include "rules/base/ShuffleExtension.h"
#include "rules/model/Json.h"

#include <gmock/gmock.h>

namespace ulvar {
namespace {

namespace Ko = KoTournaments;

// Gives each number its own fixed id; none of them is empty, since the first half is 9.
constexpr Guid Competitor(int number) { return {9, static_cast<std::uint64_t>(number)}; }
constexpr Guid competitionOwner = Competitor(1);

// The owner, competitor 1, is a member from the start, so joining begins with 2, and Gather(1)
// leaves the owner alone.
KoTournament Gather(int players, int size = 64) {
    KoTournament tournament = Ko::Create(
        "ulvar", "Cup", Ko::CreatePlayGroup({1, 1}, competitionOwner, size, PlayGroupAccessMode::Public), 1, size);
    for (int i = 2; i <= players; ++i) EXPECT_TRUE(Ko::Join(tournament, Competitor(i)).Success);
    return tournament;
}

/// The first player of each match wins, until nobody is left to play. Returns matches and byes of each round.
std::string PlayToTheEnd(KoTournament& tournament) {
    std::string rounds;
    // Nothing here opens the next round: rating the last match of a round has to do that, or end
    // the tournament. Otherwise the loop would not finish.
    while (tournament.CompetitionState == CompetitionState::Running) {
        int played = 0, byes = 0;
        for (const Match& match : Ko::CurrentMatches(tournament)) {
            // A match with one participant is a bye. It is counted but not rated, as there is no
            // opponent.
            if (match.Participants.size() == 1) {
                ++byes;
                continue;
            }
            ++played;
            Dictionary<Guid, int> ranking;
            ranking.Set(match.Participants[0].Id, 120);
            ranking.Set(match.Participants[1].Id, 95);
            EXPECT_TRUE(Ko::RateMatch(tournament, match.Id, ranking).Success);
        }
        // Writes "2+1 " for two matches and one bye, and just "2 " without a bye.
        rounds += std::to_string(played) + (byes > 0 ? "+" + std::to_string(byes) : "") + " ";
    }
    return rounds;
}

TEST(KoTournamentTest, LeavesOneOfAnyNumber) {
    // A fixed seed makes this thread's random numbers the same in every run.
    ThreadSafeRandom::ThisThreadsRandom().seed(23);
    // The winners and the bye of a round go on together. With 5 players, 2 matches and 1 bye leave
    // 3, then 1 match and 1 bye leave 2, then the final remains: "2+1 1+1 1 ".
    const std::pair<int, const char*> tournaments[]{
        {2, "1 "},       {3, "1+1 1 "},         {5, "2+1 1+1 1 "},     {6, "3 1+1 1 "},
        {7, "3+1 2 1 "}, {9, "4+1 2+1 1+1 1 "}, {64, "32 16 8 4 2 1 "}};
    for (const auto& [players, rounds] : tournaments) {
        SCOPED_TRACE(players);
        KoTournament tournament = Gather(players);
        ASSERT_TRUE(Ko::Start(tournament).Success);
        EXPECT_EQ(PlayToTheEnd(tournament), rounds);

        // After the end, the current matches are still those of the last round, so the first one
        // is the final.
        const Guid winner = Ko::GetWinner(Ko::CurrentMatches(tournament).at(0));
        ASSERT_FALSE(winner.IsEmpty());
        // Compares two truths for each player: all but the winner must be eliminated, and the
        // winner must not be.
        for (const Participant& each : tournament.PlayGroup->Participants)
            EXPECT_EQ(each.ParticipantState == ParticipantState::Eliminated, each.Id != winner);
        EXPECT_TRUE(tournament.AvailablePlayers.empty());
    }
}

TEST(KoTournamentTest, RefusesWithoutAnyChange) {
    // The variants start as copies of one tournament of three players with four places, and each
    // is then brought into the state that its refusals need.
    KoTournament open = Gather(3, 4), hidden = open, running = open;
    hidden.PlayGroup->AccessMode = PlayGroupAccessMode::Friends;
    ASSERT_TRUE(Ko::Start(running).Success);
    // Three players make one match and one bye, so the match is looked up by its open state and
    // not by its place.
    const Match match = *std::ranges::find(running.Rounds[0].Matches, MatchState::Open, &Match::MatchState);
    // Two rankings that name no winner: one gives both players 100 points, the other holds only
    // somebody from outside the match.
    Dictionary<Guid, int> equal, strange;
    for (const Participant& player : match.Participants) equal.Set(player.Id, 100);
    strange.Set(Competitor(77), 100);
    KoTournament few = open;
    few.MinPlayerCount = 4;

    // Takes the whole tournament as text before and after the attempt, so that a refusal which has
    // already changed something is noticed.
    const auto refuses = [](KoTournament& tournament, const auto& attempt, const std::string& why) {
        const std::string before = ToJson(tournament);
        EXPECT_EQ(attempt(tournament).Error, why);
        EXPECT_EQ(ToJson(tournament), before) << why;
    };
    refuses(
        running, [](auto& t) { return Ko::Start(t); }, "Tournament already started");
    refuses(
        few, [](auto& t) { return Ko::Start(t); }, "Not enough players");
    refuses(
        running, [](auto& t) { return Ko::Join(t, Competitor(8)); }, "Competition already started");
    refuses(
        running, [](auto& t) { return Ko::ReplyInvite(t, Competitor(2), false); }, "Competition already started");
    refuses(
        running, [](auto& t) { return Ko::Leave(t, Competitor(2)); }, "Competition already started");
    refuses(
        running, [](auto& t) { return Ko::FillWithAiPlayers(t); }, "Competition already started");
    refuses(
        hidden, [](auto& t) { return Ko::Join(t, Competitor(8)); }, "Competition not public");
    refuses(
        open, [](auto& t) { return Ko::Join(t, {}); }, "You cannot add participants with Guid.Empty");
    refuses(
        open, [](auto& t) { return Ko::Leave(t, competitionOwner); }, "Owner cannot leave");
    // The first id is the one who asks, the second the one to be removed. Here member 2, not the
    // owner, tries to remove member 3.
    refuses(
        open, [](auto& t) { return Ko::RemovePlayer(t, Competitor(2), Competitor(3)); },
        "Only owner can remove player from competition.");
    refuses(
        open, [](auto& t) { return Ko::RemovePlayer(t, competitionOwner, Competitor(8)); },
        "Player not part of competition.");
    refuses(
        open,
        [](auto& t) {
            // Three members and two more would make five in a group of four. Neither may be added,
            // not even the one who would still fit.
            return Ko::AddPlayers(*t.PlayGroup, {{.Id = Competitor(8)}, {.Id = Competitor(9)}});
        },
        "Group size is too small for adding 2 members: 4. Current member count: 3.");
    // The message names the type of the participant, not the id.
    refuses(
        open, [](auto& t) { return Ko::SetParticipantState(*t.PlayGroup, {.Id = Competitor(8)}); },
        "Participant Halvex.BaseLogic.PlayEvents.Participant is not part of the group");
    // The ranking is faulty too, but the state of the tournament is what must be reported.
    refuses(
        open, [&](auto& t) { return Ko::RateMatch(t, match.Id, equal); }, "Competition is not running.");
    refuses(
        running, [&](auto& t) { return Ko::RateMatch(t, {}, equal); },
        "Match with id 00000000-0000-0000-0000-000000000000 not found.");
    for (const auto& ranking : {equal, strange})
        refuses(
            running, [&](auto& t) { return Ko::RateMatch(t, match.Id, ranking); },
            "A match needs one winner among its players.");
}

TEST(KoTournamentTest, GathersPeopleAndComputers) {
    KoTournament tournament = Gather(2, 4);
    // Players added by others are only invited; they count as accepted once they reply, as the
    // lines below follow for competitor 3.
    ASSERT_TRUE(Ko::AddPlayers(*tournament.PlayGroup, {{.Id = Competitor(3)}}).Success);
    // Whoever joins again stays as they were.
    EXPECT_TRUE(Ko::Join(tournament, Competitor(3)).Success);
    // Refers to the vector itself, not to its elements, so it stays usable while members come and
    // go.
    std::vector<Participant>& members = tournament.PlayGroup->Participants;
    EXPECT_EQ(members.at(2).ParticipantState, ParticipantState::Invited);
    EXPECT_TRUE(Ko::ReplyInvite(tournament, Competitor(3), true).Success);
    EXPECT_EQ(members.at(2).ParticipantState, ParticipantState::Accepted);
    // Declining gives the place up, as the final count shows.
    EXPECT_TRUE(Ko::ReplyInvite(tournament, Competitor(2), false).Success);
    // Leaving without being a member succeeds and has nothing to change.
    EXPECT_TRUE(Ko::Leave(tournament, Competitor(8)).Success);
    EXPECT_TRUE(Ko::RemovePlayer(tournament, competitionOwner, Competitor(3)).Success);
    EXPECT_TRUE(Ko::FillWithAiPlayers(tournament).Success);
    ASSERT_EQ(members.size(), 4u);
    // Only the owner is left of the people, so computers take the other three of the four places.
    EXPECT_EQ(std::ranges::count(members, true, &Participant::AiParticipant), 3);
}

TEST(KoTournamentTest, ARatingCanBePutRight) {
    KoTournament tournament = Gather(4);
    ASSERT_TRUE(Ko::Start(tournament).Success);
    // A copy from before any rating, so its ids and participants can still be used after the
    // tournament has moved on.
    const std::vector<Match> first = Ko::CurrentMatches(tournament);
    const auto rate = [&](const Match& match, int one, int other) {
        Dictionary<Guid, int> ranking;
        ranking.Set(match.Participants[0].Id, one);
        ranking.Set(match.Participants[1].Id, other);
        return Ko::RateMatch(tournament, match.Id, ranking);
    };
    EXPECT_TRUE(Ko::GetWinner(first[0]).IsEmpty());
    rate(first[0], 2, 1);
    rate(first[1], 2, 1);
    // Four players need two matches, so after both ratings the second round exists and holds the
    // final.
    const std::string final = ToJson(tournament.Rounds.at(1).Matches.at(0).Id);
    // Turns the first result round after the final was set up. The winner must change, while the
    // final keeps its id and no third round appears.
    ASSERT_TRUE(rate(first[0], 1, 2).Success);
    EXPECT_EQ(Ko::GetWinner(tournament.Rounds[0].Matches[0]), first[0].Participants[1].Id);
    EXPECT_EQ(ToJson(tournament.Rounds.at(1).Matches.at(0).Id), final);
    EXPECT_EQ(tournament.Rounds.size(), 2u);

    // The game carries the id of its match, which is how the match is found; an empty id finds
    // none and throws.
    CompactGame game{.Id = first[1].Id};
    Ko::SetCompactGameForMatch(tournament, game);
    EXPECT_TRUE(tournament.Rounds[0].Matches[1].CompactGame);
    game.Id = {};
    EXPECT_THROW(Ko::SetCompactGameForMatch(tournament, game), std::invalid_argument);
}

// One player may start, but there is no match whose rating could end the tournament, so Update has
// to do it.
TEST(KoTournamentTest, OneAloneEndsItWithoutAWinner) {
    KoTournament tournament = Gather(1);
    ASSERT_TRUE(Ko::Start(tournament).Success);
    EXPECT_TRUE(Ko::CurrentMatches(tournament).empty());
    Ko::Update(tournament);
    EXPECT_EQ(tournament.CompetitionState, CompetitionState::Ended);
}

}  // namespace
}  // namespace ulvar
