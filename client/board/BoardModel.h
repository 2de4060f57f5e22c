#pragma once

#include "client/board/BoardCamera.h"
#include "client/board/BoardPainter.h"
#include "client/board/HexTip.h"
#include "client/core/Manager.h"
#include "client/ports/board/Board.h"

#include <QtQml/qqmlregistration.h>

namespace ulvar {

/// What a view of the board shows: the game, or an earlier moment of it, with light on some hexes. Subclasses decide
/// what a click does: on the board that is played on, and on the plan of a federation.
class BoardModel : public Manager, public ports::MapViewController {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Every board has its own")

public:
    BoardCamera& Camera() { return camera_; }
    const BoardLook& Look() const { return look_; }
    bool HasOldBuildings() const { return hasOldBuildings_; }

    const Rings& GetRings() const;
    /// The hexes that can be chosen with the keyboard or a controller, each with its ring.
    virtual Rings Offered() const;
    const std::map<int, QColor>& FloorLights() const { return floorLights_; }
    /// The chosen hex, which has a white line around it, or -1.
    int Chosen() const { return chosen_; }
    /// The hexes that the veil leaves bright, and the strength of the veil from 0 to 1.
    const Bitboard& BrightHexes() const { return bright_; }
    double VeilStrength() const { return isLightAside_ ? 0 : veil_; }
    const std::vector<Motion>& Motions() const { return motions_; }
    const std::optional<FederationPlan>& Plan() const { return plan_; }
    /// While the player turns sectors, the location of the chosen one, or -1 before the choice. Otherwise nothing.
    std::optional<int> TurnedSector() const { return turnedSector_; }
    /// Whether the game waits for the player to choose a hex. The rings around these hexes then breathe.
    virtual bool IsAsking() const { return false; }
    /// How this hex can answer the pending question, with prices. Nothing while no question is pending.
    virtual std::optional<QList<TipLine>> AskedOn(int hex) const { return std::nullopt; }

    /// Handles a click on a hex, or beside the board when `hex` is -1. `place` is the click's place in the window.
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
    /// `motionsChanged` is sent when a motion starts or ends, `moved` in each frame while a motion lasts.
    void motionsChanged();
    void moved();

protected:
    /// Hexes whose new building or planet is shown later, in its turn. Until then these hexes keep their old look.
    virtual Bitboard ShownLater() const { return {}; }
    void SetRings(Rings rings, const Bitboard& bright, bool veiled);
    /// Hides the rings and the veil, or shows them again.
    void PutLightAside(bool aside);

    std::vector<Motion> motions_;
    std::optional<FederationPlan> plan_;
    std::optional<int> turnedSector_;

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
