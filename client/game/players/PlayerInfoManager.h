#pragma once

#include "client/game/players/PlayerStrip.h"

#include <array>

namespace ulvar {

/// The strips of all players, in seat order from the one on through whose eyes people see the game.
class PlayerInfoManager : public Manager, public ports::PlayerInfoManager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The game's room has it")
    Q_PROPERTY(int count READ Count NOTIFY changed)

public:
    PlayerInfoManager();

    int Count() const { return count_; }
    Q_INVOKABLE ulvar::PlayerStrip* strip(int index) { return strips_.at(static_cast<std::size_t>(index)); }

    void LinkToGame(const GamePtr& game) override;
    void Reset() override;
    /// Any number of calls in a frame make one redraw at its end.
    void UpdatePlayerInfos() override;
    ports::PlayerInfoController* FindPlayerInfo(const Guid& playerId) override;

    Guid FocusPlayer() const override;
    /// People on one device see the game through the eyes of whoever of them plays.
    void UpdatePlayerSeatOrder(const Guid& playerId) override;

    void SetHomePlanet(PlanetType planetType) override;
    void ShowMaxResources(const Guid& playerId, Resource resource) override;

Q_SIGNALS:
    void changed();

private:
    void Redraw();

    /// Children: they outlive what shows them.
    std::array<PlayerStrip*, 4> strips_;
    int count_ = 0;
    /// The seat of the first strip.
    int focus_ = 0;
    FrameTask redraw_;
};

}  // namespace ulvar
