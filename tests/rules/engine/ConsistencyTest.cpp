#include "rules/engine/Consistency.h"

#include <gmock/gmock.h>

#include "tests/support/FirstTurn.h"

namespace ulvar {
namespace {

TEST(Consistency, NamesWhatDisagrees) {
    struct Case {
        void (*damage)(Game&, Player&);
        const char* message;
    };
    const Case cases[] = {
        {[](Game&, Player& player) { ++player.Resources[Resource::Mines]; }, "mines: 3 instead of 2"},
        {[](Game&, Player& player) { player.Resources[Resource::Ore] = 16; }, "16 Ore"},
        {[](Game&, Player& player) { player.Score += 2; }, "score: 12 instead of 10"},
        {[](Game& game, Player&) { game.Map.UnoccupiedPlanetBitboard = {}; }, "Unoccupied planets lack hex"},
        {[](Game& game, Player& player) {
             const int hex = Bitboard::bitscan(player.StructureBitboards[Structure::Mine]);
             game.Map.Hexes[hex].PrimaryOwner = game.PlayerGuidsSorted[1];
         },
         "buildings of kind Mine wrongly hold hex"},
    };
    for (const Case& c : cases) {
        FirstTurn turn({Faction::Revorov, Faction::Zerid});
        EXPECT_NO_THROW(CheckConsistency(turn.game));
        c.damage(turn.game, turn.player);
        EXPECT_THAT([&] { CheckConsistency(turn.game); },
                    testing::ThrowsMessage<std::logic_error>(testing::HasSubstr(c.message)));
    }
}

}  // namespace
}  // namespace ulvar
