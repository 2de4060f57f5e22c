/*
 * Forms federations and takes or rescores their tokens on a SettledGame. Complete runs an action
 * with a reply and gives back a text, either the actions that follow from it or the reason for a
 * refusal, so one comparison covers both. Calls within a test build on each other: satellites,
 * supply and tokens stay as the call before left them.
 */
#include "rules/engine/Consistency.h"
#include "tests/support/SettledGame.h"

#include <gmock/gmock.h>

namespace ulvar {
namespace {

using namespace content;
using Token = SpecificFederation;

TEST(FederationActionsTest, PayForNewSatellites) {
    const struct {
        Faction faction;
        int version;
        std::string price;
    } cases[] = {
        {Faction::Rurud, 42, "pay 1 QIC, "},
        {Faction::Revorov, 42, "pay 2 PowerToken, "},
        {Faction::Revorov, 18, "pay 1 PowerToken, "},
    };
    const ActionPtr form = Do<FormFederationAction>();
    for (const auto& c : cases) {
        SettledGame play(c.faction);
        play.game.NetworkGameInfos->Version = c.version;
        // Federations of computer players aren't held to the conditions in the next test, so two
        // buildings are enough here.
        play.player.IsAI = true;
        play.Build(0, 120);
        play.Build(0, 83);
        play.Complete(Do<PlaceSpaceStationAction>(), 101);
        // A hex that is named twice counts once.
        EXPECT_EQ(play.Complete(form, {120, 119, 101, 83, 119}), c.price + "GainFederationToken");
        // The first federation left a satellite on 119, so using the hex again is free.
        EXPECT_EQ(play.Complete(form, {120, 119}), "GainFederationToken");
        EXPECT_NO_THROW(CheckConsistency(play.game));
        EXPECT_EQ(play.Complete(form, {121, 0}), "Hex 0 is not in play");

        // With an empty supply the federation brings no token, and nothing is queued.
        for (int& left : play.game.FederationTilesLeft) left = 0;
        // The type is written out because a lone number in braces would fit a reply that is a
        // single int.
        EXPECT_EQ(play.Complete(form, std::vector{120}), "");
    }
}

TEST(FederationActionsTest, OfPeopleMustBeLegal) {
    SettledGame play(Faction::Revorov);
    play.Build(0, 120);
    play.Build(0, 83);
    const ActionPtr form = Do<FormFederationAction>();
    const std::string illegal = "Illegal federation: ";
    EXPECT_EQ(play.Complete(form, std::vector<int>()), illegal + "NotEnoughPowerLevels");
    EXPECT_EQ(play.Complete(form, {120, 119, 101, 83}), illegal + "NotEnoughPowerLevels");
    // These hexes lack both power and a connection. The power is checked first and names the
    // error.
    EXPECT_EQ(play.Complete(form, {120, 83}), illegal + "NotEnoughPowerLevels");
    // Lowers the demand to what the two buildings have, so that the missing link between 120 and
    // 83 becomes the error. With 119 and 101 between them the federation is legal.
    play.player.FederationPowerLevel = 2;
    EXPECT_EQ(play.Complete(form, {120, 83}), illegal + "SatellitesNotConnected");
    EXPECT_EQ(play.Complete(form, {120, 119, 101, 83}), "pay 2 PowerToken, GainFederationToken");
}

TEST(FederationActionsTest, BringATokenFromTheSupply) {
    const ActionPtr take = Do<GainFederationTokenAction>();
    SettledGame play(Faction::Vevuvu);
    std::vector<int>& left = play.game.FederationTilesLeft;
    const int supply = left[+Token::Score7Ore2];
    EXPECT_EQ(play.Complete(take, +Token::Score7Ore2), "gain 7 Score 2 Ore");
    EXPECT_EQ(left[+Token::Score7Ore2], supply - 1);
    // An empty pile is refused, and the player gets no token, as the list at the end shows.
    left[+Token::Score12] = 0;
    EXPECT_EQ(play.Complete(take, +Token::Score12), "No tiles of this type left");
    EXPECT_NE(play.Complete(take, +Token::VevuvuOreKnowledgeCredits2), "");

    // Has to be read before the token is taken, since that sets the field to -1.
    const int onTrack = play.game.TerraformingFederation;
    // The two flags name a token that needs no reply: the faction's own, which can't be chosen
    // from the supply above, and the one on the track.
    play.Run(Do<GainFederationTokenAction>().With(&GainFederationTokenAction::VevuvUpecial, true));
    play.Run(Do<GainFederationTokenAction>().With(&GainFederationTokenAction::TerraformingTrack, true));
    EXPECT_EQ(play.player.FederationTileIds,
              (std::vector{+Token::Score7Ore2, +Token::VevuvuOreKnowledgeCredits2, onTrack}));
    EXPECT_EQ(play.game.TerraformingFederation, -1);
}

TEST(FederationActionsTest, CanBeScoredAgain) {
    SettledGame play(Faction::Revorov);
    play.player.FederationTileIds = {+Token::Score12, +Token::Score8QIC};
    play.player.FederationsGreen = {false, false};
    const ActionPtr again = Do<RescoreFederationAction>().From(Source::QICAction);
    // The reply is a position in the player's own tokens. Here 1 means Score8QIC, and 2 is already
    // past the end.
    EXPECT_EQ(play.Complete(again, 1), "gain 8 Score 1 QIC");
    EXPECT_EQ(play.queue[0]->Source, Source::QICAction);
    // The queued gain carries the source of the rescoring, while the token's shared definition
    // keeps Federation. Changing the definition itself would mislabel later gains from it.
    EXPECT_EQ(play.game.AllFederations[+Token::Score8QIC]->BonusResources->Source, Source::Federation);
    EXPECT_NE(play.Complete(again, 2), "");
}

}  // namespace
}  // namespace ulvar
