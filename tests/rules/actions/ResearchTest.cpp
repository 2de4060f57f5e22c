/*
 * Moves players up the research tracks and checks the rewards, the refusals and the records kept
 * of each level. A player's level is stored twice, in the player and in the game's ranking of each
 * area, so the helper that sets up a position changes both. Entering level 5 needs a green
 * federation token and a track whose top is still free.
 */
#include "rules/engine/Consistency.h"
#include "tests/support/SettledGame.h"

#include <gmock/gmock.h>

namespace ulvar {
namespace {

using namespace content;

const ActionPtr advance = Do<AdvanceResearchAction>();

/// Puts a player on a level as if it had been reached step by step.
void PutOnLevel(SettledGame& play, int seat, ResearchArea area, int level) {
    // The old level is read from the player to find the ranking list to leave, so the player's own
    // level must be overwritten last. Going from 0 to 4 removes the id from list 0, appends it to
    // list 4 and then stores 4.
    Player& player = play.Seat(seat);
    Game::RankingsOfArea& rankings = play.game.ResearchRankings[area];
    std::erase(rankings.at(static_cast<std::size_t>(player.ResearchLevels[area])), player.Id);
    rankings.at(static_cast<std::size_t>(level)).push_back(player.Id);
    player.ResearchLevels[area] = level;
}

void GiveTokens(Player& player, std::initializer_list<SpecificFederation> tokens) {
    for (SpecificFederation token : tokens) {
        // Ids and green flags are parallel lists and must grow together. Score12 is the one token
        // that is added without being green.
        player.FederationTileIds.push_back(+token);
        player.FederationsGreen.push_back(token != SpecificFederation::Score12);
    }
}

TEST(ResearchTest, BringsTheRewardOfEachLevel) {
    SettledGame play(Faction::Derarid);
    for (const char* reward : {"gain 1 Vessaformer", "gain 3 PowerToken", "gain 3 PowerAmount, gain 1 Vessaformer"})
        EXPECT_EQ(play.Complete(advance, +ResearchArea::VessaProject), reward);
    // Three advances put the player on level 3, and the ranking has to list nobody else there.
    EXPECT_EQ(play.game.ResearchRankings[ResearchArea::VessaProject][3], std::vector{play.player.Id});
    EXPECT_NO_THROW(CheckConsistency(play.game));
    // Tracks are numbered 0 to 5, so both neighbours of that range must be refused, whatever the
    // text says.
    for (int noTrack : {-1, 6}) EXPECT_NE(play.Complete(advance, noTrack), "");
}

TEST(ResearchTest, EndsAtTheTopForOnePlayerWithAGreenToken) {
    SettledGame play(Faction::Derarid);
    PutOnLevel(play, 0, ResearchArea::Science, 4);
    PutOnLevel(play, 0, ResearchArea::Economy, 4);
    PutOnLevel(play, 1, ResearchArea::Economy, 5);
    // The faction is set because the refusal below names the factions of both players.
    play.Seat(1).Faction = Faction::Vevizo;
    GiveTokens(play.player, {SpecificFederation::Score12});
    EXPECT_EQ(play.Complete(advance, +ResearchArea::Science), "Can't advance to level 5 without green federation");
    GiveTokens(play.player, {SpecificFederation::Score7Ore2, SpecificFederation::Score8QIC});
    EXPECT_EQ(play.Complete(advance, +ResearchArea::Economy),
              "Can't advance if someone already at level 5 - 0 0 0 0 5 4 Derarid Vevizo");
    EXPECT_EQ(play.Complete(advance, +ResearchArea::Science), "RemoveIncome");
    // One advance uses up one green token, the first that is still green: {false, true, true}
    // becomes {false, false, true}.
    EXPECT_EQ(play.player.FederationsGreen, (std::vector{false, false, true}));
    EXPECT_EQ(play.Complete(advance, +ResearchArea::Science), "Can't advance beyond level 5");
}

TEST(ResearchTest, OfNavigationIsClosedToSome) {
    SettledGame play(Faction::ZizOvid);
    play.Run(Do<AdvanceResearchAction>()
                 .With(&AdvanceResearchAction::restrictedTrack, true)
                 .With(&AdvanceResearchAction::trackIndex, ResearchArea::Navigation)
                 .Then(Gain({{Resource::Ore, 1}})));
    // The closed track is passed over without an error, and the gain chained behind it still takes
    // place.
    EXPECT_EQ(play.player.ResearchLevels[ResearchArea::Navigation], 0);
    EXPECT_EQ(play.player.Resources[Resource::Ore], 4);
}

TEST(ResearchTest, CanLiftTheLowestTrack) {
    SettledGame play(Faction::Rarudir);
    PutOnLevel(play, 0, ResearchArea::Science, 1);
    const ActionPtr liftLowest = Do<UpgradeLowestResearchAction>();
    // Science stands on level 1 while other tracks are still on 0, so it is refused and Economy is
    // accepted.
    EXPECT_EQ(play.Complete(liftLowest, +ResearchArea::Science), "This isn't the lowest track");
    play.Run(liftLowest);
    play.Answer(+ResearchArea::Economy);
    EXPECT_EQ(play.player.ResearchLevels[ResearchArea::Economy], 1);
    EXPECT_NO_THROW(CheckConsistency(play.game));
}

}  // namespace
}  // namespace ulvar
