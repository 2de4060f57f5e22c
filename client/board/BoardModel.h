#pragma once

#include "client/board/BoardCamera.h"
#include "client/board/BoardPainter.h"
#include "client/board/HexTip.h"
#include "client/core/Manager.h"
#include "client/ports/board/Board.h"

#include <QtQml/qqmlregistration.h>

namespace ulvar {

/// What a view of the board shows: the moment of the game that people look at, with light on some hexes. What a click
/// does is up to its heirs: the board that is played on, and the plan of a federation.
class BoardModel : public Manager, public ports::MapViewController {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Every board has its own")

public:
    BoardCamera& Camera() { return camera_; }
    const BoardLook& Look() const { return look_; }
    bool HasOldBuildings() const { return hasOldBuildings_; }

    const Rings& GetRings() const;
    /// The hexes that people can choose without a pointer, with what their rings would say.
    virtual Rings Offered() const;
    const std::map<int, QColor>& FloorLights() const { return floorLights_; }
    /// The hex with the white line, or -1.
    int Chosen() const { return chosen_; }
    /// Everything but these lies under the veil, as far as it is drawn: from 0 to 1.
    const Bitboard& BrightHexes() const { return bright_; }
    double VeilStrength() const { return isLightAside_ ? 0 : veil_; }
    const std::vector<Motion>& Motions() const { return motions_; }
    /// Only a plan of a federation has one.
    const std::optional<FederationPlan>& Plan() const { return plan_; }
    /// The player turns sectors: they have handles. One may have been chosen, or -1.
    bool IsTurning() const { return isTurning_; }
    int TurnedSector() const { return turnedSector_; }
    /// What the hex would answer, with its price. While the board asks nothing there is no list at all.
    virtual std::optional<QList<TipPrice>> AskedOn(int hex) const { return std::nullopt; }

    /// A hex of the board, or -1 for a click beside it. `place` is where in the window.
    virtual void Click(int hex, QPointF place) = 0;

    void LinkToGame(const GamePtr& game) override;
    void UpdateView() override;
    void SetOriginalStructures(bool retro) override;
    void ShowFixedSelector(int hexId) override;
    void SpeakOf(const Bitboard& hexes) override;
    void LightFloor(const std::map<int, QColor>& colors) override;

Q_SIGNALS:
    void lookChanged();
    void ringsChanged();
    void veilChanged();
    /// A motion has started or ended, and each frame while any lasts.
    void motionsChanged();
    void moved();

protected:
    /// Where something has been built that will be shown in its turn: these hexes stay as they were.
    virtual Bitboard ShownLater() const { return {}; }
    void SetRings(Rings rings, const Bitboard& bright, bool veiled);
    /// Rings and veil stay away for a while.
    void PutLightAside(bool aside);

    std::vector<Motion> motions_;
    std::optional<FederationPlan> plan_;
    bool isTurning_ = false;
    int turnedSector_ = -1;

private:
    void Veil(double strength);

    BoardCamera camera_;
    BoardLook look_;
    bool hasOldBuildings_ = false;
    Rings rings_;
    bool isLightAside_ = false;
    std::map<int, QColor> floorLights_;
    int chosen_ = -1;
    Bitboard bright_;
    double veil_ = 0;
    double veilGoal_ = 0;
    FrameTask veiling_;
};

}  // namespace ulvar
