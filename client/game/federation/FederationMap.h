#pragma once

#include "client/board/BoardModel.h"

namespace ulvar {

/// The plan on which the player puts a federation together. A tap on a building selects or drops the whole group of
/// buildings that touch it. A tap on empty space selects or drops a satellite. One player's buildings are lit. The
/// selection belongs to the player in focus.
class FederationMap : public BoardModel {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The federations' panel has it")

public:
    FederationMap();

    void LinkToGame(const GamePtr& game) override;
    void UpdateView() override;
    void Click(int hex, QPointF place) override;
    /// The hexes that can be chosen: the player's own buildings first, then the empty space that can hold satellites.
    Rings Offered() const override;

    const Guid& LitPlayer() const { return litPlayer_; }
    void LightUp(const Guid& player);

    /// The selected hexes, in the order in which the rules take them.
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
