/*
 * A history entry is created from an action and a seat, and then takes the reply as plain numbers
 * or a Boolean. It translates the reply into game terms with the help of the game's state at that
 * moment, which is why the tests set up that state first. The helpers of the fixture open an
 * entry, feed it a reply and hand it back as its concrete type. Entries keep their own copy of the
 * action.
 */
#include "rules/model/HistoryEntries.h"

#include "tests/support/NewGames.h"

#include <gtest/gtest.h>

namespace ulvar {
namespace {

class HistoryTest : public testing::Test {
protected:
    /// Opens an entry for the first player, as the rules do.
    GameHistoryEntry& Open(const ActionPtr& action) {
        // The history holds pointers, so the returned reference stays good when later entries make
        // the list grow.
        game.GameHistory.push_back(GameHistoryEntry::CreateHistory(game, action, SeatId(0)));
        return *game.GameHistory.back();
    }

    // The cast to a reference throws if CreateHistory made another type of entry for this action,
    // so each use also checks that pairing.
    template <class Entry, class Action>
    Entry& Answered(int integer) {
        GameHistoryEntry& entry = Open(std::make_shared<Action>());
        entry.ProcessInteger(game, integer);
        return dynamic_cast<Entry&>(entry);
    }
    template <class Entry, class Action>
    Entry& Answered(const std::vector<int>& list) {
        GameHistoryEntry& entry = Open(std::make_shared<Action>());
        entry.ProcessIntegerList(game, list);
        return dynamic_cast<Entry&>(entry);
    }

    // The clock returns a fixed time, which keeps the real time out of the tests.
    Game game = GameLogicController::CreateNewGame(SettingsFor(2), [] { return DateTime(); });
};

TEST_F(HistoryTest, AnEntryIsCompletedByItsAnswerOrByTheNextEntry) {
    GameHistoryEntry& build = Open(std::make_shared<BuildMineAction>());
    EXPECT_FALSE(build.Completed);
    EXPECT_EQ(build.IntegerReply, GameHistoryEntry::NoReply);
    build.ProcessInteger(game, 100);
    EXPECT_TRUE(build.Completed);
    EXPECT_FALSE(build.Overwritten);
    // A second reply is accepted and sets Overwritten rather than throwing.
    build.ProcessInteger(game, 101);
    EXPECT_TRUE(build.Overwritten);
    EXPECT_EQ(dynamic_cast<BuildMineHistoryEntry&>(build).Coordinate, (Coordinate{11, 5}));

    GameHistoryEntry& power = Open(std::make_shared<AcceptPowerAction>());
    EXPECT_FALSE(power.Completed);
    // The entry for passing needs no reply. Opening it also completes the unanswered one before
    // it, so the late reply below already counts as overwriting.
    EXPECT_TRUE(Open(std::make_shared<PassAction>()).Completed);
    EXPECT_TRUE(power.Completed);
    power.ProcessBoolean(game, true);
    EXPECT_TRUE(power.BooleanReply && power.Overwritten);
}

TEST_F(HistoryTest, AnswersAreKeptAsWhatTheyMeant) {
    game.CurrentRoundIndex = 2;
    game.AdvancedTechsOnResearchAreas[3] = 7;
    game.StandardTechsOnFreeAreas = {4, 5, 6};
    game.FactionsForAuction = {Faction::Rurud, Faction::Zerid};

    // The game is at index 2, and the entry names the round that begins, 3.
    EXPECT_EQ(dynamic_cast<RoundStartHistoryEntry&>(Open(std::make_shared<RoundStartAction>())).NewRoundIndex, 3);
    EXPECT_EQ((Answered<SelectFactionHistoryEntry, SelectFactionAction>(5).Faction), game.AvailableFactions[5]);
    EXPECT_EQ((Answered<UpgradeToAcademyHistoryEntry, UpgradeToAcademyAction>({100, 1}).AcademyType),
              Resource::Academy2);
    const auto& rotation = Answered<RotateSectorHistoryEntry, RotateSectorAction>({-1, 0});
    EXPECT_TRUE(rotation.StopRotating && !rotation.Clockwise);
    // Amounts go by position: 2 in the second place is ore, 1 in the fourth is QIC, and zeros are
    // left out. The extra parentheses keep the macro from splitting at the commas of the template
    // arguments.
    EXPECT_EQ((Answered<GainTerranResourcesHistoryEntry, GainTerranResourcesAction>({0, 2, 0, 1}).ResourceAndAmounts),
              (ResourceList{{Resource::Ore, 2}, {Resource::QIC, 1}}));
    EXPECT_EQ((Answered<FactionBidHistoryEntry, FactionBidAction>({3, 0}).Factions), game.FactionsForAuction);

    // A leading 2 means an advanced tile, here the 7 on research area 3. A leading 0 followed by 2
    // picks the 6 from the free areas, and a leading 3 is refused.
    const auto& advanced = Answered<GainTechTileHistoryEntry, GainTechTileAction>({2, 3});
    EXPECT_TRUE(advanced.Advanced);
    EXPECT_EQ(+advanced.AdvancedTechTile, 7);
    EXPECT_EQ(+(Answered<GainTechTileHistoryEntry, GainTechTileAction>({0, 2}).StandardTechTile), 6);
    EXPECT_THROW((Answered<GainTechTileHistoryEntry, GainTechTileAction>({3, 0})), RulesError);
}

TEST_F(HistoryTest, AnAuctionIsKeptInTheOrderOfItsFactions) {
    game.GamePhase = GamePhase::FactionAuctionPhase;
    game.FactionsForAuction = {Faction::Rurud, Faction::Zerid};
    auto& auction = dynamic_cast<ResolveAuctionHistoryEntry&>(Open(std::make_shared<ResolveAuctionAction>()));
    // Seat 0 has bid 5 and seat 1 has bid 2. The entry lists them by faction: the first went to
    // seat 1 for 2, the second to seat 0 for 5.
    auction.RecordAuctionResults(game, {1, 0}, {5, 2});
    EXPECT_EQ(auction.PlayerOrder, (std::vector{SeatId(1), SeatId(0)}));
    EXPECT_EQ(auction.FinalBids, (std::vector{2, 5}));

    game.Players[SeatId(0)].Faction = Faction::Zerid;
    // -1 is no index into the available factions; in this phase the entry takes the faction that
    // the player already has.
    EXPECT_EQ((Answered<SelectFactionHistoryEntry, SelectFactionAction>(-1).Faction), Faction::Zerid);
}

TEST_F(HistoryTest, LaterChangesDoNotReachIt) {
    const auto gain = std::make_shared<GainResourceAction>();
    gain->ResourcesAndAmounts = {{Resource::Ore, 1}};
    const GameHistoryEntry& entry = Open(gain);
    const auto copy = GameHistoryEntry::CopyHistory(entry);
    // Changed after the entry was opened, so it would show there if the entry held the same
    // record.
    gain->Exhausted = true;
    EXPECT_FALSE(entry.Action->Exhausted);
    EXPECT_NE(copy->Action, entry.Action);
    EXPECT_EQ(dynamic_cast<GainResourceHistoryEntry&>(*copy).resourceAndAmounts, gain->ResourcesAndAmounts);
}

}  // namespace
}  // namespace ulvar
