/*
 * Copies a seat, totals its points and merges account statistics. The copying constructor and
 * later refreshes share ValueCopyBase, so both treat members alike.
 */
#include "rules/model/Player.h"

#include "rules/model/Refresh.h"

namespace ulvar {

Player::Player() = default;
Player::Player(const Player& copyFrom, bool setAllPlayersToAI) { ValueCopyBase(copyFrom, setAllPlayersToAI); }
Player::Player(Player&&) = default;
Player& Player::operator=(Player&&) = default;
Player::~Player() = default;

void Player::ValueCopyBase(const Player& copyFrom, bool setAllPlayersToAI) {
    ForEachMember<Player>([&](std::string_view, auto member) { Refresh(this->*member, copyFrom.*member); });
    if (setAllPlayersToAI) {
        IsAI = true;
        // Sets the bids to 0 but keeps their number.
        std::ranges::fill(AuctionBids, 0);
    }
}

float Player::ScorePlayer() {
    // Score loses its fraction before it is added. End bonuses of 18 and 12, a Score of 60,
    // research 20, resources 3 and auction -5 make 108. The other entries of ScoreDetail are not
    // added here.
    ScoreDetail.TotalScore = ScoreDetail.EndBonusScores[0] + ScoreDetail.EndBonusScores[1] + static_cast<int>(Score) +
                             ScoreDetail.ResearchScore + ScoreDetail.ResourceScore + ScoreDetail.AuctionScore;
    return static_cast<float>(ScoreDetail.TotalScore);
}

Statistics Statistics::Combine(const Statistics& first, const Statistics& second) {
    Statistics sum;
    sum.PlayedMatches = first.PlayedMatches + second.PlayedMatches;
    sum.WonMatches = first.WonMatches + second.WonMatches;
    sum.LostMatches = first.LostMatches + second.LostMatches;
    sum.PlayedFriendlyMatches = first.PlayedFriendlyMatches + second.PlayedFriendlyMatches;
    sum.WonFriendlyMatches = first.WonFriendlyMatches + second.WonFriendlyMatches;
    sum.LostFriendlyMatches = first.LostFriendlyMatches + second.LostFriendlyMatches;
    sum.HighestELOScore = std::max(first.HighestELOScore, second.HighestELOScore);
    // Not a sum: the second record's rating wins, so the order of the arguments matters.
    sum.CurrentELOScore = second.CurrentELOScore;
    for (int faction = 0; faction < sum.WonAsFaction.size(); ++faction)
        sum.WonAsFaction[faction] = first.WonAsFaction[faction] + second.WonAsFaction[faction];
    return sum;
}

}  // namespace ulvar
