/*
 * Runs gains through a ResourceGame and compares the power bowls, the player's resources and the
 * reported lines. Power is written as four bowl counts, and a star marks the bowl with the
 * brainstone, which the count leaves out. A gain whose order matters may stop with a question, and
 * then Answer has to be called before the outcome can be read. Faction, game phase and game
 * version decide whether there is a question and what follows, so the tests set them before
 * running the gain.
 */
#include "tests/support/ResourceGame.h"

#include <gmock/gmock.h>

namespace ulvar {
namespace {

using content::Do;
using content::Gain;
using content::GainPer;
using content::GainPerStructure;
using enum Resource;
using testing::ElementsAre;
using Lines = std::vector<std::string>;

TEST(GainingTest, ChargesPowerAndAddsTokens) {
    const struct {
        const char* what;
        const char* before;
        ResourceList gains;
        const char* after;
        Lines reports;
    } cases[] = {
        {"bowl 1 goes first", "2 4 0 0", {{PowerAmount, 3}}, "0 5 1 0", {"gain PowerAmount 3, charge 2 and 1"}},
        {"the brainstone goes ahead of its bowl",
         "1* 1 0 0",
         {{PowerAmount, 4}},
         "0 1 1* 0",
         {"gain PowerAmount 4, charge 1 and 1, brainstone 0 to 2"}},
        {"nothing to charge",
         "0 0 2* 0",
         {{PowerAmount, 5}},
         "0 0 2* 0",
         {"too much PowerAmount 5", "gain PowerAmount 5"}},
        {"new tokens stay in bowl 1 while others can be charged",
         "2 0 0 0",
         {{PowerToken, 1}, {PowerAmount, 4}},
         "1 0 2 0",
         {"gain PowerAmount 4 PowerToken 1, charge 2 and 2"}},
        {"else they come forward, two at first",
         "0 1 0 0",
         {{PowerToken, 2}, {PowerAmount, 3}},
         "0 2 1 0",
         {"gain PowerAmount 3 PowerToken 2, charge 2 and 1"}},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        ResourceGame play(c.before);
        play.Run(Gain(c.gains));
        EXPECT_EQ(play.Power(), c.after);
        EXPECT_EQ(play.reports.lines, c.reports);
    }
}

TEST(GainingTest, KeepsWithinTheLimits) {
    ResourceGame play;
    Player& player = play.player;
    // Credits stop at 30 and ore at 15. The player can't gain QIC, so the two QIC become two ore:
    // 14 + 2 is one too many, as is 28 + 3. The last report still names the full gain, before the
    // limits.
    player.Resources[Credits] = 28;
    player.Resources[Ore] = 14;
    player.UnableToGainQIC = true;
    play.Run(Gain({{QIC, 2}, {Credits, 3}}));
    EXPECT_EQ(player.Resources[Credits], 30);
    EXPECT_EQ(player.Resources[Ore], 15);
    EXPECT_EQ(player.Resources[QIC], 0);
    EXPECT_THAT(play.reports.lines,
                ElementsAre("no QIC", "too much Credits 1", "too much Ore 1", "gain Credits 3 Ore 2"));

    // A change of score needs a source, which also picks the entry of ScoreDetail that is changed.
    // The score may fall below zero.
    play.Run(Gain({{Score, -2}}).From(Source::Federation));
    EXPECT_EQ(player.Score, -2);
    EXPECT_EQ(player.ScoreDetail.FederationsScore, -2);

    const std::pair<ResourceAndAmount, const char*> refused[] = {
        {{Mines, 9}, "Got too many Mines"},
        {{Score, 1}, "No source for score gain"},
        {{COUNT, 1}, "Unknown resource COUNT"},
    };
    for (const auto& [gain, text] : refused)
        EXPECT_THAT([&] { play.Run(Gain({gain})); }, testing::ThrowsMessage<RulesError>(text));
}

TEST(GainingTest, LetsThePlayerChooseTheOrderOfPowerAndTokens) {
    const ResourceList tokenAndPower{{PowerToken, 1}, {PowerAmount, 2}};
    // The tokens come as two separate gains, so the charge can fall after neither, after one of
    // them, or after both.
    const ResourceList tokensAndPower{{PowerToken, 2}, {PowerToken, 1}, {PowerAmount, 2}};
    const struct {
        const char* what;
        Faction faction;
        int version;
        const char* before;
        ResourceList gains;
        /// By option; a single one where there is no choice.
        std::vector<std::string> after;
    } cases[] = {
        {"token first or charge first", Faction::Zivav, 42, "0 1 3 0", tokenAndPower, {"0 1 4 0", "1 0 4 0"}},
        {"a matter of two factions", Faction::Zerid, 42, "0 1 3 0", tokenAndPower, {"0 1 4 0"}},
        {"and of many tokens", Faction::Zerid, 42, "0 0 0 0", tokensAndPower, {"2 0 1 0", "1 2 0 0", "3 0 0 0"}},
        {"but not always", Faction::Zerid, 32, "0 0 0 0", tokensAndPower, {"1 2 0 0"}},
    };
    for (const auto& c : cases) {
        // Each option needs a new game, since an answer changes the bowls for good.
        for (int option = 0; option < std::ssize(c.after); ++option) {
            SCOPED_TRACE(c.what + std::string(", option ") + std::to_string(option));
            ResourceGame play(c.before, c.faction);
            play.game.NetworkGameInfos->Version = c.version;
            play.Run(Gain(c.gains));
            // A single expected result means that the gain must finish without a question, so no
            // answer is given.
            if (c.after.size() > 1) {
                EXPECT_THAT(play.reports.lines, ElementsAre("1 of " + std::to_string(c.after.size()) + "?"));
                play.Answer(option);
            }
            EXPECT_EQ(play.Power(), c.after[option]);
        }
    }
}

TEST(GainingTest, ReturnsThePriceOfPassivePowerThatCannotBeCharged) {
    const struct {
        const char* before;
        int option;
        const char* after;
        float score;
    } cases[] = {
        {"0 1 3* 0", 0, "0 0 5* 0", 10},
        {"0 1 3* 0", 1, "1 0 4* 0", 12},
        // The token comes without a choice where there is nothing else to charge.
        {"0 0 3* 0", -1, "0 0 4* 0", 10},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(std::string(c.before) + ", option " + std::to_string(c.option));
        ResourceGame play(c.before, Faction::Vazerod);
        play.game.GamePhase = GamePhase::PassiveCharging;
        play.player.Score = 10;
        play.Run(Gain({{PowerAmount, 3}, {PowerToken, 1}}));
        if (c.option >= 0) play.Answer(c.option);
        EXPECT_EQ(play.Power(), c.after);
        EXPECT_EQ(play.player.Score, c.score);
    }
}

TEST(GainingTest, EndsTheTurnOnceAfterChoicesOfIncome) {
    // The count depends on the version of the game: 39 expects a second end of turn in the queue,
    // while 38 and 42 keep the one that was there before the gain.
    const std::pair<int, int> endsOfTurnByVersion[] = {{38, 1}, {39, 2}, {42, 1}};
    for (const auto& [version, endsOfTurn] : endsOfTurnByVersion) {
        ResourceGame play("2 0 0 0", Faction::Zivav);
        play.game.GamePhase = GamePhase::IncomePhase;
        play.game.NetworkGameInfos->Version = version;
        // Queued ahead of the gain, so the size checked below includes this one.
        play.queue.Append(Do<EndTurnAction>());
        play.Run(Gain({{PowerAmount, 1}, {PowerToken, 1}}));
        EXPECT_EQ(play.queue.size(), endsOfTurn) << version;
    }
}

TEST(GainingTest, CountsWhatThePlayerHasOnTheBoard) {
    ResourceGame play("0 0 0 0", Faction::Derarid);
    Player& player = play.player;
    // Ice twice, three other home kinds and vessa, in three sectors; a second mine in a fourth.
    for (int hex : {65, 66, 85, 86, 171, 173, 194}) PlaceStructure(play.game, player, hex, Structure::Mine);
    // The secondary mine is entered by hand on three bitboards. It raises the planets from 7 to 8
    // and the sectors from 3 to 4, but the kinds of planet stay at 5.
    player.StructureBitboards[Structure::ALL].turnOn(105);
    player.StructureBitboards[Structure::Mine].turnOn(105);
    player.SecondaryMineBitboard.turnOn(105);
    // Hexes 84 and 172 have no building, and the mine on 194 lies outside, which leaves 6
    // structures in federations.
    player.FederationsBitboard = Bitboard{65, 66, 84, 85, 86, 171, 172, 173};
    // Hex 172 is in a federation and has a station too, but counts once: 84, 172 and 211 make 3
    // satellites.
    player.SpaceStationBitboard = Bitboard{172, 211};
    player.FederationTileIds = {0, 4, 4, 2, 1, 0, 3, 3, 2};
    player.Resources[Mines] = 6;
    // No trading station or academy stands on the board here, so the expected 3 and 1 + 1 = 2 come
    // from these entries.
    player.Resources[TradingStations] = 3;
    player.Resources[Academy1] = player.Resources[Academy2] = 1;
    player.ResearchLevels[ResearchArea::Navigation] = 5;

    const std::pair<ActionPtr, int> cases[] = {
        {GainPer<GainResourcePerPlanetAction>({Credits, 1}), 8},
        {GainPer<GainResourcePerPlanetTypeAction>({Credits, 1}), 5},
        {GainPer<GainResourcePerVessaPlanetAction>({Credits, 1}), 2},
        {GainPer<GainResourcePerSectorAction>({Credits, 1}), 4},
        {GainPer<GainResourcePerFederationAction>({Credits, 1}), 9},
        {GainPer<GainResourcePerFederationStructureAction>({Credits, 1}), 6},
        {GainPer<GainResourcePerSatelliteAction>({Credits, 1}), 3},
        {GainPerStructure(Structure::ALL, {Credits, 1}), 8},
        {GainPerStructure(Structure::Mine, {Credits, 1}), 7},
        {GainPerStructure(Structure::TradingStation, {Credits, 1}), 3},
        {GainPerStructure(Structure::Academy, {Credits, 1}), 2},
    };
    for (const auto& [action, count] : cases) {
        // Each action pays one credit per thing counted, so starting from zero makes the credits
        // equal the count.
        player.Resources[Credits] = 0;
        play.Run(action);
        EXPECT_EQ(player.Resources[Credits], count) << NameOf(action->Type);
    }
}

TEST(GainingTest, IsRememberedInRealGamesOnly) {
    for (bool copy : {false, true}) {
        ResourceGame play;
        play.game.Copy = copy;
        play.Run(Gain({{Ore, 1}}));
        // A game marked as a copy must leave its history empty.
        EXPECT_EQ(play.game.GameHistory.size(), copy ? 0 : 1);
    }
}

TEST(GainingTest, TurnsVessaPowerIntoResources) {
    ResourceGame play("0 0 0 9");
    play.Run(Do<GainTerranResourcesAction>());
    // An answer has four amounts, none negative, whose worth must match the power exactly. The
    // second would be worth -3 + 4 * 3 = 9, so its sign alone rules it out; the third is worth 2 +
    // 3 = 5.
    const std::pair<std::vector<int>, const char*> refused[] = {
        {{9, 0, 0}, "Reply in incorrect format"},
        {{-3, 4, 0, 0}, "Reply in incorrect format"},
        {{2, 1, 0, 0}, "Collected 5 instead of 9"},
    };
    for (const auto& [answer, text] : refused)
        EXPECT_THAT([&] { play.Answer(answer); }, testing::ThrowsMessage<RulesError>(text));
    // A refused answer leaves the question open, so this one is still accepted: 2 credits, 1 ore
    // at 3 and 1 QIC at 4 make 9.
    play.Answer(std::vector{2, 1, 0, 1});
    EXPECT_THAT(play.reports.lines, ElementsAre("resources for 9?", "gain Credits 2 Ore 1 QIC 1"));
}

}  // namespace
}  // namespace ulvar
