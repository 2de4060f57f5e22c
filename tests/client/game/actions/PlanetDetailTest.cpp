/*
 * Checks the panel that shows one hex of the map from close up: which pieces stand there, in which
 * order, and how they come and go. The tests change the hexes of a loaded game directly, call
 * ShowPlanetDetail() and compare the panel's View(). Where growth is tested, the game's messages
 * are played as well, because the panel waits for those. The last test does the same on a phone.
 */
#include "tests/client/support/PhoneTest.h"

namespace ulvar {
namespace {

class PlanetDetailTest : public GameRoomTest {
protected:
    PlanetDetailTest() { game = &Open("round-4"); }

    // Gives the first hex that fits, and at least one has to. The tests use its Id as the index
    // into Hexes, so the two must agree.
    int HexWhere(const std::function<bool(const Hex&)>& wanted) const {
        return std::ranges::find_if(game->Map.Hexes, wanted)->Id;
    }
    // Joins the signs in the order of the view, so comparing the string checks the order of the
    // pieces, too.
    std::string Pieces() const {
        QStringList signs;
        for (const CloseUpPiece& piece : room.PlanetDetail.View().Pieces) signs << piece.Sign;
        return signs.join(' ').toStdString();
    }

    Game* game;
};

TEST_F(PlanetDetailTest, ShowsAllThatStandsThere) {
    Player& owner = game->Players[game->PlayerGuidsSorted[1]];
    Player& guest = game->Players[game->PlayerGuidsSorted[2]];
    const int planet =
        HexWhere([&](const Hex& hex) { return hex.PrimaryOwner == owner.Id && hex.Structure < Structure::ALL; });
    // The pieces are the steps by which a building came about, from the mine on. For the Rarudir
    // the ways are swapped: the institute comes after the research lab and the academy straight
    // after the trading station. A guest's mine stands last.
    struct {
        const char* name;
        Structure built;
        Faction faction;
        bool hasGuest;
        const char* pieces;
    } const cases[] = {
        {"lab", Structure::ResearchLab, Faction::Vevizo, false, "mine trading-station research-lab"},
        {"academy", Structure::Academy, Faction::Vevizo, true,
         "mine trading-station research-lab academy-qic mine"},
        {"institute", Structure::PlanetaryInstitute, Faction::Vevizo, false,
         "mine trading-station planetary-institute"},
        {"institute of the Rarudir", Structure::PlanetaryInstitute, Faction::Rarudir, false,
         "mine trading-station research-lab planetary-institute"},
        {"academy of the Rarudir", Structure::Academy, Faction::Rarudir, false,
         "mine trading-station academy-qic"},
    };
    for (const auto& [name, built, faction, hasGuest, pieces] : cases) {
        // All cases share one hex, so each sets faction, structure and guest anew. An empty Guid
        // means that there is no guest.
        owner.Faction = faction;
        game->Map.Hexes[planet].Structure = built;
        game->Map.Hexes[planet].SecondaryOwner = hasGuest ? guest.Id : Guid();
        room.PlanetDetail.ShowPlanetDetail(planet);
        EXPECT_EQ(Pieces(), pieces) << name;
        EXPECT_EQ(room.PlanetDetail.View().Names.size(), hasGuest ? 2 : 1);
        Look(QString("planet-%1").arg(name));
    }

    const int space = HexWhere(
        [](const Hex& hex) { return hex.InPlay && hex.Planet == PlanetType::None && hex.InFederations.empty(); });
    Hex& crossing = game->Map.Hexes[space];
    // The guest is entered first on purpose: the view has to sort by seat, which puts the owner
    // first.
    crossing.InFederations = {guest.Id, owner.Id};
    room.PlanetDetail.ShowPlanetDetail(space);
    EXPECT_EQ(Pieces(), "satellite satellite");
    EXPECT_EQ(room.PlanetDetail.View().Homes, QList<int>({+owner.HomePlanet, +guest.HomePlanet})) << "in seat order";
    crossing.HasSpaceStation = true;
    // The station takes the place of the guest's satellite, and the one that is left belongs to
    // the owner.
    crossing.PrimaryOwner = guest.Id;
    guest.Faction = Faction::Rurud;
    room.PlanetDetail.ShowPlanetDetail(space);
    EXPECT_EQ(Pieces(), "satellite space-station") << "which is the satellite of its owner";
    Look("planet-space");

    room.PlanetDetail.ShowPlanetDetail(HexWhere(
        [](const Hex& hex) { return hex.InPlay && hex.Planet == PlanetType::Vessa && hex.PrimaryOwner.IsEmpty(); }));
    Look("planet-free");
    Click("PlanetDetail");
    EXPECT_FALSE(room.PlanetDetail.Shown());
    // The click closed the panel and didn't reach the board beneath, which would have chosen a
    // hex.
    EXPECT_EQ(board.Chosen(), -1);
}

TEST_F(PlanetDetailTest, WhatIsBuiltGrowsThere) {
    speed.Length = 1;
    const Guid me = game->PlayerGuidsSorted[0];
    const int planet =
        HexWhere([&](const Hex& hex) { return hex.PrimaryOwner == me && hex.Structure == Structure::Mine; });
    const Coordinate place = MapController::GetCoordinate(planet);
    room.PlanetDetail.ShowPlanetDetail(planet);
    loop.RunFor(0.5);
    Hex& hex = game->Map.Hexes[planet];

    // Its price is shown first.
    hex.Structure = Structure::ResearchLab;
    // While playback is paused the message waits. The hex already has its research lab, but the
    // panel goes on showing the mine until the message is played.
    services.Queues.SetMessagePlaybackPause(true);
    services.Port.DisplayUpgradeToResearchLab(me, place);
    ports::GamePanelManager::Instance().UpdateAll();
    loop.RunFor(0.1);
    EXPECT_EQ(Pieces(), "mine");
    services.Queues.SetMessagePlaybackPause(false);
    loop.RunFor(0.2);
    EXPECT_EQ(Pieces(), "mine trading-station research-lab");
    // Moving() is the index of the piece that grows or shrinks, here the research lab after mine
    // and trading station, and -1 when all stand still.
    EXPECT_EQ(room.PlanetDetail.Moving(), 2);
    EXPECT_LT(room.PlanetDetail.MovingSize(), 0.1);
    loop.RunFor(0.6);
    Look("planet-growing");
    loop.RunFor(1);
    EXPECT_EQ(room.PlanetDetail.Moving(), -1);

    hex.Structure = Structure::TradingStation;
    services.Port.DisplayDowngradeResearchLab(me, place);
    loop.RunFor(1);
    // The hex is a trading station by now, but the lab stays among the pieces while it shrinks and
    // is dropped within the next second.
    EXPECT_EQ(room.PlanetDetail.Moving(), 2) << "until it has gone";
    loop.RunFor(1);
    EXPECT_EQ(Pieces(), "mine trading-station");
    EXPECT_TRUE(room.PlanetDetail.Shown()) << "beside the board it is in nobody's way";
}

TEST_F(PhoneTest, ThePlanetGoesForALargePanel) {
    Open("round-4");
    room.PlanetDetail.ShowPlanetDetail(175);
    Look("planet-phone");
    // Here a large panel needs the room, so opening it closes the planet.
    room.Research.Show();
    EXPECT_FALSE(room.PlanetDetail.Shown());
}

}  // namespace
}  // namespace ulvar
