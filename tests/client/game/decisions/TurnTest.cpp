#include "tests/client/support/GameRoomTest.h"

namespace ulvar {
namespace {

TEST_F(GameRoomTest, ATurnIsChosenInTheBarAndOnTheBoard) {
    Open("round-4");
    SavePicture("turn");
    Click("Mine");
    loop.RunFor(0.3);
    SavePicture("turn-mine");
}

TEST_F(GameRoomTest, EveryPanel) {
    Open("round-4");
    room.SharedActions.Show();
    loop.RunFor(0.5);
    SavePicture("panel-actions");
    Click("Act3pw2t");
    loop.RunFor(0.3);
    SavePicture("panel-actions-chosen");
    room.SharedActions.Hide();
    room.Exchange.Show();
    loop.RunFor(0.5);
    Click("Exch1pw1c");
    loop.RunFor(0.3);
    SavePicture("panel-exchange");
    room.Exchange.Hide();
    loop.RunFor(0.5);
    room.ChargePower.DoCharge(2, 3);
    loop.RunFor(0.5);
    SavePicture("panel-charge");
}

}  // namespace
}  // namespace ulvar
