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
        {[](Game&, Player& player) { ++player.Resources[Resource::Mines]; }, "Player 1: number of mines"},
        {[](Game&, Player& player) { player.Resources[Resource::Ore] = 16; }, "Player 1: Ore is 16"},
        {[](Game&, Player& player) { player.Score += 2; }, "Player 1: score 12 is not 10 by source"},
        {[](Game& game, Player&) { game.Map.InPlayBitboard.turnOff(153); }, "hex 153 in play"},
        {[](Game& game, Player& player) {
             const int hex = Bitboard::bitscan(player.StructureBitboards[Structure::Mine]);
             game.Map.Hexes[hex].PrimaryOwner = game.PlayerGuidsSorted[1];
         },
         "Player 1: Mine at hex"},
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
