#pragma once

#include "client/board/BoardModel.h"

namespace ulvar {

/// The plan on which people put a federation together. A tap on a building takes the whole group that touches it in or
/// out, one on empty space a satellite. What belongs to one player is lit, the selection is that of the viewer.
class FederationMap : public BoardModel {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The federations' panel has it")

public:
    FederationMap();

    void LinkToGame(const GamePtr& game) override;
    void UpdateView() override;
    void Click(int hex, QPointF place) override;
    /// Own buildings come first; what lies between them can hold satellites.
    Rings Offered() const override;

    const Guid& LitPlayer() const { return litPlayer_; }
    void LightUp(const Guid& player);

    /// In the order in which the rules take them.
    std::vector<int> Selected() const;
    int SelectedPower() const;
    void Select(const std::vector<int>& hexes);
    void SetSelected(int hex, bool selected);

Q_SIGNALS:
    void selectionChanged();

private:
    void Toggle(int hex, bool selected);
    void ShowPlan();

    Guid litPlayer_;
    Bitboard selection_;
};

}  // namespace ulvar
