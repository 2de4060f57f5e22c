#pragma once

#include "client/board/BoardPainter.h"
#include "client/board/GameCamera.h"
#include "client/core/Manager.h"

#include <QtQml/qqmlregistration.h>

namespace ulvar {

/// The board of the game screen: what it shows, which hexes can be chosen, and what a click on one does.
class MapViewController : public Manager, public ports::MapViewController {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by whoever puts the program together")

public:
    MapViewController();

    GameCamera& Camera() { return camera_; }
    const BoardLook& Look() const { return look_; }
    bool HasOldBuildings() const { return hasOldBuildings_; }

    const Rings& GetRings() const { return rings_; }
    /// The hex with the white line, or -1.
    int Chosen() const { return chosen_; }
    /// Everything but these lies under the veil, as far as it is drawn: from 0 to 1.
    const Bitboard& BrightHexes() const { return bright_; }
    double VeilStrength() const { return veil_; }
    /// How strongly the rings shine that wait for the player.
    double PulseStrength() const;

    void SetRings(Rings rings, int chosen = -1);

    void LinkToModel(const GamePtr& game) override;
    void UpdateView() override;
    void SetOriginalStructures(bool retro) override;
    void Set3D(bool tilted) override;

Q_SIGNALS:
    void lookChanged();
    void ringsChanged();
    void pulsed();

private:
    GameCamera camera_;
    BoardLook look_;
    bool hasOldBuildings_ = false;
    Rings rings_;
    int chosen_ = -1;
    Bitboard bright_;
    double veil_ = 0;
    FrameTask pulse_;
};

}  // namespace ulvar
