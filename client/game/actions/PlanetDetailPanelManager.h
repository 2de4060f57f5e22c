#pragma once

#include "client/game/panels/GamePanel.h"
#include "client/ports/game/Actions.h"

namespace ulvar {

/// A piece that stands on a hex or passes over it, with the home planet of its owner.
struct CloseUpPiece {
    Q_GADGET
    Q_PROPERTY(QString sign MEMBER Sign)
    Q_PROPERTY(int kind MEMBER Kind)

public:
    QString Sign;
    int Kind = -1;
    bool operator==(const CloseUpPiece&) const = default;
};

struct HexCloseUp {
    Q_GADGET
    Q_PROPERTY(int planet MEMBER Planet)
    Q_PROPERTY(int seat MEMBER Seat)
    Q_PROPERTY(QList<ulvar::CloseUpPiece> pieces MEMBER Pieces)
    Q_PROPERTY(QStringList names MEMBER Names)
    Q_PROPERTY(QList<int> homes MEMBER Homes)

public:
    /// The kind of planet that the hex shows, or -1 for empty space.
    int Planet = -1;
    /// The seat of the planet's owner, or -1 while the planet is free.
    int Seat = -1;
    /// The pieces on the hex, from the left.
    QList<CloseUpPiece> Pieces;
    /// The names and home planets of the players who own the pieces.
    QStringList Names;
    QList<int> Homes;
    bool operator==(const HexCloseUp&) const = default;
};

/// The close-up of the chosen hex. The board draws a white ring around the hex. A piece that is built or taken down
/// grows or shrinks in the close-up.
class PlanetDetailPanelManager : public GamePanel<ports::PlanetDetailPanelManager> {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The game's room has it")
    Q_PROPERTY(ulvar::HexCloseUp hex READ View NOTIFY changed)
    Q_PROPERTY(int moving READ Moving NOTIFY moved)
    Q_PROPERTY(double movingSize READ MovingSize NOTIFY moved)

public:
    const HexCloseUp& View() const { return hex_; }
    /// The index of the piece that grows or shrinks, or -1, and the size of that piece.
    int Moving() const { return moving_; }
    double MovingSize() const { return movingSize_; }

    int HexId() const override { return hexId_; }
    void ShowPlanetDetail(int hexId) override;
    void Hide() override;
    void Reset() override;
    void UpdateView() override;

    Promise<> AnimateBuildStructure(Structure structure) override;
    Promise<> AnimateBuildDeraridMine() override;
    Promise<> AnimateBuildSatellite(int seat) override;
    Promise<> AnimateDowngradeStructure() override;

Q_SIGNALS:
    void moved();

protected:
    bool Renew() override;

private:
    void Draw();
    Promise<> Grow(const QString& sign, const Guid& owner);
    Promise<> Move(int piece, const std::function<double(double way)>& sizeAt);

    int hexId_ = -1;
    HexCloseUp hex_;
    int moving_ = -1;
    double movingSize_ = 1;
    Tween motion_;
};

}  // namespace ulvar
