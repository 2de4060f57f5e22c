#pragma once

#include "client/game/panels/GamePanel.h"
#include "client/ports/game/Actions.h"

namespace ulvar {

/// Something that stands on a hex or passes over it, with the kind of its owner's home planet.
struct CloseUpPiece {
    Q_GADGET
    Q_PROPERTY(QString sign MEMBER Sign)
    Q_PROPERTY(int kind MEMBER Kind)

public:
    QString Sign;
    int Kind = -1;
    bool operator==(const CloseUpPiece&) const = default;
};

/// What a hex shows from close by.
struct HexCloseUp {
    Q_GADGET
    Q_PROPERTY(int planet MEMBER Planet)
    Q_PROPERTY(int seat MEMBER Seat)
    Q_PROPERTY(QList<ulvar::CloseUpPiece> pieces MEMBER Pieces)
    Q_PROPERTY(QStringList names MEMBER Names)
    Q_PROPERTY(QList<int> homes MEMBER Homes)

public:
    /// As it looks now; -1 for empty space.
    int Planet = -1;
    /// Whose planet it is, -1 while it is free.
    int Seat = -1;
    /// From the left.
    QList<CloseUpPiece> Pieces;
    /// Who owns them, and where each owner comes from.
    QStringList Names;
    QList<int> Homes;
    bool operator==(const HexCloseUp&) const = default;
};

/// The picked hex from close by: the board rings it in white, and what is built or taken down there grows or shrinks.
class PlanetDetailPanelManager : public GamePanel<ports::PlanetDetailPanelManager> {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The game's room has it")
    Q_PROPERTY(ulvar::HexCloseUp hex READ View NOTIFY changed)
    Q_PROPERTY(int moving READ Moving NOTIFY moved)
    Q_PROPERTY(double movingSize READ MovingSize NOTIFY moved)

public:
    const HexCloseUp& View() const { return hex_; }
    /// The piece that grows or shrinks, or -1, and how large it is now.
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
