#pragma once

#include "client/game/players/PlayerStrip.h"

#include <array>

namespace ulvar {

/// All players' strips, in seat order. The first belongs to the player in focus, from whose side the game is shown.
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
    /// Redraws the strips at the end of the frame, however often this is called.
    void UpdatePlayerInfos() override;
    ports::PlayerInfoController* FindPlayerInfo(const Guid& playerId) override;

    Guid FocusPlayer() const override;
    /// Moves the focus to this player if a person on this device plays the seat. People who share the device see the
    /// game from the side of the one who plays.
    void UpdatePlayerSeatOrder(const Guid& playerId) override;

    void SetHomePlanet(PlanetType planetType) override;
    void ShowMaxResources(const Guid& playerId, Resource resource) override;

private:
    void Redraw();

    /// Child objects, so that the strips outlive what shows them.
    std::array<PlayerStrip*, 4> strips_;
    int count_ = 0;
    /// The seat of the player in focus, whose strip comes first.
    int focus_ = 0;
    FrameTask redraw_;
};

}  // namespace ulvar
