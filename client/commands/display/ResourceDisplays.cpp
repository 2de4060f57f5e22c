/*
 * Nearly all of these commands end in an animation on the strip of the player concerned, or in a
 * plain update of the strips. Moves between the power bowls are described by PowerMoves, where
 * fields that are left out keep their defaults. Locations of the brainstone count from 0, so 0, 1
 * and 2 are bowls I, II and III.
 */
#include "client/commands/core/EngineCommands.h"
#include "client/commands/display/Redraw.h"

/// Shows on the players' strips what players gain and spend.
namespace ulvar {

using namespace display;

namespace {

using PowerMoves = ports::PlayerInfoController::PowerMoves;

// For moves of power alone: the list of resources stays empty.
Promise<> MovePower(const Guid& playerId, const PowerMoves& moves, bool gain = false) {
    return RedrawDuring(StripOf(playerId).AnimateResources({}, moves, gain));
}

}  // namespace

Promise<> DisplayGainResourceCommand::Execute() {
    const PowerMoves power{.Bowl1To2 = Bowl1To2,
                           .Bowl2To3 = Bowl2To3,
                           .OldBrainstoneLocation = OldBrainstoneLocation,
                           .NewBrainstoneLocation = NewBrainstoneLocation};
    // Resources and charged power go into one call, so that they move together and the next
    // command waits for both.
    return RedrawDuring(StripOf(PlayerId).AnimateResources(Resources, power, true));
}

Promise<> DisplaySpendResourceCommand::Execute() {
    return RedrawDuring(StripOf(PlayerId).AnimateResources(Resources, {}, false));
}

Promise<> DisplayLosingExcessResourcesCommand::Execute() {
    StripOf(PlayerId).LoseExcess(Resources);
    // Points out the limit of the resource that was lost. Nothing waits for this.
    ports::PlayerInfoManager::Instance().ShowMaxResources(PlayerId, Resources.Resource);
    return Resolved();
}

Promise<> DisplaySpendPowerCommand::Execute() { return MovePower(PlayerId, {.Bowl3To1 = MovedTokens}); }

Promise<> DisplayBurnPowerCommand::Execute() {
    // COUNT is not a resource. It means that the burned tokens go nowhere.
    const Resource burned = ToVessa ? Resource::PowerVessa : Resource::COUNT;
    // Burning has two steps: first Amount tokens leave bowl II, and when that animation has ended,
    // as many move up to bowl III. With an Amount of 3 and the brainstone in bowl II, the second
    // step moves 2 plain tokens and the stone from 1 to 2. With an Amount of 1 only the stone
    // moves.
    return StripOf(PlayerId).AnimateMovePower(Resource::Power2, burned, Amount).Then([this] {
        PowerMoves moves{.Bowl2To3 = Amount};
        // In bowl II the brainstone is one of the tokens that move up.
        if (StripOf(PlayerId).Brainstone() == 1)
            moves = {.Bowl2To3 = Amount - 1, .OldBrainstoneLocation = 1, .NewBrainstoneLocation = 2};
        return MovePower(PlayerId, moves, true);
    });
}

Promise<> DisplayMovePowerCommand::Execute() {
    return RedrawDuring(StripOf(PlayerId).AnimateMovePower(FromResource, ToResource, Amount));
}

Promise<> DisplaySpendBrainstoneCommand::Execute() {
    // The spent stone goes from bowl III back to bowl I.
    return MovePower(PlayerId, {.OldBrainstoneLocation = 2, .NewBrainstoneLocation = 0});
}
Promise<> DisplayBurnBrainstoneCommand::Execute() { return MovePower(PlayerId, {.OldBrainstoneLocation = 0}); }
Promise<> DisplayMoveBrainstoneToVessaCommand::Execute() {
    return MovePower(PlayerId, {.OldBrainstoneLocation = 0, .NewBrainstoneLocation = Player::BrainstoneInVessaArea});
}

// These events have no animation, so the strips just show the new state and the next command
// starts at once.
Promise<> DisplaySpendPowerTokensCommand::Execute() { return Redraw({Strips}); }
Promise<> DisplayPassiveChargeCommand::Execute() { return Redraw({Strips}); }
Promise<> DisplayZivavVessaPhaseCommand::Execute() { return Redraw({Strips}); }
Promise<> DisplayPlaceVessaformerInVessaAreaCommand::Execute() { return Redraw({Strips}); }
Promise<> DisplayReturnVessaformerFromVessaAreaCommand::Execute() { return Redraw({Maps, Strips}); }

}  // namespace ulvar
