/*
 * Lays out a knockout tournament in two passes. PlaceAll works backwards from the last drawn
 * round, sorting each earlier round to suit the one after it, and then adds undrawn rounds until
 * one match is left. The constructor goes forwards, because a match takes its place from its
 * feeders in the round just finished. FirstBelow searches the finished places.
 */
#include "client/menu/tournament/Bracket.h"

#include "rules/protocol/KoTournament.h"

#include <algorithm>
#include <unordered_map>

namespace ulvar {

namespace {

/// A match, and the indices of the matches in the round before whose winners meet in it.
struct PlacedMatch {
    // Null for a round not yet drawn. Otherwise it points into the tournament, which must outlive
    // it.
    const Match* Played = nullptr;
    std::vector<int> Feeders;
};
using PlacedRound = std::vector<PlacedMatch>;

/// Puts a round's matches into the order of the next round's matches to which they lead.
PlacedRound OrderBefore(PlacedRound& next, const std::vector<Match>& matches) {
    std::unordered_map<Guid, std::size_t> matchOf;
    matchOf.reserve(2 * matches.size());
    for (std::size_t i = 0; i < matches.size(); i++)
        for (const Participant& player : matches[i].Participants) matchOf[player.Id] = i;
    PlacedRound placed;
    std::vector<bool> isPlaced(matches.size());
    const auto place = [&](std::size_t match) {
        // A match leads to one later match at most, even if both its players turn up in the next
        // round.
        if (isPlaced[match]) return false;
        isPlaced[match] = true;
        placed.push_back({&matches[match], {}});
        return true;
    };
    for (PlacedMatch& later : next) {
        for (const Participant& player : later.Played->Participants) {
            const auto from = matchOf.find(player.Id);
            // place() has just appended the match, so its index is the last one. These indices
            // stay valid because later matches are only appended.
            if (from != matchOf.end() && place(from->second))
                later.Feeders.push_back(static_cast<int>(placed.size()) - 1);
        }
    }
    // Matches with no player in the next round go to the end, in their old order and as nobody's
    // feeders.
    for (std::size_t i = 0; i < matches.size(); i++) place(i);
    return placed;
}

/// A round that has still to be drawn. It lets the winners of neighbouring matches meet.
PlacedRound RoundAfter(const PlacedRound& round) {
    // Rounds up, so that an odd match goes on alone: 5 matches give 3, the last with one feeder.
    PlacedRound next((round.size() + 1) / 2);
    for (int i = 0; i < static_cast<int>(round.size()); i++) next[i / 2].Feeders.push_back(i);
    return next;
}

std::vector<PlacedRound> PlaceAll(const KoTournament& tournament) {
    std::vector<PlacedRound> rounds(tournament.Rounds.size());
    if (rounds.empty()) return rounds;
    for (const Match& match : tournament.Rounds.back().Matches) rounds.back().push_back({&match, {}});
    // With three rounds, i is 1 and then 0. The later round must have its final order before the
    // earlier one is sorted by it.
    for (std::size_t i = rounds.size() - 1; i-- > 0;)
        rounds[i] = OrderBefore(rounds[i + 1], tournament.Rounds[i].Matches);
    while (rounds.back().size() > 1) rounds.push_back(RoundAfter(rounds.back()));
    return rounds;
}

}  // namespace

Bracket::Bracket(const KoTournament& tournament, const Guid& account) {
    const std::vector<PlacedRound> placed = PlaceAll(tournament);
    for (const PlacedRound& round : placed) {
        std::vector<BracketMatch> matches;
        matches.reserve(round.size());
        for (const PlacedMatch& each : round) {
            BracketMatch& match = matches.emplace_back();
            // A match to which no other match leads, as in the first round, stands one row below the match before it.
            match.Place = matches.size() > 1 ? matches[matches.size() - 2].Place + 1 : 0;
            // Feeders at 0 and 1 give 0.5, those at 2 and 3 give 2.5, and the match after these
            // two stands at 1.5.
            if (!each.Feeders.empty()) {
                const std::vector<BracketMatch>& before = rounds_.back();
                match.First = before[each.Feeders.front()].Place;
                match.Last = before[each.Feeders.back()].Place;
                match.Place = (match.First + match.Last) / 2;
            } else {
                match.First = match.Last = match.Place;
            }

            match.Players.reserve(2);
            if (each.Played) {
                const Guid winner = KoTournaments::GetWinner(*each.Played);
                for (const Participant& participant : each.Played->Participants) {
                    BracketPlayer player{.Id = participant.Id, .IsThere = true};
                    player.HasWon = participant.Id == winner;
                    // While no winner is known, nobody counts as having lost.
                    player.HasLost = !winner.IsEmpty() && !player.HasWon;
                    match.Players.push_back(player);
                    match.IsOwn = match.IsOwn || participant.Id == account;
                }
                match.IsCurrent = match.IsOwn && each.Played->MatchState == MatchState::Open;
            } else {
                // Before a round has been drawn, only the players of a final are certain.
                const bool isNextFinal = round.size() == 1 && rounds_.size() == tournament.Rounds.size();
                for (const int feeder : each.Feeders) {
                    const Guid winner =
                        isNextFinal ? KoTournaments::GetWinner(*placed[rounds_.size() - 1][feeder].Played) : Guid();
                    match.Players.push_back({.Id = winner, .IsThere = !winner.IsEmpty()});
                    match.IsOwn = match.IsOwn || (!winner.IsEmpty() && winner == account);
                }
            }
            // Has to follow the players, which decide IsOwn.
            for (const int feeder : each.Feeders) {
                const BracketMatch& before = rounds_.back()[feeder];
                if (match.IsOwn && before.IsOwn) match.OwnFrom = before.Place;
            }
        }
        rounds_.push_back(std::move(matches));
    }
    if (tournament.CompetitionState == CompetitionState::Ended && !rounds_.empty() && !rounds_.back().empty()) {
        const QList<BracketPlayer>& last = rounds_.back().front().Players;
        const auto winner = std::ranges::find_if(last, &BracketPlayer::HasWon);
        // An undrawn final sets no HasWon, so winner_ then stays empty.
        if (winner != last.end()) winner_ = *winner;
    }
}

int Bracket::FirstBelow(int round, double place) const {
    const std::vector<BracketMatch>& matches = rounds_.at(round);
    // The binary search needs lower edges in ascending order. For matches at 0, 1 and 2 and a
    // place of 2, the edges 0.5 and 1.5 lie above, so the result is 2. If all lie above, it is the
    // number of matches.
    const auto isAbove = [&](const BracketMatch& match) { return std::max(match.Last, match.Place) + 0.5 < place; };
    return static_cast<int>(std::ranges::partition_point(matches, isAbove) - matches.begin());
}

}  // namespace ulvar
